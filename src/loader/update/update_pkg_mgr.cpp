#include "loader/update/update_pkg_mgr.h"

#include "platform/core/not_built.h"

UpdatePkgMgr::UpdatePkgMgr(std::shared_ptr<VersionInfo> localVersion, loader::BeforeDownload checkNetwork)
    : localVersion(std::move(localVersion)), checkNetwork(std::move(checkNetwork)) {}

void UpdatePkgMgr::Update(platform::Action<bool>) { throw platform::NotBuilt("UpdatePkgMgr.Update"); }
