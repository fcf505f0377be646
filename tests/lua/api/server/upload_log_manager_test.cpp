#include "lua/api/server/upload_log_manager.h"

#include "engine/core/entity/entity_mgr.h"
#include "net/proxy/connection_test.h"
#include "platform/types/type_registry.h"

namespace {
using UploadLogManagerTest = test::ConnectionTest;

TEST_F(UploadLogManagerTest, RefusesWhatItCannotReport) {
  UploadLogManager::GetInstance().UploadLog({"event"});
  EXPECT_THAT(TakeLog(), test::Lines("data.Length % 2 != 0"));
  UploadLogManager::GetInstance().UploadInfo();
  EXPECT_THAT(TakeLog(), test::Lines("without a player: upload_client_info"));
}

TEST_F(UploadLogManagerTest, TellsTheGameServerOfTheDevice) {
  EntityMgr::Instance().RegisterEntityType("PlayerAvatar",
                                           platform::TypeRegistry::Instance().Get(typeid(Entity)));
  servers.Run("wait_for('entry') attach('Avatar')");
  Enter();
  servers.TakeReceived();
  UploadLogManager::GetInstance().UploadInfo();
  Play();
  EXPECT_THAT(Received(), testing::ElementsAre(testing::StartsWith(R"(upload_client_info("{"ip":")")));
}
}  // namespace
