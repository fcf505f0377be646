/*
 * Checks when a chain of attack steps begins each of its skills, in frames of 125 ms. Watch steps
 * the world, updates the chain by hand and notes the frames in which the hero's action changed.
 */
#include "act/skill/act_continuous_attack.h"

#include "act/skill/skills_test.h"
#include "platform/input/keyboard.h"

namespace act {
namespace {
using namespace platform;
using testing::ElementsAre;

struct AttackChains : SkillsTest {
  // Steps with the chain, and gives the frames in which a skill began.
  std::vector<int> Watch(int frames) {
    std::vector<int> begins;
    for (int frame = 0; frame < frames; ++frame) {
      Step(0.125);
      const std::shared_ptr<ACTDoSkill> former = hero->action;
      chain.Update();
      if (hero->action != former) begins.push_back(frame);
    }
    return begins;
  }

  ACTDataSettingContiAttack steps;
  const ACTDataSetting setting{.Actor = hero, .KeyActionList = {}};
  // The tests fill `steps` after the chain is built and the chain follows, so `steps` must be
  // declared before it and outlive it.
  ACTContinuousAttack chain{steps, setting};
};

TEST_F(AttackChains, WaitForTheCutTimeOfTheStepBefore) {
  steps.ActionArr = {{true, 7, 300}, {false, 7, 5000}, {true, 7, 0}, {true, 8, 250}, {true, 7, 9000}};
  EXPECT_THAT(Watch(2), ElementsAre());
  Keyboard::Instance().Press(Key::J);
  EXPECT_THAT(Watch(1), ElementsAre(0));
  Keyboard::Instance().Release(Key::J);
  Watch(0);
  // There is no skill 8, but its time counts.
  Keyboard::Instance().Press(Key::J);
  // The first step's 300 is over in the third frame, at 375 ms, which is frame 2. The step marked
  // false is passed over together with its 5000. The 0 lets skill 8 have its turn in frame 3, and
  // its 250 leads to frame 5. Nothing follows the last step, so its 9000 is not waited for.
  EXPECT_THAT(Watch(8), ElementsAre(2, 5)) << "the key doesn't begin anew";
  EXPECT_EQ(chain.status(), ACTContinueAttackStatus::STANDBY);
  EXPECT_THAT(Watch(4), ElementsAre());
}

TEST_F(AttackChains, GoOnWithoutAnyStepUntilThereIsOne) {
  chain.PlayContinueAttack();
  EXPECT_THAT(Watch(3), ElementsAre());
  EXPECT_EQ(chain.status(), ACTContinueAttackStatus::ATTACKING);
  steps.ActionArr = {{true, 7, 300}};
  EXPECT_THAT(Watch(3), ElementsAre(0));
  EXPECT_EQ(chain.status(), ACTContinueAttackStatus::STANDBY);
}
}  // namespace
}  // namespace act
