#include "lua/api/server/upload_log_manager.h"

#include "engine/core/world/vorn_world.h"
#include "foundation/text/json_text.h"
#include "foundation/upload/upload_log_mgr.h"
#include "platform/types/conversion.h"

void UploadLogManager::UploadInfo() const {
  const platform::Value head = platform::ToValue(UploadLogMgr::GetInstance().logHead());
  VornWorld::RpcCall(upload_client_info, {foundation::JsonText(head)});
}

void UploadLogManager::UploadLog(const std::vector<std::string>& data) const {
  UploadLogMgr::GetInstance().UploadLog(data);
}
