#include "platform/core/clock.h"
#include "platform/render/particle_renderer.h"
#include "platform/render/skinned_mesh_renderer.h"
#include "platform/scene/scene_object.h"
#include "support/near.h"
#include "support/world_test.h"

namespace platform {
namespace {
using testing::Each, testing::ElementsAre, testing::IsEmpty;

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
    for (int frame = 0; frame <= frames; ++frame) {
      if (frame > 0) Step();
      const auto count = static_cast<int>(PlacesOf(thrown).size());
      EXPECT_TRUE(count == 0 || thrown->IsPlaying());
      counts.push_back(thrown->IsPlaying() ? count : -1);
    }
    return counts;
  }

  const Ref<Mesh> speck = Mesh::Create("speck", {{{}}, {{0, 0, 0}}});
};

TEST_F(Particles, EndByThemselvesUnlessTheyLoop) {
  const Ref<ParticleRenderer> once = Throw();
  EXPECT_THAT(Count(once, 6), ElementsAre(0, 1, 2, 2, 1, -1, -1));

  const Ref<ParticleRenderer> endless = Throw();
  endless->loops = true;
  EXPECT_THAT(Count(endless, 6), ElementsAre(0, 1, 2, 2, 2, 2, 2));
  endless->Stop();
  EXPECT_THAT(Count(endless, 3), ElementsAre(2, 1, -1, -1));

  endless->Play();
  EXPECT_THAT(Count(endless, 2), ElementsAre(0, 1, 2));
  endless->Play();
  EXPECT_THAT(Count(endless, 1), ElementsAre(2, 2)) << "it throws already";
}

TEST_F(Particles, AreNeverTooMany) {
  constexpr float Endless = std::numeric_limits<float>::infinity();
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
  thrown->GetOwner().SetActive(false);
  EXPECT_FALSE(thrown->IsPlaying());
  thrown->Play();
  EXPECT_FALSE(thrown->IsPlaying());
  Step();
  thrown->GetOwner().SetActive(true);
  EXPECT_THAT(Count(thrown, 2), ElementsAre(0, 1, 2));
}

TEST_F(Particles, StandWithTheGameUnlessSomebodyMovesThemByHand) {
  const Ref<ParticleRenderer> thrown = Throw(), below = Throw(thrown->GetOwner());
  Step(FrameSeconds, 2);
  Clock::SetTimeScale(0);
  EXPECT_THAT(Count(thrown, 3), Each(2));

  thrown->Advance(0.2f, false);
  EXPECT_THAT(PlacesOf(thrown).size(), 1);
  EXPECT_THAT(PlacesOf(below).size(), 2);
  thrown->Advance(-0.3f, true);
  EXPECT_THAT(PlacesOf(thrown).size(), 1);

  Clock::SetTimeScale(1);
  EXPECT_THAT(Count(thrown, 3), Each(1)) << "only by hand";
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
  Step(0.5);
  EXPECT_THAT(PlacesOf(thrown), ElementsAre(test::IsNear({0, -0.5f, 1})));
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
  thrown->source = body;
  EXPECT_THAT(PlacesOf(thrown), ElementsAre(Vector3{0, 3, 0}));
  EXPECT_EQ(thrown->GetBounds().center, (Vector3{0, 3, 0}));
  body->mesh = nullptr;
  EXPECT_THAT(PlacesOf(thrown), ElementsAre(Vector3::Zero));
  EXPECT_EQ(thrown->GetBounds().center, Vector3::Zero);
  body->mesh = speck;
  Destroy(Ref(body->GetOwner()));
  EXPECT_THAT(PlacesOf(thrown), ElementsAre(Vector3::Zero));
}

TEST_F(Particles, StayInTheirBounds) {
  const Ref<ParticleRenderer> thrown = Throw();
  thrown->meshes.clear();
  thrown->loops = true;
  thrown->shape = EmissionShape::Ball;
  thrown->rate = 200;
  thrown->lifetime = 1;
  thrown->growth = 4;
  thrown->speed = 2;
  thrown->velocity = {1, 0, 3};
  thrown->gravity = 5;
  thrown->GetTransform().SetLocalPlacement({{1, 2, 3}, Quaternion::FromEuler({30, 50, 0}), {1, -2, 0.5f}});
  for (int frame = 0; frame < 15; ++frame) {
    Step();
    const Box box = thrown->GetBounds();
    for (const Vector3 place : PlacesOf(thrown)) {
      const Vector3 inBox = place - box.center;
      ASSERT_LE(std::abs(inBox.x), box.extents.x);
      ASSERT_LE(std::abs(inBox.y), box.extents.y);
      ASSERT_LE(std::abs(inBox.z), box.extents.z);
    }
    ASSERT_LT(Length(box.extents), 12);
  }
  thrown->GetOwner().SetActive(false);
  EXPECT_EQ(thrown->GetBounds(), (Box{{1, 2, 3}, {}}));
}
}  // namespace
}  // namespace platform
