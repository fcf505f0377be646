#include "loader/update/version_manager.h"

#include <utility>

#include "foundation/log/logger_helper.h"
#include "foundation/system/driver_host.h"
#include "foundation/system/system_config.h"
#include "foundation/text/const_string.h"
#include "foundation/text/default_language.h"
#include "loader/hooks.h"
#include "loader/screens/confirm_box.h"
#include "loader/version/deletion.h"
#include "loader/version/repair.h"
#include "loader/version/select_version_controller.h"
#include "platform/files/files.h"
#include "platform/files/folders.h"

using namespace platform;
using namespace loader;

VersionManager::VersionManager()
    : updateApkMgr(LocalVersion, BeforeDownload::Of<&VersionManager::CheckNetWork>(this)),
      updatePkgMgr(LocalVersion, BeforeDownload::Of<&VersionManager::CheckNetWork>(this)),
      updateProgressBarBgMgr(LocalVersion) {}

VersionManager::~VersionManager() { check.Stop(); }

void VersionManager::CheckVersion(Action<> callback, bool isOpenCheck) {
  if (isCleared) return;
  Release();
  checkCallback = std::move(callback);
  check = foundation::DriverHost::Start(Check(isOpenCheck));
}

void VersionManager::Release() {
  check.Stop();
  updateApkMgr.Release();
  updatePkgMgr.Stop();
  updateProgressBarBgMgr.Stop();
}

Routine<> VersionManager::Check(bool isOpenCheck) {
  const std::shared_ptr<VersionInfo> record = LocalVersion;  // which may be replaced meanwhile
  try {
    if (isOpenCheck) {
      co_await record->LoadLocalFile();
      LoggerHelper::Info("本地文件加载[OK]");
      SelectVersionController::Instance().LocalVersion = LocalVersion;
      CheckProgramVersion();
    } else {
      if (SystemConfig::Instance().ReleaseMode) co_await record->CopyFirstPkg();
      Finish();
    }
  } catch (const std::exception& error) {
    LoggerHelper::Error("CheckVersion [Fail] message:{0}", error.what());
    LoggerHelper::Error("CheckVersion [Fail] reason:{0}", foundation::Describe(error));
  }
}

void VersionManager::CheckProgramVersion() {
  const SystemConfig& config = SystemConfig::Instance();
  LoggerHelper::Info("检查Apk版本[Start] localVersion:{0}, ProgramVersion:{1}",
                     LocalVersion->ProgramVersion.ToString(), config.ProgramVersion);
  const bool isNewer = LocalVersion->CompareProgramVersion(VersionCodeInfo(config.ProgramVersion));
  TestUpdateProgressBar();
  if (!isNewer && !config.IsOnlyUsePlatformCtrUpdate) return CheckPkgVersion();

  LoggerHelper::Info("apk有更新[Start]");
  updateApkMgr.Update();
}

void VersionManager::CheckPkgVersion() {
  if (isCleared) return;
  DeleteApkFile();
  if (!LocalVersion->CompareResourceVersion(VersionCodeInfo(SystemConfig::Instance().ResourceVersion))) {
    LoggerHelper::Info("apk和pkg都没有可更新！");
    return Finish();
  }
  LoggerHelper::Info("pkg有更新[Start]");
  updatePkgMgr.Update(Action<bool>::Of<&VersionManager::OnPatched>(this));
  if (!std::exchange(isUpdateLog, true)) LogUpdate(UpdateStatus::Begun);
}

// The loading screen looks for them there, also on the Windows player, whose runtime folder is another.
void VersionManager::TestUpdateProgressBar() {
  updateProgressBarBgMgr.Update(Folders::Instance().data + ConstString::Instance().RutimeResource + '/');
}

// Deletes also what a stop has left of a download, such as "game.apk.1.draft".
void VersionManager::DeleteApkFile() {
  const std::string& folder = updateApkMgr.LocalApkFolder();
  try {
    for (const std::string& name : Files::List(folder)) {
      if (name.find(".apk") == name.npos || Files::IsFolder(folder + name)) continue;
      if (const auto path = DeletablePath(folder, name)) Files::Delete(*path);
    }
  } catch (const Error& error) {
    LoggerHelper::Error("删除目录下:{0} apk文件 [Fail],reason:{1}", folder, foundation::Describe(error));
  }
}

void VersionManager::OnPatched(bool ok) {
  if (ok) {
    LoggerHelper::Info("资源更新成功！");
    return Finish();
  }
  LoggerHelper::Error("资源更新失败！");
  if (isUpdateLog) LogUpdate(UpdateStatus::Failed);
}

void VersionManager::Finish() { std::exchange(checkCallback, nullptr)(); }

void VersionManager::CheckNetWork(Action<> download, int64_t fileSize) {
  checkNetWorkCallback = download;
  checkNetWorkFileSize = fileSize;
  download();
}

void VersionManager::ClearClientAllFile() {
  isCleared = true;
  Release();  // or it would record, and then open, a package that is gone
  clearing.Raise();
  checkCallback = nullptr;
  DeleteClientFiles(LocalVersion->firstPkgOutputPath);
  ConfirmBox::Instance()->ShowAndQuit(DefaultLanguage::GetString("reboot_game_end"));
}
