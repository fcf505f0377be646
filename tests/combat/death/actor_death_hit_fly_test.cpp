#include "combat/death/deaths_test.h"
#include "engine/core/constants/physics_layer_define.h"
#include "platform/physics/box_collider.h"
#include "support/near.h"

namespace combat {
namespace {
using namespace platform;
using testing::ElementsAre, testing::ElementsAreArray;

// At 4 m/s a body flies 1 m in a frame. Its radius is half a metre.
class HitFlights : public DeathsTest {
 protected:
  static Ref<SceneObject> Build(float left, float right, float distance) {
    const Ref<SceneObject> wall = SceneObject::Create("wall");
    wall->SetLayer(PhysicsLayerDefine::Instance().LAYER_WALL);
    wall->GetTransform().SetPosition({(left + right) / 2, 0, distance + 0.5f});
    wall->Add<BoxCollider>()->SetSize({right - left, 6, 1});
    return wall;
  }

  // How far along z the body is after each frame.
  std::vector<float> Fly(size_t frames) const {
    std::vector<float> places;
    while (places.size() < frames) {
      Step();
      places.push_back(creature.actor->GetPosition().z);
    }
    return places;
  }
  float GetFacing() const { return creature.actor->GetForward().z; }

  Mortal creature{MakeModel()};
};

TEST_F(HitFlights, GoBackwardsToTheirTarget) {
  creature.death->MoveByMovement({.targetPosition = {0, 0, 2.5f}, .baseSpeed = 4});
  EXPECT_EQ(GetFacing(), -1);
  EXPECT_EQ(creature.actor->GetLayer(), PhysicsLayerDefine::Instance().Air);
  EXPECT_THAT(Fly(4), ElementsAre(1, 2, 2.5f, 2.5f));
  EXPECT_EQ(creature.actor->GetLayer(), PhysicsLayerDefine::Instance().Ghost);
}

TEST_F(HitFlights, StopBeforeWallsAndBounce) {
  constexpr Vector3 Target{0, 0, 9};
  const struct {
    std::string_view what;
    float left, right, distance;
    HitFlight flight;
    std::vector<float> places;
    float facing;
  } cases[] = {
      {"a wall that doesn't count", -5, 5, 3, {Target, 12, 0, false, true}, {3, 6, 9, 9}, -1},
      {"a wall", -5, 5, 3, {Target, 4}, {1, 2, 2, 2}, -1},
      // The way ends 6 m behind the wall and, in the mirror, at -3; 4.5 m are lost.
      {"a bounce", -5, 5, 3, {Target, 4, 0, true, true}, {1, 2, 2, 1.5f}, 1},
      {"a bounce that isn't slowed down",
       -5,
       5,
       3,
       {Target, 4, -5, true, true},
       {1, 1.6875f, 2, 1.625f, 1.5f},
       1},
      {"a post on one side", 0.4f, 0.5f, 3, {Target, 4, 0, true, true}, {1, 2, 2, 2}, -1},
      {"a post on the other side", -0.5f, -0.4f, 3, {Target, 4}, {1, 2, 2, 2}, -1},
      {"a wall behind the target", -5, 5, 9.5f, {Target, 12, 0, true, true}, {3, 6, 9, 9, 9}, -1},
      {"a bounce too short to turn", -5, 5, 3, {{0, 0, 3.25f}, 4, 0, true, true}, {1, 2, 2, 2.9375f}, -1},
      {"a wall far away", -5, 5, 10.5f, {{0, 0, 15}, 20}, {5, 9.5f, 9.5f, 9.5f}, -1},
      {"a wall too near to move", -5, 5, 0.75f, {Target, 4}, {0, 0, 0, 0}, 1},
  };
  for (const auto& one : cases) {
    const Ref<SceneObject> wall = Build(one.left, one.right, one.distance);
    creature.death->MoveByMovement(one.flight);
    EXPECT_THAT(Fly(one.places.size()), ElementsAreArray(one.places)) << one.what;
    EXPECT_EQ(GetFacing(), one.facing) << one.what;
    DestroyNow(wall);
    creature.actor->GetBody().SetLocalPlacement({});
  }
}

TEST_F(HitFlights, SlowDownOnTheGroundAlone) {
  const HitFlight flight{.targetPosition = {0, 0, 5}, .baseSpeed = 4, .accelerate = -8};
  creature.death->MoveByMovement(flight);
  EXPECT_THAT(Fly(4), ElementsAre(1, 1.5f, 1.5f, 1.5f));

  creature.actor->SetPosition({0, 10, 0});
  creature.actor->actorController->gravity = 0;
  creature.actor->actorController->Jump(0, 0);
  creature.death->MoveByMovement(flight);
  EXPECT_THAT(Fly(4), ElementsAre(1, 2, 3, 4));
}

TEST_F(HitFlights, WithoutASpeedStopTheBody) {
  creature.actor->actorController->Move({0, 0, 4});
  Step();
  creature.death->MoveByMovement({.targetPosition = {0, 0, 5}});
  EXPECT_THAT(Fly(2), ElementsAre(1, 1));
  EXPECT_EQ(GetFacing(), 1);
}

TEST_F(HitFlights, TakeThePlaceOfOtherDeathsAndEndWithThem) {
  creature.death->OnDeath();
  Step(60);
  creature.death->MoveByMovement({.targetPosition = {0, 0, 5}, .baseSpeed = 4});
  creature.death->OnDeath();
  Step(2);
  EXPECT_EQ(creature.actor->GetPosition().z, 2) << "no other death ends it";
  creature.actor->animationController->ReturnReady();
  Step(2);
  EXPECT_TRUE(creature.actor->animationController->IsInState("blown")) << "the dead don't stand up";
  creature.death->OnRelive();
  EXPECT_THAT(Fly(2), ElementsAre(4, 4));
  Step(100);
  EXPECT_TRUE(IsThere(creature.actor));
}
}  // namespace
}  // namespace combat
