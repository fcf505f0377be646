#include "combat/move/modes/stick_modes.h"

#include "combat/move/modes/skill_modes.h"
#include "combat/move/movers_test.h"
#include "combat/state/state_manager.h"
#include "foundation/system/engine_prop_utils.h"
#include "platform/math/scalar.h"
#include "support/near.h"
#include "support/tables.h"
#include "view/camera/camera_manager.h"
#include "view/input/stick_states.h"

namespace combat {
namespace {
using namespace platform;
using test::IsNear;
using Mode = AccordingMode;

constexpr Vector3 Ahead{0, 0, 1}, ToTheRight{1, 0, 0};
enum : int32_t { Free = -1, Stunned = 1, Rooted = 2, Stiff = 5 };

class SteeredModels : public MoversTest {
 protected:
  SteeredModels() { test::AddRows("spell_state", {"<id>5</id><turn_able>1</turn_able>"}); }

  // The model stands, and looks ahead.
  void Begin(Mode mode, int32_t state = Free) {
    for (const int32_t each : {Stunned, Rooted, Stiff}) player->stateManager->SetState(each, each == state);
    moves.SetAccordingMode(mode);
    model.actorController->Stop();
    model.actorController->StopVertical();
    model.GetTransform().SetForward(Ahead);
  }
  // The angle counts from ahead to the right, in degrees.
  static void Push(float angle, float strength = 1) {
    StickState& stick = ControlStickState::Instance();
    stick.direction = {std::sin(ToRadians(angle)), std::cos(ToRadians(angle))};
    stick.strength = strength;
  }
  static void Release() { ControlStickState::Instance().strength = 0; }

  const Ref<EntityPlayer> player = ComeAsPlayer();
  MoveManager& moves = *player->moveManager;
  ACTActor& model = *player->actor;
};

TEST_F(SteeredModels, GoWhereTheStickPoints) {
  const struct {
    const char* name;
    float strength;
    int32_t state;
    Vector3 speed, face;
  } cases[] = {
      {"pushed", 1, Free, {5, 0, 0}, ToTheRight}, {"touched", 0.1f, Free, {5, 0, 0}, ToTheRight},
      {"released", 0, Free, {}, Ahead},           {"rooted", 1, Rooted, {}, ToTheRight},
      {"stunned", 1, Stunned, {}, Ahead},         {"stiff", 1, Stiff, {5, 0, 0}, Ahead},
  };
  AccordingStickInSkill inSkill(moves, Mode::AccordingStickInSkill);
  inSkill.Reset(1);
  for (const auto& [name, strength, state, speed, face] : cases) {
    for (const Mode mode : {Mode::AccordingStick, Mode::AccordingFly, Mode::AccordingStickInSkill}) {
      const bool isInSkill = mode == Mode::AccordingStickInSkill;
      Begin(isInSkill ? Mode::AccordingActor : mode, state);
      model.actorController->Move({0, 0, 3});
      Push(90, strength);
      isInSkill ? void(inSkill.Update()) : StepMoves(0.05f);
      EXPECT_THAT(SpeedOf(*player), IsNear(speed)) << name << static_cast<int>(mode);
      EXPECT_THAT(model.GetForward(), IsNear(face)) << name << static_cast<int>(mode);
    }
  }
}

TEST_F(SteeredModels, GoOnWhileTheScriptsHoldTheStick) {
  Push(90, -1);
  for (const Mode mode :
       {Mode::AccordingStick, Mode::AccordingSteeringWheel, Mode::AccordingFly, Mode::AccordingGlide}) {
    Begin(mode);
    model.actorController->Move({0, 0, 3});
    StepMoves(0.05f);
    const bool isDefault = mode == Mode::AccordingStick;
    EXPECT_EQ(SpeedOf(*player), Ahead * (isDefault ? 3.0f : 0)) << "other modes are over";
    EXPECT_EQ(moves.accordingMode(), Mode::AccordingStick);
  }
}

TEST_F(SteeredModels, CutASkillOnlyOnFoot) {
  for (const Mode mode :
       {Mode::AccordingStick, Mode::AccordingSteeringWheel, Mode::AccordingFly, Mode::AccordingGlide}) {
    Begin(mode);
    moves.canStopActionByMove = true;
    model.actorState->IsReady = false;
    Release();
    StepMoves(0.05f);
    EXPECT_TRUE(moves.canStopActionByMove) << "it hasn't moved";
    Push(0);
    StepMoves(0.05f);
    EXPECT_EQ(moves.canStopActionByMove, mode != Mode::AccordingStick);
    EXPECT_EQ(model.actorState->IsReady, mode == Mode::AccordingStick);
  }
}

TEST_F(SteeredModels, KnowSinceWhenTheyRun) {
  double& now = EnginePropUtils::Instance().realtimeSinceStartup;
  const struct {
    const char* setting;
    bool isOn;
    bool isBroken;
  } cases[] = {{"1,0.5,10,45,1", true, false}, {"0,0.5,10,45,1", false, false}, {"1,0.5", false, true}};
  for (const auto& [setting, isOn, isBroken] : cases) {
    test::AddRows("global_params", {fmt::format("<id>320</id><value>{}</value>", setting)});
    AccordingStick onFoot(moves, Mode::AccordingStick);
    EXPECT_EQ(TakeProblems().size(), isBroken) << setting;
    const auto expectSince = [&](float time) {
      onFoot.Update();
      EXPECT_EQ(onFoot.GetMoveBeginTime(), isOn ? time : 0) << setting;
    };
    now = 100;
    Push(0);
    expectSince(100);
    now = 101;
    expectSince(100);
    Release();
    expectSince(0);
    Push(0);
    expectSince(101);
    onFoot.OnLeave();
    EXPECT_EQ(onFoot.GetMoveBeginTime(), 0);
  }
}

TEST_F(SteeredModels, TurnSlowlyWithAWheel) {
  const struct {
    float stick;  // degrees to the right
    int32_t state;
    float turn;  // in a tenth of a second
    float speed;
  } cases[] = {{0, Free, 0, 5},  {60, Free, 9, 2.5f}, {-60, Free, -9, 2.5f}, {5, Free, 5, 4.981f},
               {90, Free, 9, 0}, {180, Free, 9, 0},   {60, Rooted, 9, 0},    {60, Stiff, 0, 5}};
  player->rotateSpeed = 90;
  for (const auto& [stick, state, turn, speed] : cases) {
    Begin(Mode::AccordingSteeringWheel, state);
    Push(stick);
    StepMoves(0.1f);
    EXPECT_NEAR(Angle(model.GetForward(), Ahead), std::abs(turn), 0.01f) << stick;
    EXPECT_GE(model.GetForward().x * turn, 0) << stick;
    EXPECT_THAT(SpeedOf(*player), IsNear(Quaternion::FromEuler({0, stick, 0}) * Ahead * speed, 0.001f))
        << stick;
  }
  Release();
  StepMoves(0.1f);
  EXPECT_EQ(SpeedOf(*player), Vector3::Zero);
}

TEST_F(SteeredModels, RiseAndSinkWithTheCameraIfTheyFly) {
  constexpr float Up = -30, Down = 30, Kept = 7;
  const struct {
    Mode mode;
    bool flies;
    float height, pitch, rise;
  } cases[] = {
      {Mode::AccordingFly, true, 10, Up, 2.5f},    {Mode::AccordingFly, true, 10, Down, -2.5f},
      {Mode::AccordingFly, true, 31, Up, 0},       {Mode::AccordingFly, true, 31, Down, -2.5f},
      {Mode::AccordingFly, true, 1, Down, 0},      {Mode::AccordingFly, true, 1, Up, 2.5f},
      {Mode::AccordingFly, false, 10, Up, Kept},   {Mode::AccordingStick, true, 31, Up, 2.5f},
      {Mode::AccordingStick, false, 10, Up, Kept},
  };
  for (const auto& [mode, flies, height, pitch, rise] : cases) {
    Begin(mode);
    model.isFly = flies;
    model.SetPosition({0, height, 0});
    model.actorController->verticalSpeed = Kept;
    CameraManager::GetInstance().CameraTransform()->SetEulerAngles({pitch, 0, 0});
    Push(0);
    StepMoves(0.1f);
    const float ahead = flies ? 4.330f : 5;
    EXPECT_THAT(SpeedOf(*player), IsNear({0, rise, ahead}, 0.001f)) << height << ' ' << pitch;
    Release();
    StepMoves(0.1f);
    EXPECT_EQ(SpeedOf(*player), (Vector3{0, flies ? 0 : Kept, 0}));
  }
}

TEST_F(SteeredModels, GlideOnWhereTheyLook) {
  Begin(Mode::AccordingGlide);
  const auto step = [this] {
    StepMoves(0.5f);
    return SpeedOf(*player);
  };
  Push(90);
  EXPECT_THAT(step(), IsNear({10.607f, -3, 10.607f}, 0.001f)) << "half a turn to the right";
  EXPECT_THAT(step(), IsNear({15, -3, 0}, 0.001f));
  Release();
  EXPECT_THAT(step(), IsNear({15, -3, 0}, 0.001f));
  player->stateManager->SetState(Rooted, true);
  EXPECT_EQ(step(), (Vector3{0, -3, 0}));
}

TEST_F(SteeredModels, StandForAFrameWhenASkillBegins) {
  const std::pair<const char*, std::function<void()>> cases[] = {
      {"skill", [this] { moves.MoveBySkill(5); }},
      {"touch", [this] { moves.SetAccordingMode(Mode::AccordingTouch); }}};
  Push(0);
  for (const auto& [name, begin] : cases) {
    StepMoves(0.1f);
    begin();
    EXPECT_TRUE(player->isMovingByTouch) << name;
    StepMoves(0.1f);
    EXPECT_EQ(SpeedOf(*player), Vector3::Zero) << name;
    EXPECT_FALSE(player->isMovingByTouch) << name;
    StepMoves(0.1f);
    EXPECT_THAT(SpeedOf(*player), IsNear({0, 0, 5})) << name;
  }
}

TEST_F(SteeredModels, StayAsTheyAreWhileASkillRuns) {
  AccordingSkill skill(moves, Mode::AccordingSkill);
  double& now = EnginePropUtils::Instance().realtimeSinceStartup;
  now = 100;
  EXPECT_FALSE(skill.Update());
  skill.Reset(2);
  model.actorController->Move({0, 0, 3});
  for (const auto& [time, runs] : {std::pair(102.0f, true), {102.1f, false}}) {
    now = time;
    EXPECT_EQ(skill.Update(), runs);
  }
  EXPECT_EQ(SpeedOf(*player), (Vector3{0, 0, 3}));
}
}  // namespace
}  // namespace combat
