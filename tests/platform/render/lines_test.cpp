/*
 * Checks the bands that are drawn for a straight line and behind a moving object. The line is
 * looked at from three sides and its pixels are counted. The trail is moved along x by one frame
 * at a time, and its places, alphas and triangles are read back from its figure. The expected
 * values fit a frame of 0.1 seconds, so a trail of 0.5 seconds loses a fifth of its alpha in each.
 */
#include "platform/core/clock.h"
#include "platform/picture/painting_test.h"
#include "platform/render/line_renderer.h"
#include "platform/render/trail_renderer.h"
#include "support/allocations.h"

namespace platform {
namespace {
using testing::ElementsAre, testing::IsEmpty;

using DrawnLines = test::PaintingTest;

TEST_F(DrawnLines, AreSeenFromAllSides) {
  constexpr Color Red{1, 0, 0};
  const Ref<LineRenderer> line = SceneObject::Create("beam")->Add<LineRenderer>();
  line->start = {-2, 0.5f, 2};
  line->end = {2, 0.5f, 2};
  line->startColor = line->endColor = Red;
  line->width = 1;
  // From the front, from behind and from above. The line is 4 long and 1 wide and its edges fall
  // on the borders of pixels, so it fills exactly one row of four in each view.
  const std::pair<Vector3, Vector3> views[] = {
      {{0, 0, -9}, {}}, {{0, 0, 9}, {0, 180, 0}}, {{0, 9, 2.5f}, {90, 0, 0}}};
  for (const auto& [place, angles] : views) {
    eye->GetTransform().SetPosition(place);
    eye->GetTransform().SetEulerAngles(angles);
    EXPECT_EQ(std::ranges::count(TakePicture(), Red), 4) << testing::PrintToString(place);
  }
  // The band turns towards the viewer, so half its width counts in every direction: 2 + 0.5 along
  // the line, 0.5 across it.
  EXPECT_EQ(line->GetBounds(), (Box{{0, 0.5f, 2}, {2.5f, 0.5f, 0.5f}}));

  line->endColor = Color::White;
  EXPECT_EQ(line->GetFigure().geometry->vertices.front().color, Red);
  EXPECT_EQ(line->GetFigure().geometry->vertices.back().color, Color::White);
}

struct Trails : test::WorldTest {
  void MoveTo(float x) const {
    trail->GetTransform().SetPosition({x, 0, 0});
    Step();
  }

  // How far along each of its places lies, the oldest first, and how much of the colour is left.
  std::vector<std::pair<float, float>> GetPlaces() const {
    std::vector<std::pair<float, float>> places;
    const Figure figure = trail->GetFigure();
    if (!figure.geometry) return places;
    const std::vector<Vertex>& vertices = figure.geometry->vertices;
    // The vertices come in pairs, one for each edge of the band, the second lying the width of 2
    // above the first. One of each pair is enough to tell the place.
    for (size_t i = 0; i < vertices.size(); i += 2) {
      EXPECT_EQ(vertices[i + 1].position, vertices[i].position + Vector3::Up * 2);
      places.emplace_back(vertices[i].position.x, RoundEven(vertices[i].color.a * 100));
    }
    return places;
  }
  size_t CountTriangles() const { return trail->GetFigure().geometry->triangles.size(); }

  const Ref<TrailRenderer> trail = [] {
    const Ref<TrailRenderer> made = SceneObject::Create("blade")->Add<TrailRenderer>();
    made->seconds = 0.5f;
    made->width = 2;
    return made;
  }();
};

TEST_F(Trails, FadeBehindWhatMoves) {
  for (const float x : {0, 1, 2}) MoveTo(x);
  EXPECT_THAT(GetPlaces(), ElementsAre(std::pair(0, 60), std::pair(1, 80), std::pair(2, 100)));
  EXPECT_EQ(trail->GetBounds(), (Box{{1, 1, 0}, {1, 1, 0}}));

  // While time stands still nothing fades and no place is added; the newest one just goes along
  // with the object, from 2 to 3 to 4.
  Clock::SetTimeScale(0);
  Step();
  MoveTo(3);
  MoveTo(4);
  EXPECT_THAT(GetPlaces(), ElementsAre(std::pair(0, 60), std::pair(1, 80), std::pair(4, 100)));
  Clock::SetTimeScale(1);
  // Six frames are 0.6 seconds, longer than any place lasts.
  Step(FrameSeconds, 6);
  EXPECT_THAT(GetPlaces(), IsEmpty()) << "it rests";
  // A turn alone moves the far edge, from 4, 2 to 2, 0, so the trail grows although its object
  // stays at 4. The bounds cover both positions of the edge.
  trail->GetTransform().SetEulerAngles({0, 0, 90});
  Step();
  EXPECT_EQ(trail->GetBounds(), (Box{{3, 1, 0}, {1, 1, 0}})) << "it turns";
}

TEST_F(Trails, LeaveAGapWhereTheyDoNotEmit) {
  for (const float x : {0, 1}) MoveTo(x);
  trail->emits = false;
  MoveTo(2);
  EXPECT_THAT(GetPlaces(), ElementsAre(std::pair(0, 60), std::pair(1, 80)));
  const size_t piece = CountTriangles();
  trail->emits = true;
  // A single new place has nothing to be joined to, so the triangles stay as they were until the
  // next move. Then there are two pieces, 0 to 1 and 3 to 4, and none across the gap.
  MoveTo(3);
  Clock::SetTimeScale(0);
  Step();
  Clock::SetTimeScale(1);
  EXPECT_EQ(CountTriangles(), piece);
  MoveTo(4);
  EXPECT_THAT(GetPlaces(),
              ElementsAre(std::pair(0, 20), std::pair(1, 40), std::pair(3, 80), std::pair(4, 100)));
  EXPECT_EQ(CountTriangles(), 2 * piece);

  // Switching the object off forgets the trail and leaves its bounds as a point. After it is on
  // again, the move to 5 gives only one place, and no band reaches back to 4 or 4.5.
  trail->GetOwner().SetActive(false);
  EXPECT_EQ(trail->GetBounds(), (Box{{4, 0, 0}, {}}));
  MoveTo(4.5f);
  trail->GetOwner().SetActive(true);
  MoveTo(5);
  EXPECT_THAT(GetPlaces(), IsEmpty());
}

TEST_F(Trails, AllocateNothingAfterWarmUpHoweverLongTheyAre) {
  // No place grows too old within 1e9 seconds, so only a limit on room keeps the trail from
  // growing with each move. The second 1,100 moves must manage with what the first 1,100 made.
  trail->seconds = 1e9f;
  float x = 0;
  const auto swing = [&] {
    for (int frame = 0; frame < 1'100; ++frame) MoveTo(++x);
  };
  swing();
  EXPECT_EQ(test::CountAllocations(swing), 0);
}
}  // namespace
}  // namespace platform
