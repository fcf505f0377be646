#pragma once

#include <memory>
#include <string>

#include "loader/update/before_download.h"

class VersionInfo;

// Replaces the installed program.
class UpdateApkMgr {
 public:
  UpdateApkMgr(std::shared_ptr<VersionInfo> localVersion, loader::BeforeDownload checkNetwork);

  // Both raise `NotBuilt`, so there is no download yet for `Release` to stop.
  void Update();
  void OpenUrl();
  void Release() {}

  // With its closing '/'. The first call fixes it.
  const std::string& GetOutputRuntimeResourceFolder();
  // Where downloaded programs lie.
  const std::string& LocalApkFolder() { return GetOutputRuntimeResourceFolder(); }
  // The URL of the list of the shipped resource files.
  std::string GetStreamingAssetsmkFilePath() const;

 private:
  const std::shared_ptr<VersionInfo> localVersion;
  const loader::BeforeDownload checkNetwork;
  std::string outputRuntimeResourceFolder;
  std::string outputResourceFolder;
};
