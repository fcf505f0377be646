#include "view/input/stick_states.h"

#include "act/actor/pooled_characters_test.h"
#include "audio/audio_state.h"
#include "engine/core/constants/physics_layer_define.h"
#include "engine/core/entity/entity_mgr.h"
#include "platform/input/mouse.h"
#include "platform/scene/cube.h"
#include "platform/types/type_registry.h"
#include "support/script_test.h"
#include "view/camera/camera_test.h"
#include "view/input/lua_game_state.h"
#include "world/entity/entity_player.h"

namespace view {
namespace {
using namespace platform;
using testing::ElementsAre;

class Sticks : public CameraTest {
 protected:
  StickState& stick = SkillStickState::Instance();
};

TEST_F(Sticks, AStickPointsAsTheCameraSeesIt) {
  stick.direction = {30, 0};
  pose.SetEulerAngles({40, 90, 0});
  EXPECT_THAT(stick.GetMoveDirection(), test::IsNear({0, 0, -1}));
  stick.direction = {50, 50};
  EXPECT_THAT(stick.GetMoveDirection(), test::IsNear(Unit(Vector3{1, 0, -1})));
  manager.mainCamera = nullptr;
  EXPECT_EQ(stick.GetMoveDirection(), Vector3::Zero);
}

TEST_F(Sticks, TheScreenHasFourZones) {
  ControlStickState& move = ControlStickState::Instance();
  EXPECT_EQ(move.GetDirectionZone(), 0);
  move.strength = 1;
  constexpr struct {
    Vector2 direction;
    int zone;
  } Cases[] = {{{0, 1}, 1},  {{1, 1}, 1},  {{2, 1}, 2},  {{1, 0}, 2},  {{1, -2}, 3},
               {{0, -1}, 3}, {{-1, 0}, 4}, {{-1, 2}, 1}, {{-2, -1}, 4}};
  for (const auto& [direction, zone] : Cases) {
    move.direction = direction;
    EXPECT_EQ(move.GetDirectionZone(), zone) << direction.x << ", " << direction.y;
  }
}

// A guard who fights a wolf on his right, seen from behind.
class SticksOfAPlayer : public act::PooledCharactersTest {
 protected:
  SticksOfAPlayer() {
    guard.actor = Take(Guard);
    SteeredPlayer::ThePlayer() = guard;
    const Ref<ACTActor> model = Take(Wolf);
    model->SetPosition({4, 0, 0});
    EntityMgr& registry = EntityMgr::Instance();
    registry.RegisterDefaultEntityType(TypeRegistry::Instance().Get("EntityCreature"));
    const auto give = [&](Entity& wolf) { static_cast<EntityCreature&>(wolf).actor = model; };
    registry.CreateEntity(7, "Wolf", Action<Entity&>::Unowned(give));
    CameraManager& manager = CameraManager::GetInstance();
    manager.SetMapCameraArgs(1);
    manager.SetFollowingTarget(guard.actor->GetTransform());
    Finish();
  }

  EntityPlayer guard;
  ControlStickState& stick = ControlStickState::Instance();
};

TEST_F(SticksOfAPlayer, ASkillHasZonesAsSeenTowardsHisTarget) {
  stick.direction = {1, 0};
  stick.strength = 1;
  EXPECT_EQ(stick.GetSkillDirectionZone(), 0);
  guard.target_id = 7;
  for (const auto& [direction, zone] :
       {std::pair(Vector2{1, 0}, 1), {{0, -1}, 2}, {{-1, 0}, 3}, {{0, 1}, 4}}) {
    stick.direction = direction;
    EXPECT_EQ(stick.GetSkillDirectionZone(), zone) << direction.x << ", " << direction.y;
  }
  stick.strength = 0;
  EXPECT_EQ(stick.GetSkillDirectionZone(), 0);
}

TEST_F(SticksOfAPlayer, WhoFliesAlsoGoesUpAndDown) {
  stick.direction = {0, 1};
  EXPECT_THAT(stick.GetMoveDirection(), test::IsNear({0, 0, 1}));
  guard.actor->isFly = true;
  EXPECT_THAT(stick.GetMoveDirection(),
              test::IsNear(CameraManager::GetInstance().CameraTransform()->GetForward()));
}

TEST_F(SticksOfAPlayer, TheMousePointsAtTheGround) {
  Mouse::Instance().MoveTo({640, 360});
  Step();
  EXPECT_EQ(stick.GetMoveDirectionByMouse(), Vector3::Zero);
  const Ref<SceneObject> ground = CreateCube("ground");
  ground->SetLayer(Layers::NumberOf(PhysicsLayerDefine::Instance().Terrain));
  ground->GetTransform().SetPosition({0, -2, 0});
  ground->GetTransform().SetLocalScale({99, 2, 99});
  EXPECT_THAT(stick.GetMoveDirectionByMouse(), test::IsNear({0, -1, 3.46f}, 0.01f));
}

class ReportsToScripts : public test::ScriptTest {};

TEST_F(ReportsToScripts, TheyHearOfTheStickAsFarAsTheyWish) {
  RunMain(R"(
    for _, name in ipairs({"DIRECTION", "STRENGTH", "STRENGTH_FLAG", "IS_DRAGGING", "FINGER_ID"}) do
      Hear("CSCALL_SET_CONTROL_STICK_" .. name)
    end
    function Ask(on)
      LuaGameState.isControlStickDirectionToLua, LuaGameState.isControlStickStrengthToLua = on, on
      LuaGameState.isControlStickIsDraggingToLua, LuaGameState.isControlStickFingerIdToLua = on, on
    end)");
  const auto steer = [](float strength) {
    LuaGameState::SetControlStickDirection({0, 56});
    LuaGameState::SetControlStickStrength(strength);
    LuaGameState::SetControlStickIsDragging(true);
    LuaGameState::SetControlStickFingerId(3);
  };
  for (const float strength : {0.5f, 0.7f, 0.0f, 0.0f}) steer(strength);
  EXPECT_THAT(TakeCalls(), ElementsAre("CSCALL_SET_CONTROL_STICK_STRENGTH_FLAG(true)",
                                       "CSCALL_SET_CONTROL_STICK_STRENGTH_FLAG(false)"));
  LuaDriver::Instance()->CallFunction("Ask", true);
  steer(0);
  EXPECT_THAT(TakeCalls(), ElementsAre(testing::StartsWith("CSCALL_SET_CONTROL_STICK_DIRECTION("),
                                       "CSCALL_SET_CONTROL_STICK_STRENGTH(0)",
                                       "CSCALL_SET_CONTROL_STICK_IS_DRAGGING(true)",
                                       "CSCALL_SET_CONTROL_STICK_FINGER_ID(3)"));
}

TEST_F(ReportsToScripts, WhatTheyWriteHasNoEcho) {
  RunMain(R"(
    Hear("CSCALL_SET_CONTROL_STICK_STRENGTH_FLAG")
    LuaGameState.controlStickStrength = 0.5
    LuaGameState.skillStickFingerId = 4
    LuaGameState.bgMusicVolume = 0.25)");
  EXPECT_THAT(TakeCalls(), testing::IsEmpty());
  EXPECT_EQ(ControlStickState::Instance().strength, 0.5f);
  EXPECT_EQ(SkillStickState::Instance().fingerId, 4);
  EXPECT_EQ(AudioState::Instance().bgMusicVolume, 0.25f);
}
}  // namespace
}  // namespace view
