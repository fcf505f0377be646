#include <cmath>
#include <limits>

#include "platform/core/random.h"
#include "platform/physics/character_capsule.h"
#include "platform/physics/ignored_layer_pairs.h"
#include "platform/physics/physics.h"
#include "platform/physics/things.h"
#include "platform/scene/scene.h"
#include "support/allocations.h"
#include "support/near.h"
#include "support/rounds.h"
#include "support/world_test.h"

namespace platform {
namespace {
using test::IsNear;
using Moves = test::WorldTest;

constexpr CollisionFlags Sides = CharacterCapsule::Sides, Above = CharacterCapsule::Above,
                         Below = CharacterCapsule::Below;

// It is 2 high, with a radius of 0.5.
Ref<CharacterCapsule> AddCharacter(const Placement& placement) {
  return CreateAt(placement)->Add<CharacterCapsule>();
}
Quaternion Turned(float pitch, float yaw = 0) { return Quaternion::FromEuler({pitch, yaw, 0}); }
// Thick and wide, with its upper side through `point`.
void AddSlope(Vector3 point, float degrees) {
  const Quaternion rotation = Turned(-degrees);
  AddBox({point - rotation * Vector3::Up, rotation}, {20, 2, 20});
}

TEST_F(Moves, SlideAlongWhatTheyMeet) {
  const auto box = [](Vector3 center, Vector3 size) { return [=] { AddBox({center, {}}, size); }; };
  const auto slope = [](float height, float ahead, float degrees) {
    return [=] { AddSlope({0, height, ahead}, degrees); };
  };
  const auto corner = [] {
    AddBox(At(2, 0, 0), {2, 20, 20});
    AddBox(At(0, 0, 3), {20, 20, 2});
    AddBox(At(0, 2.25f, 0), {20, 2, 20});
  };
  const auto gap = [] {
    for (const float x : {-1.4f, 1.4f}) AddBox(At(x, 0, 0), {2, 20, 20});
  };
  const auto ground = [](float height, float size = 20) {
    return [=] { AddGround(At(0, height, 0), {}, size); };
  };
  const struct {
    const char* what;
    std::function<void()> build;
    Vector3 way, moved;
    CollisionFlags met;
  } cases[] = {
      {"nothing", [] {}, {3, 4, 5}, {3, 4, 5}, 0},
      {"a wall at 30 degrees",
       [] {
         AddBox({{-0.75f, 0, 1.299038f}, Turned(0, -30)}, {20, 20, 2});
       },
       {-2, 0, 0},
       {-1.5f, 0, -0.866025f},
       Sides},
      {"along a wall that it touches", box({1.5f, 0, 0}, {2, 20, 20}), {0, 0, 5}, {0, 0, 5}, 0},
      {"a corner of two walls", corner, {3, 0, 3}, {0.5f, 0, 1.5f}, Sides},
      {"a corner of three sides", corner, {3, 3, 3}, {0.5f, 0.25f, 1.5f}, Sides | Above},
      {"a low ceiling", corner, {0, 3, 0}, {0, 0.25f, 0}, Above},
      {"a kerb", box({2, -1.8f, 0}, {2, 2, 20}), {2, 0, 0}, {1.104f, 0.672f, 0}, Below},
      {"a ball", [] { AddBall(At(2, 0, 0.6f), 0.5f); }, {3, 0, 0}, {1.848f, 0, -0.864f}, Sides},
      {"somebody's head", [] { AddCharacter(At(0, -3, 0)); }, {0, -5, 0}, {0, -1, 0}, Below},
      {"a mesh", [] { AddMesh(At(-1, -1, 1.5f), Pane()); }, {0.6f, 0, 3}, {0.6f, 0, 1}, Sides},
      {"a mesh, from behind", [] { AddMesh(At(-1, -1, -1.5f), Pane()); }, {0, 0, -3}, {0, 0, -1}, Sides},

      {"flat ground", ground(-1), {3, -0.5f, 1}, {3, 0, 1}, Below},
      {"much flat ground", ground(-1, 200), {40, -20, 70}, {40, 0, 70}, Below},
      {"flat ground, in a tiny step", ground(-1), {0.001f, -0.001f, 0}, {0.001f, 0, 0}, Below},
      {"up a slope", slope(-0.933013f, 0.25f, 30), {0, 0, 1}, {0, 0.433013f, 0.75f}, Below},
      {"down a slope", slope(-0.933013f, 0.25f, 30), {0, -1, -1}, {0, -0.577350f, -1}, Below},
      {"weight on a slope", slope(-0.933013f, 0.25f, 30), {0, -1, 0}, {}, Below},
      {"weight on a steep slope", slope(-0.75f, 0.433013f, 60), {0, -1, 0}, {0, -0.75f, -0.433013f}, Below},

      {"up a slope that holds its foot", slope(-1, 0, 30), {0, 0, 1}, {0, 0.433013f, 0.75f}, Below},
      {"down a slope that holds its foot", slope(-1, 0, 30), {0, 0, -1}, {0, 0, -1}, 0},
      {"deeper into a box", box({1.8f, 0, 0}, {4, 20, 20}), {1, 0, 1}, {0, 0, 1}, Sides},
      {"out of a box", box({1.8f, 0, 0}, {4, 20, 20}), {-3, 0, 1}, {-3, 0, 1}, 0},
      {"deeper into a ball", [] { AddBall(At(1, 0, 0), 2); }, {1, 0, 0}, {}, Sides},
      {"out of somebody", [] { AddCharacter({}); }, {2, 0, 0}, {2, 0, 0}, 0},
      {"up through ground", ground(-0.2f), {1, 3, 1}, {1, 3, 1}, 0},
      {"through a gap that is too narrow", gap, {0, 0, 3}, {0, 0, 3}, 0},
  };
  for (const auto& [what, build, way, moved, met] : cases) {
    SCOPED_TRACE(what);
    build();
    const Ref<CharacterCapsule> character = AddCharacter({});
    EXPECT_EQ(character->Move(way), met);
    EXPECT_THAT(character->GetTransform().GetPosition(), IsNear(moved, 1e-5f));
    for (const Ref<SceneObject>& one : Scenes::Active().GetRoots()) DestroyNow(one);
  }
}
}  // namespace
}  // namespace platform
