#pragma once

#include <memory>
#include <string>

#include "loader/download/break_point_download.h"
#include "loader/update/before_download.h"
#include "platform/core/routine_scheduler.h"

class VersionInfo;

// Replaces the installed program, on the road that the cfg names. Main thread only.
class UpdateApkMgr {
 public:
  UpdateApkMgr(std::shared_ptr<VersionInfo> localVersion, loader::BeforeDownload checkNetwork);
  ~UpdateApkMgr() { update.Stop(); }
  UpdateApkMgr(const UpdateApkMgr&) = delete;
  UpdateApkMgr& operator=(const UpdateApkMgr&) = delete;

  // Start-up does not go on by itself: the client quits, or stands until the host answers.
  void Update();
  // Ends the update. Nothing more is downloaded or installed.
  void Release();
  // Has the host open its page. Only Android has one.
  void OpenUrl() const;

  // The folder with its closing '/'. The first call fixes it.
  const std::string& GetOutputRuntimeResourceFolder();
  // Where downloaded programs lie.
  const std::string& LocalApkFolder() { return GetOutputRuntimeResourceFolder(); }
  // The URL of the list of the shipped resource files.
  std::string GetStreamingAssetsmkFilePath() const;

 private:
  platform::Routine<> Run();
  platform::Routine<> ChooseRoad();
  platform::Routine<> SendToPage();
  platform::Routine<> LetPlatformUpdate();
  platform::Routine<> ReplaceProgram();

  platform::Routine<> Export();
  void ChooseApkPath();
  platform::Routine<> DownloadApk(bool isResumable);
  platform::Routine<std::string> FetchApk(std::string url, bool isResumable);
  void Install() const;

  const std::shared_ptr<VersionInfo> localVersion;
  const loader::BeforeDownload checkNetwork;
  BreakPointDownload breakPointDownload;
  platform::RoutineHandle update;
  std::string outputRuntimeResourceFolder;
  std::string outputResourceFolder;
  std::string localApkPath;
};
