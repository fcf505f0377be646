#include <cmath>

#include "act/system/act_layer_utils.h"
#include "combat/move/modes/according_movement.h"
#include "combat/move/walkers_test.h"
#include "platform/math/scalar.h"
#include "support/near.h"

namespace combat {
namespace {
using namespace platform;
using test::IsNear;
using Way = AccordingMovement::Way;

class Displacements : public WalkersTest {
 protected:
  Displacements() { Body().gravity = 0; }

  void Send(const Way& way) const {
    moves.MoveByMovement(way.target, way.baseSpeed, way.accelerate, way.percent, way.needFix);
  }
};

TEST_F(Displacements, EndAtTheirTargetOrWhenTheyAreTooSlow) {
  const struct {
    const char* name;
    Way way;
    Vector3 end;
  } cases[] = {
      {"along the ground", {{3, 0, 4}, 20}, {3, 0, 4}},
      {"up", {{0, 5, 0}, 20}, {0, 5, 0}},
      {"up and ahead, and down again", {{3, 5, 0}, 7}, {3, 5, 0}},
      {"no way at all", {{}, 20}, {}},
      // The first step comes with the call, and the next before it has moved: that leaves 8, 6 and 4 m/s.
      {"slowing down", {{0, 0, 9}, 10, -20}, {0, 0, 1.8f}},
      {"slowing down by half of its speed", {{0, 0, 9}, 10, -5, true}, {0, 0, 0.875f}},
  };
  for (const auto& [name, way, end] : cases) {
    for (const Vector3 start : {Vector3(), Vector3{1, 1, 1}}) {
      hero->actor->SetPosition(start);
      Step();
      Way shifted = way;
      shifted.target = way.target + start;
      Send(shifted);
      Finish();
      EXPECT_THAT(hero->position, IsNear(end + start)) << name;
      EXPECT_EQ(Body().verticalSpeed, 0) << name;
    }
  }
}

TEST_F(Displacements, CanEndInTheMiddleOfTheWorld) {
  hero->actor->SetPosition({0, 0, 3});
  Step();
  Send({{}, 20});
  Finish();
  EXPECT_THAT(Place(), IsNear({}));
}

// `front` is how far away the wall begins.
TEST_F(Displacements, EndInFrontOfWalls) {
  const struct {
    const char* name;
    float front;
    bool isStoppedByWalls, needFix;
    float end;
  } cases[] = {
      {"two radii before it", 4, false, true, 2.99f},
      {"too near to go at all", 0.9f, false, true, 0},
      {"behind the target", 10.1f, false, true, 9},
      {"nobody looks", 4, false, false, 9},
      {"nobody looks, but it runs into the wall", 4, true, false, 3.5f},
  };
  for (const auto& [name, front, isStoppedByWalls, needFix, end] : cases) {
    const Ref<SceneObject> wall = PutWall({0, 0, front + 0.5f}, {9, 9, 1});
    hero->actor->SetPosition({});
    Step();
    Body().usePlayerController = isStoppedByWalls;
    Send({{0, 0, 9}, 20, 0, false, needFix});
    Finish();
    EXPECT_THAT(hero->position, IsNear({0, 0, end}, 0.02f)) << name;
    DestroyNow(wall);
  }
}

// Whatever waits for a landing would happen in each frame. The target may lie below the ground, or above it.
TEST_F(Displacements, FollowTheGround) {
  Body().gravity = 20;
  int landings = 0;
  const auto count = [&](bool isOnGround) { landings += isOnGround; };
  hero->actor->actorState->OnGroundChange.Add(Action<bool>::Unowned(count));
  const Ref<SceneObject> hill = PutWall({0, 20, 0}, {50, 0.02f, 50});
  hill->SetLayer(ACTLayerUtils::Instance().Terrain);
  for (const float slope : {0, 15, -15}) {  // upwards
    hill->GetTransform().SetEulerAngles({-slope, 0, 0});
    const float rise = 9 * std::tan(ToRadians(slope));
    for (const float height : {0.0f, rise}) {
      for (const bool hasCapsule : {false, true}) {
        Body().usePlayerController = hasCapsule;
        hero->actor->SetPosition({0, 20.01f, 0});
        hero->actor->actorState->SetOnGround(true);
        landings = 0;
        Send({{0, 20.01f + height, 9}, 10});
        EXPECT_LT(Finish().size(), 15u) << slope << ' ' << height << hasCapsule;
        EXPECT_NEAR(Place().z, 9, 0.01f) << slope << ' ' << height << hasCapsule;
        EXPECT_LE(landings, slope == 0 ? 0 : 3) << slope << ' ' << height << hasCapsule;
        const float end = 20.01f + std::max(rise, height);
        EXPECT_NEAR(Place().y, end, 0.5f) << slope << ' ' << height << hasCapsule;
      }
    }
  }
}

TEST_F(Displacements, LeadAwayFromAWall) {
  PutWall({0, 0, 2}, {9, 9, 1});
  Body().usePlayerController = true;
  Body().Move({0, 0, 4});
  Step(FrameSeconds, 5);
  ASSERT_TRUE(Body().HasCrashedWall());
  Send({{0, 0, -6}, 20});
  Finish();
  EXPECT_THAT(Place(), IsNear({0, 0, -6}));
}

// The hero knows only of the wall, and a tree stands before that.
TEST_F(Displacements, GiveUpWhereTheyGetNoFarther) {
  PutWall({0, 0, 4.5f}, {9, 9, 1});
  PutWall({0, 0, 1.5f}, {2, 9, 0.2f})->SetLayer(0);
  Body().usePlayerController = hero->checkCrashWall = true;
  Send({{0, 0, 9}, 8});
  EXPECT_LT(Finish().size(), 12u);
  EXPECT_NEAR(Place().z, 0.9f, 0.1f);
}

// The pillar is no wall that ends the way, but the hero's capsule grazes it.
TEST_F(Displacements, PassWhatTheyGrazeOnTheWayToAWall) {
  PutWall({0, 0, 4.5f}, {9, 9, 1});
  PutWall({0.9f, 0, 1.5f}, {1, 9, 0.2f})->SetLayer(0);
  Body().usePlayerController = true;
  const struct {
    bool checksWalls, needFix, passes;
  } cases[] = {{false, true, false}, {true, true, true}, {true, false, false}};
  for (const auto& [checksWalls, needFix, passes] : cases) {
    hero->actor->SetPosition({});
    Step();
    hero->checkCrashWall = checksWalls;
    Send({{0, 0, 9}, 8, 0, false, needFix});
    Finish();
    EXPECT_NEAR(Place().z, passes ? 2.99f : 1.4f, 0.1f) << checksWalls << needFix;
  }
}

TEST_F(Displacements, CanGetAnotherTargetOnTheWay) {
  PutWall({0, 0, 4.5f}, {9, 9, 1});
  AccordingMovement movement(moves, Mode::AccordingMovement);
  movement.Reset({{0, 0, 9}, 10});
  ASSERT_TRUE(movement.GetRebound());
  EXPECT_EQ(movement.GetRebound()->GetRayDirection(), Vector3::Forward);
  movement.Update();
  Step();
  movement.ResetTarget({2, 0, 1});
  while (movement.Update()) Step();
  EXPECT_THAT(Place(), IsNear({2, 0, 1}));
  movement.Reset({{2, 0, 2}, 10});
  EXPECT_FALSE(movement.GetRebound());
}
}  // namespace
}  // namespace combat
