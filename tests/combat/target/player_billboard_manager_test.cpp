#include "combat/target/player_billboard_manager.h"

#include "combat/target/targets_test.h"
#include "foundation/system/engine_prop_utils.h"
#include "support/tables.h"

namespace combat {
namespace {
using namespace platform;
using testing::ElementsAre, testing::IsEmpty;

class BossBoards : public TargetsTest {
 protected:
  BossBoards() { Run("function news.CONTROL_BOSSSTATE(...) Record('board', ...) end"); }

  Ref<EntityCreature> MeetBoss(float distance) {
    const Ref<EntityCreature> boss = Meet("Monster", distance);
    boss->monsterType = 3;
    return boss;
  }
  // What the scripts hear of the boss until the next look.
  static std::vector<std::string> Hear() {
    Step(0, 10);
    std::vector<std::string> calls = TakeCalls();
    std::erase_if(calls, [](const std::string& call) { return !call.starts_with("board"); });
    return calls;
  }
};

TEST_F(BossBoards, ShowTheBossWhomThePlayerFights) {
  const Ref<EntityCreature> boss = MeetBoss(17), other = MeetBoss(3), wolf = Meet("Monster", 3);
  const std::string shown = fmt::format("board(true, {})", boss->id);
  EXPECT_THAT(Hear(), IsEmpty());
  player->SetTargetId(boss->id);
  EXPECT_THAT(Hear(), ElementsAre(shown));
  EXPECT_THAT(Hear(), IsEmpty());
  player->SetTargetId(other->id);
  EXPECT_THAT(Hear(), ElementsAre(fmt::format("board(true, {})", other->id)));
  player->SetTargetId(wolf->id);
  EXPECT_THAT(Hear(), ElementsAre("board(false)"));
  player->SetTargetId(boss->id);
  EXPECT_THAT(Hear(), ElementsAre(shown));
  Leave(boss);
  EXPECT_THAT(Hear(), ElementsAre("board(false)"));
}

TEST_F(BossBoards, AreForThoseWhoAreNear) {
  test::AddRows("global_params", {"<id>50</id><value>9</value>"});
  Leave(player);
  Come();
  const Ref<EntityCreature> boss = MeetBoss(8.9f);
  player->SetTargetId(boss->id);
  EXPECT_THAT(Hear(), ElementsAre(fmt::format("board(true, {})", boss->id)));
  boss->position.x = 9;
  EXPECT_THAT(Hear(), ElementsAre("board(false)"));
}

TEST_F(BossBoards, GoWithTheirTime) {
  const Ref<EntityCreature> wolf = Meet("Monster", 3);
  player->SetTargetId(wolf->id);
  const double now = EnginePropUtils::Now();
  for (const auto& [id, seconds] : {std::pair(71u, 1.0f), {72u, 1.0f}, {73u, 5.0f}}) {
    player->showEntityDict[id] = now + seconds;
    player->showEntityList.items.push_back(id);
  }
  Step(0.2, 10);
  EXPECT_THAT(player->showEntityList.items, ElementsAre(wolf->id, 73));
  EXPECT_EQ(player->showEntityDict.size(), 2u);
}
}  // namespace
}  // namespace combat
