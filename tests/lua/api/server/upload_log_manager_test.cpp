#include "lua/api/server/upload_log_manager.h"

#include "support/game_test.h"

namespace {
using UploadLogManagerTest = test::GameTest;

TEST_F(UploadLogManagerTest, RefusesWhatItCannotReport) {
  UploadLogManager::GetInstance().UploadLog({"event"});
  EXPECT_THAT(TakeLog(), test::Lines("data.Length % 2 != 0"));
  UploadLogManager::GetInstance().UploadInfo();
  EXPECT_THAT(TakeLog(), test::Lines("without a player: upload_client_info"));
}
}  // namespace
