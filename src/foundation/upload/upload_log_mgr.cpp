#include "foundation/upload/upload_log_mgr.h"

#include "foundation/log/logger_helper.h"
#include "foundation/system/system_config.h"
#include "platform/core/not_built.h"
#include "platform/core/singleton.h"

UploadLogMgr& UploadLogMgr::GetInstance() { return platform::Singleton<UploadLogMgr>(); }

void UploadLogMgr::UploadLog(const std::vector<std::string>& data) const {
  if (data.size() % 2 != 0) return LoggerHelper::Error("UploadLogMgr UploadLog:data.Length % 2 != 0");
  if (!SystemConfig::Instance().UploadYunYingLogUrl.empty())
    platform::NotBuilt::Log("UploadLogMgr.UploadLog");
}

platform::OrderedMap<std::string, std::string> UploadLogMgr::logHead() const {
  throw platform::NotBuilt("UploadLogMgr.logHead");
}
