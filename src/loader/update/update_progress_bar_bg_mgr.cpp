#include "loader/update/update_progress_bar_bg_mgr.h"

#include "foundation/system/system_config.h"
#include "loader/version/version_info.h"
#include "platform/core/not_built.h"

UpdateProgressBarBgMgr::UpdateProgressBarBgMgr(std::shared_ptr<VersionInfo> localVersion)
    : localVersion(std::move(localVersion)) {}

void UpdateProgressBarBgMgr::Update(std::string_view) {
  const VersionCodeInfo offered(SystemConfig::Instance().ProgressBarBgVersion);
  if (localVersion->CompareProgressBarBgVersion(offered))
    platform::NotBuilt::Log("UpdateProgressBarBgMgr.Update");
}
