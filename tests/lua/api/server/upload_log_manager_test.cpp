#include "lua/api/server/upload_log_manager.h"

#include "platform/core/not_built.h"
#include "support/world_test.h"

namespace {
using UploadLogManagerTest = test::WorldTest;

TEST_F(UploadLogManagerTest, RefusesWhatItCannotReport) {
  UploadLogManager::GetInstance().UploadLog({"event"});
  EXPECT_THAT(TakeLog(), test::Lines("data.Length % 2 != 0"));
  EXPECT_THROW(UploadLogManager::GetInstance().UploadInfo(), platform::NotBuilt);
}
}  // namespace
