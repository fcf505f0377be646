/*
 * Plays one action again and again and expects that, after a few warming rounds, a further round
 * allocates nothing. The client judges in the first half. In the second the server's messages
 * start the action and judge it.
 */
#include "combat/action/skill_action.h"
#include "combat/skill/casts_test.h"
#include "proto/messages/damage_messages.h"
#include "proto/messages/spell_messages.h"
#include "support/allocations.h"

namespace combat {
namespace {
using ActionAllocations = CastsTest;

TEST_F(ActionAllocations, AreOverOnceThePoolsAreWarm) {
  constexpr int32_t Blow = 1;
  test::SetRows("spell_action", {"<id>1</id><no_judge_spell_id>1</no_judge_spell_id><region_judge_time>3"
                                 "</region_judge_time><attack_region_type>2</attack_region_type>"
                                 "<attack_region_arg>300</attack_region_arg><target_type2>1</target_type2>"
                                 "<fire_delay_time>200</fire_delay_time>"});
  CombatLogicObjectPool::ClearAllData();
  Dress(wolf, Wolf);
  const auto judgeHere = [this] {
    std::unique_ptr<SkillAction> action = CombatLogicObjectPool::CreateSkillAction(Blow);
    action->SetOwner(*wolf);
    wolf->skillManager->AddSkillAction(std::move(action));
  };
  // Each action takes the place of the one before.
  const auto judgeThere = [this] {
    wolf->skillManager->ActiveSkillActionByServer({.action_id = Blow, .fire_delay_time = 200});
    wolf->skillManager->JudgeSkillActionByServer({.action_id = Blow});
  };
  for (const auto& [judge, act] :
       {std::pair<Judge, std::function<void()>>{Client, judgeHere}, {Server, judgeThere}}) {
    Set(judge);
    const auto playAll = [&] {
      act();
      // The steps belong to the counted work, so what an action does while it runs must do without
      // allocations as well.
      Step(FrameSeconds, 15);
    };
    // These rounds fill the pools and let containers grow, so that the counted round can reuse
    // what they left.
    for (int i = 0; i < 3; ++i) playAll();
    EXPECT_EQ(test::CountAllocations(playAll), 0u);
  }
}
}  // namespace
}  // namespace combat
