/*
 * Checks when particles are born and die, where they lie and how far their bounds reach. Throw
 * makes a renderer with simple settings, PlacesOf reads the places of its vertices in the world,
 * and Count steps the game and notes how many there are after each frame. The expected counts fit
 * a frame of 0.1 seconds, so births at 0.05, 0.15 and 0.25 fall halfway between frames and
 * rounding cannot shift them. Tests change the fields after Throw and before the next reading.
 */
#include "platform/core/clock.h"
#include "platform/render/particle_renderer.h"
#include "platform/render/skinned_mesh_renderer.h"
#include "platform/scene/scene_object.h"
#include "support/near.h"
#include "support/world_test.h"

namespace platform {
namespace {
using testing::AllOf, testing::Each, testing::ElementsAre, testing::Field, testing::IsEmpty, testing::SizeIs;

struct Particles : test::WorldTest {
  // Three specks, born after 0.05, 0.15 and 0.25 seconds. Each lives for 0.22, and stays where it began.
  Ref<ParticleRenderer> Throw(Ref<SceneObject> parent = nullptr) const {
    const Ref<ParticleRenderer> thrown = SceneObject::Create("sparks", parent)->Add<ParticleRenderer>();
    thrown->meshes = {speck};
    thrown->startDelay = 0.05f;
    thrown->duration = 0.3f;
    thrown->lifetime = 0.22f;
    thrown->speed = 0;
    return thrown;
  }

  // Where they are, the oldest first.
  static std::vector<Vector3> PlacesOf(const Ref<ParticleRenderer>& thrown) {
    std::vector<Vector3> places;
    const Figure figure = thrown->GetFigure();
    if (!figure.geometry) return places;
    for (const Vertex& vertex : figure.geometry->vertices)
      places.push_back(figure.toWorld.TransformPoint(vertex.position));
    return places;
  }

  // How many live now and after each of the next frames. -1: it has ended.
  static std::vector<int> Count(const Ref<ParticleRenderer>& thrown, int frames) {
    std::vector<int> counts;
    // The first round does not step, so the result has one number more than there are frames.
    // While something is visible the renderer must also say that it is playing.
    for (int frame = 0; frame <= frames; ++frame) {
      if (frame > 0) Step();
      const auto count = static_cast<int>(PlacesOf(thrown).size());
      EXPECT_TRUE(count == 0 || thrown->IsPlaying());
      counts.push_back(thrown->IsPlaying() ? count : -1);
    }
    return counts;
  }

  // With its single vertex, each particle yields exactly one place, so counting places counts
  // particles.
  const Ref<Mesh> speck = Mesh::Create("speck", {{{}}, {{0, 0, 0}}});
};

TEST_F(Particles, EndByThemselvesUnlessTheyLoop) {
  const Ref<ParticleRenderer> once = Throw();
  // At 0.3 seconds the first speck is 0.25 old and gone, which leaves two. At 0.4 only the third
  // is left, and at 0.5 it has died too, which ends the whole.
  EXPECT_THAT(Count(once, 6), ElementsAre(0, 1, 2, 2, 1, -1, -1));
  once->Stop();
  EXPECT_FALSE(once->IsPlaying());

  const Ref<ParticleRenderer> endless = Throw();
  endless->loops = true;
  EXPECT_THAT(Count(endless, 6), ElementsAre(0, 1, 2, 2, 2, 2, 2));
  endless->Stop();
  // Stop ends the births but not the lives: the two that are there run out first, and only then
  // does it count as ended.
  EXPECT_THAT(Count(endless, 3), ElementsAre(2, 1, -1, -1));

  endless->Play();
  EXPECT_THAT(Count(endless, 2), ElementsAre(0, 1, 2));
  // Once it has ended, Play begins again with the delay. While it is throwing, Play changes
  // nothing, or the count would fall back to 0 here.
  endless->Play();
  EXPECT_THAT(Count(endless, 1), ElementsAre(2, 2)) << "it throws already";
}

TEST_F(Particles, AreNeverTooMany) {
  constexpr float Endless = std::numeric_limits<float>::infinity();
  // Each case changes one field of what Throw makes and looks once, after 0.1 seconds. With the
  // delay of 0.05 that leaves 0.05 seconds for births: a rate of 30,000 would give 1,500, above
  // the limit of 1,000, so every other one is left out and 750 remain. Values that are zero,
  // negative, infinite or undefined must neither hang nor flood it.
  const struct {
    const char* name;
    float ParticleRenderer::*field;
    float value;
    int count;
    bool isPlaying;
  } cases[] = {
      {"no rate", &ParticleRenderer::rate, 0, 0, false},
      {"negative rate", &ParticleRenderer::rate, -10, 0, false},
      {"undefined rate", &ParticleRenderer::rate, NAN, 0, false},
      {"high rate", &ParticleRenderer::rate, 30'000, 750, true},  // every other one
      {"huge rate", &ParticleRenderer::rate, 1e30f, 1000, true},
      {"short duration", &ParticleRenderer::duration, 0.06f, 1, true},
      {"no duration", &ParticleRenderer::duration, 0, 0, false},
      {"negative duration", &ParticleRenderer::duration, -1, 0, false},
      {"endless duration", &ParticleRenderer::duration, Endless, 1, true},
      {"no life", &ParticleRenderer::lifetime, 0, 0, true},
      {"negative life", &ParticleRenderer::lifetime, -1, 0, false},
      {"endless life", &ParticleRenderer::lifetime, Endless, 1, true},
      {"undefined delay", &ParticleRenderer::startDelay, NAN, 0, true},
  };
  for (const auto& [name, field, value, count, isPlaying] : cases) {
    const Ref<ParticleRenderer> thrown = Throw();
    *thrown.*field = value;
    Step();
    EXPECT_EQ(PlacesOf(thrown).size(), count) << name;
    EXPECT_EQ(thrown->IsPlaying(), isPlaying) << name;
  }
}

TEST_F(Particles, StartAnewWheneverTheyBeginToRun) {
  const Ref<ParticleRenderer> thrown = Throw();
  Step(FrameSeconds, 2);
  thrown->Stop();
  // It still plays, because stopping leaves the living ones. Switching the object off ends it at
  // once, and Play cannot start it while it is off.
  EXPECT_TRUE(thrown->IsPlaying());
  thrown->GetOwner().SetActive(false);
  EXPECT_FALSE(thrown->IsPlaying());
  thrown->Play();
  EXPECT_FALSE(thrown->IsPlaying());
  Step();
  // Switching on starts from time zero and plays again in spite of the earlier Stop, so the counts
  // are those of a fresh one.
  thrown->GetOwner().SetActive(true);
  EXPECT_THAT(Count(thrown, 3), ElementsAre(0, 1, 2, 2));
}

TEST_F(Particles, StandWithTheGameUnlessSomebodyMovesThemByHand) {
  const Ref<ParticleRenderer> thrown = Throw();
  Step(FrameSeconds, 2);
  Clock::SetTimeScale(0);
  EXPECT_THAT(Count(thrown, 3), Each(2));

  // This goes from 0.2 to 0.4 seconds, where only the third speck lives. The negative step goes
  // back to 0.1, where only the first does: again one, but another. The counts 1, 2, 2 that follow
  // belong to 0.1, 0.2 and 0.3 seconds.
  thrown->Advance(0.2f);
  EXPECT_THAT(PlacesOf(thrown).size(), 1);
  thrown->Advance(-0.3f);
  EXPECT_THAT(PlacesOf(thrown).size(), 1);

  Clock::SetTimeScale(1);
  EXPECT_THAT(Count(thrown, 2), ElementsAre(1, 2, 2)) << "the game clock still counts";
  // Switching off and on also drops the time that was added by hand.
  thrown->GetOwner().SetActive(false);
  thrown->GetOwner().SetActive(true);
  EXPECT_THAT(Count(thrown, 2), ElementsAre(0, 1, 2));
}

TEST_F(Particles, MoveWithTheirObjectAndFall) {
  const Ref<ParticleRenderer> thrown = Throw();
  thrown->startDelay = 0;
  thrown->rate = 1;
  thrown->duration = thrown->lifetime = 1;
  thrown->velocity = {0, 0, 2};
  thrown->gravity = 4;
  thrown->endColor = {0, 1, 1, 0};
  // After half a second the velocity has carried it 2 * 0.5 = 1 along z, and the fall is 4 * 0.5 *
  // 0.5 / 2 = 0.5. Half of its life is over, so its colour is halfway to the end colour.
  Step(0.5);
  EXPECT_THAT(PlacesOf(thrown), ElementsAre(test::IsNear({0, -0.5f, 1})));
  EXPECT_EQ(thrown->GetFigure().geometry->vertices[0].color, (Color{0.5f, 1, 1, 0.5f}));
  // Particles already thrown follow their object. The 1 along z is turned to x and tripled, 7 + 3
  // = 10, but the fall stays 0.5: gravity is not scaled with the object.
  thrown->GetTransform().SetLocalPlacement({{7, 0, 0}, Quaternion::FromEuler({0, 90, 0}), {3, 3, 3}});
  EXPECT_THAT(PlacesOf(thrown), ElementsAre(test::IsNear({10, -0.5f, 0})));
  DestroyNow(speck);
  EXPECT_THAT(PlacesOf(thrown), IsEmpty());
}

TEST_F(Particles, BeginOnTheSkinOfASource) {
  const Ref<SkinnedMeshRenderer> body = SceneObject::Create("body")->Add<SkinnedMeshRenderer>();
  body->mesh = speck;
  body->GetTransform().SetPosition({0, 3, 0});
  const Ref<ParticleRenderer> thrown = Throw();
  thrown->shape = EmissionShape::SkinnedMesh;
  Step();
  EXPECT_THAT(PlacesOf(thrown), ElementsAre(Vector3::Zero));
  // No step lies between this and the next reading, so the places are worked out from the current
  // settings whenever the figure is asked for.
  thrown->source = body;
  EXPECT_THAT(PlacesOf(thrown), ElementsAre(Vector3{0, 3, 0}));
  EXPECT_EQ(thrown->GetBounds().center, (Vector3{0, 3, 0}));
  // Without a mesh, or with one that has no triangles, there is no skin to begin on, and the
  // particles begin at their own object again.
  for (const Ref<Mesh>& nothing : {Ref<Mesh>(), Mesh::Create("dot", {{{}}, {}})}) {
    body->mesh = nothing;
    EXPECT_THAT(PlacesOf(thrown), ElementsAre(Vector3::Zero));
    EXPECT_EQ(thrown->GetBounds().center, Vector3::Zero);
  }

  // The larger a triangle is, the more begin on it. Three of these have no size.
  const auto at = [](float y, float z) { return Vertex{{5, y, z}, Vector3::Right, {}}; };
  // Only the third triangle has an area, and all its corners lie at x = 5. The first vertex lies
  // at x = 0, so a single particle begun on a triangle without size could show there. A rate of
  // 1,000 over 0.05 seconds gives the 50.
  body->mesh = Mesh::Create(
      "skin", {{{}, at(0, 0), at(1, 0), at(0, 1)}, {{0, 0, 0}, {1, 1, 1}, {1, 2, 3}, {2, 2, 2}}});
  thrown->rate = 1'000;
  EXPECT_THAT(PlacesOf(thrown), AllOf(SizeIs(50), Each(Field(&Vector3::x, testing::FloatEq(5)))));
  // The normals point along x, so moving outward can only raise x above 5. The limit of 4.99
  // leaves room for rounding.
  thrown->speed = 20;  // outward
  EXPECT_THAT(PlacesOf(thrown), Each(Field(&Vector3::x, testing::Ge(4.99f))));
  Destroy(Ref(body->GetOwner()));
  EXPECT_EQ(thrown->GetBounds().center, Vector3::Zero);
}

TEST_F(Particles, FillTheirBallWithAllTheirMeshes) {
  const Ref<ParticleRenderer> thrown = Throw();
  thrown->shape = EmissionShape::Ball;
  thrown->radius = 2;
  thrown->rate = 10'000;
  Step();
  const std::vector<Vector3> places = PlacesOf(thrown);
  EXPECT_THAT(places, SizeIs(500));
  const auto [nearest, farthest] = std::ranges::minmax(places, {}, Length<Vector3>);
  // One lies well inside and one close to the rim at 2, so the ball is filled and not just its
  // surface.
  EXPECT_LT(Length(nearest), 0.7f);
  EXPECT_NEAR(Length(farthest), 2, 0.05f);

  // The 500 particles are shared evenly by both meshes: 250 with one vertex and 250 with two make
  // 750 places.
  thrown->meshes.push_back(Mesh::Create("pair", {{{}, {}}, {}}));
  EXPECT_THAT(PlacesOf(thrown), SizeIs(750));
}

TEST_F(Particles, StayInTheirBoundsAndNeedThem) {
  // It is static because the functions below become plain pointers and so can capture nothing.
  static const Ref<Mesh> spike = Mesh::Create("spike", {{{}, {{3, 0, 0}, {}, {}}}, {}});
  const struct {
    const char* name;
    void (*change)(ParticleRenderer& thrown);
  } cases[] = {
      {"ball", [](ParticleRenderer& thrown) { thrown.shape = EmissionShape::Ball; }},
      {"speed", [](ParticleRenderer& thrown) { thrown.speed = 2; }},
      {"velocity",
       [](ParticleRenderer& thrown) {
         thrown.velocity = {1, 0, 3};
       }},
      {"fall", [](ParticleRenderer& thrown) { thrown.gravity = 5; }},
      {"rise", [](ParticleRenderer& thrown) { thrown.gravity = -5; }},
      {"growth", [](ParticleRenderer& thrown) { thrown.growth = 100; }},
      {"mesh", [](ParticleRenderer& thrown) { thrown.meshes = {spike}; }},
  };
  for (const auto& [name, change] : cases) {
    SCOPED_TRACE(name);
    const Ref<ParticleRenderer> thrown = Throw();
    // Without meshes the renderer still draws a shape of its own; were there no places, the share
    // needed would stay 0 and the test would fail.
    thrown->meshes.clear();
    thrown->loops = true;
    thrown->rate = 200;
    thrown->lifetime = 1;
    // They are tiny, so that the bounds depend mainly on the field that the case changes.
    thrown->startSize = 0.01f;
    change(*thrown);
    // The turn and the uneven, partly negative scale would expose bounds that are merely moved
    // along with the object.
    thrown->GetTransform().SetLocalPlacement({{1, 2, 3}, Quaternion::FromEuler({30, 50, 0}), {1, -2, 0.5f}});
    float needed = 0;
    // Fifteen frames are 1.5 seconds, more than a whole life of 1, so the farthest places are seen
    // too.
    for (int frame = 0; frame < 15; ++frame) {
      Step();
      const Box box = thrown->GetBounds();
      for (const Vector3 place : PlacesOf(thrown)) {
        // How far a place lies from the middle of the box, as a share of its extent: 1 is on the
        // side, more is outside. The largest must not exceed 1, or particles would stick out, and
        // must exceed 0.4, or the bounds would be wastefully large.
        const auto share = [](float part, float all) { return std::abs(part) / all; };
        const auto [x, y, z] = Vector3::Parts::Map(share, place - box.center, box.extents);
        needed = std::max({needed, x, y, z});
      }
    }
    EXPECT_LE(needed, 1);
    EXPECT_GT(needed, 0.4f);
    thrown->GetOwner().SetActive(false);
    EXPECT_EQ(thrown->GetBounds(), (Box{{1, 2, 3}, {}}));
  }
}
}  // namespace
}  // namespace platform
