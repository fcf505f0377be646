#include "foundation/text/a10001.h"
#include "platform/animation/animator.h"
#include "resource/sample_content_test.h"

namespace test {
namespace {
using namespace platform;

constexpr const char* ControllerPath = "Controllers/Character.base.controller";

// A character without a body. Its animator has the controller of all people and beasts.
class SampleCharacters : public SampleContentTest {
 protected:
  SampleCharacters() { animator->SetController(Get(ControllerPath).As<AnimatorController>()); }
  ~SampleCharacters() override { Pool().Release(ControllerPath); }

  void Set(std::string_view name, double value) {
    const auto& parameters = animator->GetParameters();
    switch (std::ranges::find(parameters, name, &AnimatorParameter::name)->kind) {
      case ParameterKind::Float: return animator->SetFloat(name, static_cast<float>(value));
      case ParameterKind::Int: return animator->SetInteger(name, static_cast<int32_t>(value));
      case ParameterKind::Bool: return animator->SetBool(name, value != 0);
      case ParameterKind::Trigger: return animator->SetTrigger(name);
    }
  }

  // The state that the animator comes to. A fade may lead into another.
  std::string_view Settle() {
    for (int still = 0, frame = 0; still < 2 && frame < 100; ++frame) {
      Step(0.02);
      still = animator->IsInTransition(0) ? 0 : still + 1;
    }
    return animator->IsInTransition(0) ? "none" : animator->GetStateName(0);
  }
  // As the game does: the number, and 0 in the next frame without a transition.
  std::string_view Do(int32_t action) {
    Set("Action", action);
    Settle();
    Set("Action", 0);
    return Settle();
  }

  const Ref<Animator> animator = SceneObject::Create("Somebody")->Add<Animator>();
};

TEST_F(SampleCharacters, HaveTheNamesOfTheTextTable) {
  std::vector<std::string> parameters, known = {"Speed"};
  for (const AnimatorParameter& parameter : animator->GetParameters()) parameters.push_back(parameter.name);
  for (const int id : {15, 16, 17, 18, 19, 220, 221, 222, 223}) known.push_back(a10001::GetString(id));
  EXPECT_THAT(parameters, testing::UnorderedElementsAreArray(known));
  for (const int id : {12, 13, 14}) {
    animator->Play(a10001::GetString(id), 0);
    EXPECT_EQ(animator->GetStateName(0), a10001::GetString(id));
  }
}

TEST_F(SampleCharacters, AnswerActionNumbersAndWhenDeadOnlyThoseThatMoveThem) {
  constexpr struct {
    int32_t action;
    std::string_view state;
    bool movesTheDead = false;
  } Answers[] = {{41, "idle", true}, {42, "ready", true}, {101, "ready", true}, {43, "get_up", true},
                 {11, "hurt"},       {46, "die"},         {47, "die"},          {48, "crash_wall"},
                 {70, "dissolve"},   {74, "lose"},        {78, "win"},          {84, "fly_up"},
                 {87, "fly_down"},   {89, "blown", true}, {90, "ride_idle"},    {91, "ride_down"},
                 {92, "die"},        {103, "ride_up"}};
  for (const auto& [action, state, movesTheDead] : Answers) {
    SCOPED_TRACE(action);
    Set("Ready", state == "ready");
    animator->Play(action == 41 ? "win" : "idle");
    EXPECT_EQ(Do(action), state);
    animator->Play("die");
    EXPECT_EQ(Do(action), movesTheDead ? state : "die");
  }
}

TEST_F(SampleCharacters, ComeToRestIfTheyAreCalledToFightWhereNobodyMay) { EXPECT_EQ(Do(101), "idle"); }

TEST_F(SampleCharacters, GoOnRunningWhenTheirStanceChanges) {
  Set("Speed", 5);
  for (const int32_t stance : {41, 42, 101}) {
    animator->Play("run");
    Set("Action", stance);
    Step(0.02);
    EXPECT_FALSE(animator->IsInTransition(0)) << stance;
  }
  animator->Play("Slash");
  Step(0.02);
  EXPECT_EQ(animator->GetPlayingClips(0)[1], "run");
}

TEST_F(SampleCharacters, RaiseOnlyTheirArmsAtActionNumber102) {
  Set("Action", 102);
  Step(0.02, 10);
  EXPECT_EQ(animator->GetStateName(0), "idle");
  EXPECT_EQ(animator->GetStateName(1), "raise_arms");
}

TEST_F(SampleCharacters, MoveAsTheirParametersTell) {
  constexpr struct {
    std::string_view parameter;
    double value;
    std::string_view state;
  } Steps[] = {
      {"OnGround", 1, "idle"},       {"Speed", 2, "walk"},          {"Speed", 5, "run"},
      {"Speed", 10, "sprint"},       {"Speed", 0, "idle"},          {"SpeedX", 2, "step_right"},
      {"SpeedX", -2, "step_left"},   {"SpeedX", 0, "idle"},         {"HitAir", 1, "idle"},
      {"OnGround", 0, "jump"},       {"HitAir", -1, "fall"},        {"OnGround", 1, "idle"},
      {"InAir", 1, "float"},         {"InAir", 0, "idle"},          {"Damaged", 1, "idle"},
      {"Ready", 1, "ready_damaged"}, {"Damaged", 0, "ready"},       {"CrashWall", 1, "crash_wall"},
      {"Action", 90, "ride_idle"},   {"Action", 0, "ride_idle"},    {"RideType", 2, "ride_aside"},
      {"RideType", 0, "ride_idle"},  {"CrashWall", 1, "ride_idle"},
  };
  for (const auto& [parameter, value, state] : Steps) {
    SCOPED_TRACE(fmt::format("{} becomes {}", parameter, value));
    Set(parameter, value);
    EXPECT_EQ(Settle(), state);
  }
}
}  // namespace
}  // namespace test
