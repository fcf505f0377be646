#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "foundation/system/installed.h"
#include "loader/update/update_apk_mgr.h"
#include "loader/update/update_pkg_mgr.h"
#include "loader/update/update_progress_bar_bg_mgr.h"
#include "loader/version/version_info.h"
#include "platform/core/event.h"
#include "platform/core/routine_scheduler.h"

// Leads the version check and the updates that follow from it. Main thread only.
class VersionManager final : public foundation::Installed<VersionManager> {
 public:
  VersionManager();
  ~VersionManager() override;

  // The open check loads the record and holds it against the cfg's versions. The closed one only installs the
  // first package, in release mode. `callback` runs once the client may go on, which may be inside the call;
  // never after a program update, or after a failure, which is logged.
  void CheckVersion(platform::Action<> callback, bool isOpenCheck);
  // The check's last stage. The host's answer that there is no new program enters here.
  void CheckPkgVersion();
  // The updaters call it before each download. The player is not asked: `download` starts at once.
  void CheckNetWork(platform::Action<> download, int64_t fileSize);

  // The repair. It ends the check for good, deletes what was installed or downloaded, and shows a box that
  // quits.
  void ClearClientAllFile();
  // The repair raises this before it deletes anything. Whoever unpacks or records files ends that here.
  platform::Event<> clearing;
  bool IsCleared() const { return isCleared; }
  // Ends the check and the updates.
  void Release();

  void OpenUrl() { updateApkMgr.OpenUrl(); }
  const std::string& GetOutputRuntimeResourceFolder() {
    return updateApkMgr.GetOutputRuntimeResourceFolder();
  }
  std::string GetStreamingAssetsmkFilePath() const { return updateApkMgr.GetStreamingAssetsmkFilePath(); }
  // Begins the update of the loading pictures, if there are newer ones.
  void TestUpdateProgressBar();

  std::shared_ptr<VersionInfo> LocalVersion = std::make_shared<VersionInfo>();  // the updaters share it
  bool isUpdateLog = false;  // the operations log has heard that a patch update began

  // What was last handed to `CheckNetWork`.
  platform::Action<> checkNetWorkCallback;
  int64_t checkNetWorkFileSize = 0;

 private:
  platform::Routine<> Check(bool isOpenCheck);
  void CheckProgramVersion();
  void DeleteApkFile();
  void OnPatched(bool ok);
  void Finish();

  UpdateApkMgr updateApkMgr;
  UpdatePkgMgr updatePkgMgr;
  UpdateProgressBarBgMgr updateProgressBarBgMgr;
  platform::RoutineHandle check;
  platform::Action<> checkCallback;
  bool isCleared = false;
};
