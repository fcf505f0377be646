#pragma once

#include <memory>

#include "loader/update/before_download.h"

class VersionInfo;

// Patches the package up to the cfg's resource version.
class UpdatePkgMgr {
 public:
  UpdatePkgMgr(std::shared_ptr<VersionInfo> localVersion, loader::BeforeDownload checkNetwork);

  // Raises `NotBuilt`.
  void Update(platform::Action<bool /*ok*/> callback);

 private:
  const std::shared_ptr<VersionInfo> localVersion;
  const loader::BeforeDownload checkNetwork;
};
