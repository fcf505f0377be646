#include "combat/skill/skill_run.h"

#include "combat/skill/casts_test.h"

namespace combat {
namespace {
using namespace platform;
using testing::ElementsAre, testing::IsEmpty;

class SkillRuns : public CastsTest {
 protected:
  SkillRuns() {
    for (int32_t id = 1; id < 9; ++id) Define(id, fmt::format("<start_effect>Say({})</start_effect>", id));
    Define(9, "<end_effect>Say(9)</end_effect>");
  }
};

TEST_F(SkillRuns, DoWhatIsDueFromTheCallOn) {
  DefineSkill(1,
              "<action_cut_time>1000</action_cut_time><cd>0,0</cd><search_type>0</search_type>"
              "<add_buffs_on_cast>1:0,100;2:0,100;3:500,100;4:500,100;5:1000,100</add_buffs_on_cast>"
              "<del_buffs_on_break>9</del_buffs_on_break>");
  for (const Judge judge : {Client, Server}) {
    Set(judge);
    wolf->isClientControlServerEntity = true;
    for (int life = 0; life < 2; ++life) {  // the second time it comes from the pool
      Add(9);
      EXPECT_TRUE(Cast(wolf, 1));
      EXPECT_EQ(TakeSaid(), "2 1");
      EXPECT_EQ(Watch(5), "||4 3||9|");
    }
  }
}
}  // namespace
}  // namespace combat
