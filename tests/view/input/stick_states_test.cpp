#include "view/input/stick_states.h"

#include "act/actor/act_actor.h"
#include "audio/audio_state.h"
#include "engine/core/constants/physics_layer_define.h"
#include "engine/core/world/vorn_world.h"
#include "platform/input/mouse.h"
#include "platform/scene/cube.h"
#include "platform/script/binding.h"
#include "support/script_test.h"
#include "view/camera/camera_test.h"
#include "view/input/lua_game_state.h"
#include "view/input/steered_player.h"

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

TEST_F(Sticks, TheMousePointsAtTheGround) {
  Mouse::Instance().MoveTo({640, 360});
  Step();
  EXPECT_EQ(ControlStickState::GetMoveDirectionByMouse(), Vector3::Zero);
  const Ref<SceneObject> ground = CreateCube("ground");
  ground->SetLayer(Layers::NumberOf(PhysicsLayerDefine::Instance().Terrain));
  ground->GetTransform().SetPosition({0, 0, 900});
  EXPECT_THAT(ControlStickState::GetMoveDirectionByMouse(), test::IsNear({0, 0, 899.5f}, 0.1f));
}

struct Fighter : Entity, SteeredPlayer {
  Transform* GetTransform() const override { return &model->GetTransform(); }
  uint32_t GetTargetId() const override { return target; }

  uint32_t target = 0;
  const Ref<SceneObject> model = SceneObject::Create("fighter");
  const Ref<ACTActor> actor = model->Add<ACTActor>();
};

TEST_F(Sticks, WhoFliesRisesAndFallsWithTheView) {
  Fighter player;
  SteeredPlayer::ThePlayer() = player;
  stick.direction = {0, 1};
  pose.SetEulerAngles({40, 0, 0});
  EXPECT_THAT(stick.GetMoveDirection(), test::IsNear(Vector3::Forward));
  player.actor->isFly = true;
  EXPECT_THAT(stick.GetMoveDirection(), test::IsNear(pose.GetForward()));
}

TEST_F(Sticks, ThePlayersTargetHasFourZones) {
  Fighter player;
  SteeredPlayer::ThePlayer() = player;
  player.model->GetTransform().SetPosition({0, 0, 10});
  ControlStickState& move = ControlStickState::Instance();
  move.strength = 1;
  EXPECT_EQ(move.GetSkillDirectionZone(), 0);

  TypeRegistry::Instance().Add<Fighter, Entity>("Fighter");
  EntityMgr::Instance().RegisterEntityType("Fighter", TypeRegistry::Instance().Get("Fighter"));
  VornWorld::CreateEntity(7, "Fighter", {}).GetTransform()->SetPosition({3, 0, 10});
  player.target = 7;
  constexpr std::pair<Vector2, int> Cases[] = {
      {{50, 10}, 1}, {{10, -50}, 2}, {{-50, 10}, 3}, {{10, 50}, 4}, {{0, 0}, 1}};
  for (const auto& [direction, zone] : Cases) {
    move.direction = direction;
    EXPECT_EQ(move.GetSkillDirectionZone(), zone) << direction.x << ", " << direction.y;
  }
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
