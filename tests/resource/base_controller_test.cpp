/*
 * Checks a controller bundle from the game's resources against what the code expects of it. The
 * fixture loads the bundle and puts its controller on a bare object. One test compares parameter
 * and state names with a text table; the other writes action numbers frame by frame and counts how
 * often the expected state is entered.
 */
#include "foundation/system/system_config.h"
#include "foundation/text/a10001.h"
#include "platform/animation/animator.h"
#include "platform/assets/bundle.h"
#include "support/game_test.h"

namespace test {
namespace {
using namespace platform;

// The controller of all people and beasts, on an object without a body.
struct BaseController : GameTest {
  BaseController() {
    const std::string folder = SystemConfig::Instance().ResPath + "Resources/";
    const Ref<Bundle> bundle = Bundle::FromFile(folder + "controllers$character.base.controller.u");
    animator->SetController(bundle->GetMain().As<AnimatorController>());
  }

  // Members are initialized before the constructor's body runs, and that body already needs this
  // animator.
  const Ref<Animator> animator = SceneObject::Create("somebody")->Add<Animator>();
};

TEST_F(BaseController, HasTheNamesOfTheTextTable) {
  std::vector<std::string> parameters, known = {"Speed"};
  for (const AnimatorParameter& parameter : animator->GetParameters()) parameters.push_back(parameter.name);
  for (const int id : {15, 16, 17, 18, 19, 220, 221, 222, 223}) known.push_back(a10001::GetString(id));
  // The order is free, but the sets must match: "Speed" and the nine names from the table, with
  // none missing and none besides.
  EXPECT_THAT(parameters, testing::UnorderedElementsAreArray(known));
  for (const int id : {12, 13, 14}) {
    animator->Play(a10001::GetString(id), 0);
    EXPECT_EQ(animator->GetStateName(0), a10001::GetString(id));
  }
}

// As the game writes them: one number in a frame in which no transition runs, and 0 in the next such frame.
TEST_F(BaseController, AnswersEachActionNumberOnceWhateverElseIsWritten) {
  const std::pair<int, const char*> answers[] = {
      {41, "idle"},       {42, "ready"},    {43, "get_up"},    {46, "die"},       {47, "die"},
      {48, "crash_wall"}, {70, "dissolve"}, {74, "lose"},      {78, "win"},       {84, "fly_up"},
      {87, "fly_down"},   {89, "blown"},    {90, "ride_idle"}, {91, "ride_down"}, {92, "die"},
      {101, "ready"},     {103, "ride_up"}};
  animator->SetBool("OnGround", true);
  animator->SetBool("Ready", true);
  animator->SetFloat("Speed", 5);
  // Six seconds are about 300 frames of 0.02 s or 20 of 0.3 s, so transitions are met in small
  // steps and in large ones.
  for (const double frameSeconds : {0.02, 0.3}) {
    for (const auto& [action, answer] : answers) {
      SCOPED_TRACE(fmt::format("{} every {} s", action, frameSeconds));
      animator->Play("run");
      animator->Play("rest", 1);
      int times = 0;
      std::string before = "run";
      for (int frame = 0, written = 0; frame * frameSeconds < 6; ++frame) {
        // Nothing is written while a transition runs, so the number stays set until the next frame
        // without one, and then 0 replaces it.
        if (!animator->IsInTransition(0)) animator->SetInteger("Action", written++ == 0 ? action : 0);
        Step(frameSeconds);
        const std::string now(animator->GetStateName(0));
        // A time is a change into the answer: staying in "die" for many frames counts once,
        // leaving and entering it again would count twice.
        if (now != before && now == answer) ++times;
        before = now;
      }
      EXPECT_EQ(times, 1);
    }
  }
}
}  // namespace
}  // namespace test
