/*
 * Checks that the shared battle result keeps its stars between calls of Instance() and is back at
 * 0 after Restart().
 */
#include "combat/data/client_battle_result_data.h"

#include "support/world_test.h"

namespace combat {
namespace {
using ClientBattleResult = test::WorldTest;

TEST_F(ClientBattleResult, StaysForTheRun) {
  ClientBattleResultData::Instance().star = 3;
  EXPECT_EQ(ClientBattleResultData::Instance().star, 3);
  Restart();
  EXPECT_EQ(ClientBattleResultData::Instance().star, 0);
}
}  // namespace
}  // namespace combat
