#pragma once

#include <memory>
#include <string_view>

#include "platform/core/singleton.h"

class VersionInfo;

// Brings the pictures of the loading screen up to the cfg's version.
class UpdateProgressBarBgMgr {
 public:
  // While it is set, the loading screen keeps its picture.
  static bool& ProgressBarDownloading() { return platform::Singleton<Shared>().isDownloading; }

  explicit UpdateProgressBarBgMgr(std::shared_ptr<VersionInfo> localVersion);

  // For a newer version it logs that the download is not built.
  void Update(std::string_view runtimeResourceFolder);

 private:
  struct Shared {
    bool isDownloading = false;
  };

  const std::shared_ptr<VersionInfo> localVersion;
};
