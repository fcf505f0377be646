#include "loader/update/update_apk_mgr.h"

#include <utility>

#include "foundation/files/io_utils.h"
#include "foundation/files/safe_path.h"
#include "foundation/files/string_externsions.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/driver_host.h"
#include "foundation/system/engine_prop_utils.h"
#include "foundation/system/running_platform.h"
#include "foundation/system/system_config.h"
#include "foundation/text/const_string.h"
#include "foundation/text/default_language.h"
#include "loader/download/download_progress.h"
#include "loader/download/file_download_mgr.h"
#include "loader/download/shown_download.h"
#include "loader/screens/confirm_box.h"
#include "loader/update/attempts.h"
#include "loader/update/digest_check.h"
#include "loader/update/export.h"
#include "loader/update/platform_update_callback.h"
#include "loader/version/version_info.h"
#include "platform/core/application.h"
#include "platform/core/reply.h"
#include "platform/files/file_error.h"
#include "platform/files/folders.h"
#include "platform/host/host.h"
#include "sdk/platform_sdk_mgr.h"

using namespace platform;
using namespace loader;
using foundation::IsOn;

namespace {
struct PageNames : foundation::Names<PageNames> {
  const std::string update_open_url = Text(252);  // a key of the UI language table
};

const SystemConfig& Config() { return SystemConfig::Instance(); }

void ListenToHost() {
  LoggerHelper::Info("[Android] Init PlatformUpateCallback");
  SceneObject& driver = foundation::DriverHost::GetObject();
  if (!driver.Get<PlatformUpdateCallback>()) driver.Add<PlatformUpdateCallback>();
  HostObject::Activity().Call("setUpdateCallBack", driver.GetName());
}
}  // namespace

UpdateApkMgr::UpdateApkMgr(std::shared_ptr<VersionInfo> localVersion, BeforeDownload checkNetwork)
    : localVersion(std::move(localVersion)), checkNetwork(std::move(checkNetwork)) {}

void UpdateApkMgr::Update() {
  Release();
  GetOutputRuntimeResourceFolder();
  update = foundation::DriverHost::Start(Run());
}

void UpdateApkMgr::Release() {
  update.Stop();
  breakPointDownload.Dispose();
  FileDownloadMgr::Instance().CancelDownload();
}

// Start-up waits for it, so any failure ends in the dialog. "try" goes on with what is missing.
Routine<> UpdateApkMgr::Run() {
  while (true) {
    std::string failure;
    try {
      co_await ChooseRoad();
      co_return;
    } catch (const std::exception& error) {
      LoggerHelper::Error("the program update from {0} failed: {1}", Config().ApkUrl, error.what());
      failure = ReasonOf(error);
    }
    co_await AskToTryAgain(failure);
  }
}

Routine<> UpdateApkMgr::ChooseRoad() {
  if (Config().IsOpenUrl) return SendToPage();
  if (Config().IsUsePlatformUpdate) return LetPlatformUpdate();
  return ReplaceProgram();
}

Routine<> UpdateApkMgr::SendToPage() {
  const Ref<PlatformSdkMgr> sdk = PlatformSdkMgr::Instance();
  if (sdk && sdk->IsUsLeBian()) sdk->QueryUpdate("");
  const Reply<bool> isConfirmed;
  ConfirmBox::Instance()->Show(DefaultLanguage::GetString(PageNames::Instance().update_open_url),
                               Action<bool>::Unowned(isConfirmed), DefaultLanguage::GetString("update_now"),
                               DefaultLanguage::GetString("exit"), true);
  if (co_await isConfirmed) {
    LoggerHelper::Info("跳转更新: apkUrl:{0}", Config().ApkUrl);
    Application::OpenUrl(Config().ApkUrl);
  }
  Application::Quit();
}

// The host's answers come to `PlatformUpdateCallback`. Without a host, start-up stands.
Routine<> UpdateApkMgr::LetPlatformUpdate() {
  const bool hasHost = IsOn(RuntimePlatform::Android);
  if (hasHost) ListenToHost();
  if (!Config().IsUpdateBigApk) co_await Export();
  if (!hasHost) co_return;
  LoggerHelper::Info("[Android] update apk");
  HostObject::Activity().Call("updateVersion");
}

Routine<> UpdateApkMgr::ReplaceProgram() {
  ChooseApkPath();
  const bool isBig = Config().IsUpdateBigApk;
  if (!isBig) co_await Export();
  if (IsOn(RuntimePlatform::IPhone))
    co_return LoggerHelper::Info(isBig ? "[自更新] IOS大包更新！"
                                       : "[自更新] IOS小包更新 StreamingAssets资源导出[Finish]！");
  if (!isBig) LoggerHelper::Info("[自更新] StreamingAssets资源导出[Finish]！");

  co_await MayStart(checkNetwork, Config().ApkSize);
  co_await DownloadApk(isBig);
}

Routine<> UpdateApkMgr::Export() {
  LoggerHelper::Info("更新apk包ProgramVersion:{0} 将导出sd卡资源", localVersion->ProgramVersion.ToString());
  return ExportFromStreamingAssets(GetStreamingAssetsmkFilePath(), outputResourceFolder);
}

void UpdateApkMgr::ChooseApkPath() {
  if (Config().ApkUrl.empty()) throw Error("the cfg has no \"ApkUrl\"");
  const std::string_view address = foundation::Split(Config().ApkUrl, '?').front();
  localApkPath = foundation::SafePath::JoinName(LocalApkFolder(), IOUtils::GetFileName(address, '/'));
  LoggerHelper::Info("localApkFolder:{0},localApkPath:{1}", LocalApkFolder(), localApkPath);
}

Routine<> UpdateApkMgr::DownloadApk(bool isResumable) {
  for (Attempts attempts;; isResumable = true) {
    const std::string url = ToUpdateUrl(Config().ApkUrl);
    const std::string failure = co_await FetchApk(url, isResumable);
    if (!failure.empty()) {
      co_await AskToTryAgain(failure);
      LoggerHelper::Info("[自更新apk] Apk:{0}载失败！", url);
      CloseProgress();
      continue;
    }
    LoggerHelper::Info("[自更新apk] apk:{0}下载完成！", url);
    CloseProgress();
    if (co_await HasDigest(localApkPath, Config().ApkMd5, "apk文件:{0} 验证失败 srcMd5:{1},curMd5:{2}",
                           localApkPath))
      co_return Install();
    co_await attempts.WaitAfter("the program's digest is wrong");
  }
}

Routine<std::string> UpdateApkMgr::FetchApk(std::string url, bool isResumable) {
  const int64_t size = Config().ApkSize;
  if (const Ref<DownloadProgress> display = DownloadProgress::instance())
    display->ShowDownload(StringExternsions::FileName(localApkPath), 0, 1, 1, size, size);
  if (isResumable) return ResumeFile(breakPointDownload, std::move(url), localApkPath);
  return FetchFile(std::move(url), localApkPath);
}

void UpdateApkMgr::Install() const {
  LoggerHelper::Info("[自更新apk] 开始安装apk: {0}", localApkPath);
  Application::OpenUrl(localApkPath);  // Android offers to install it
  Application::Quit();
}

void UpdateApkMgr::OpenUrl() const {
  if (!IsOn(RuntimePlatform::Android)) return;
  LoggerHelper::Info("[Android] 打开一个url");
  HostObject::Activity().Call("OpenUrl");
}

const std::string& UpdateApkMgr::GetOutputRuntimeResourceFolder() {
  if (outputRuntimeResourceFolder.empty()) {
    const ConstString& names = ConstString::Instance();
    outputRuntimeResourceFolder = EnginePropUtils::Instance().IsEditor
                                      ? Folders::Instance().data + names.RutimeResource + '/'
                                      : SystemConfig::Instance().RuntimeResourcePath;
    outputResourceFolder = outputRuntimeResourceFolder + names.ResourcesPath + '/';
    LoggerHelper::Info("[UpdateApkMgr] outputResourceFolder:{0}", outputResourceFolder);
  }
  return outputRuntimeResourceFolder;
}

std::string UpdateApkMgr::GetStreamingAssetsmkFilePath() const {
  return IOUtils::GetStreamPath(ConstString::Instance().ResourcesPath + "/_resources.mk");
}
