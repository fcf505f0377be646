#include "loader/update/update_pkg_mgr.h"

#include <algorithm>
#include <numeric>
#include <utility>

#include "foundation/log/logger_helper.h"
#include "foundation/system/driver_host.h"
#include "foundation/system/system_config.h"
#include "foundation/text/default_language.h"
#include "foundation/text/format.h"
#include "loader/download/download_progress.h"
#include "loader/download/file_download_mgr.h"
#include "loader/download/shown_download.h"
#include "loader/download/text_download_mgr.h"
#include "loader/files/file_access_manager.h"
#include "loader/package/pkg_file_utils.h"
#include "loader/package/vorn_file_system.h"
#include "loader/package/working_copy.h"
#include "loader/screens/confirm_box.h"
#include "loader/update/attempts.h"
#include "loader/update/digest_check.h"
#include "loader/version/deletion.h"
#include "loader/version/version_info.h"
#include "platform/core/clock.h"
#include "platform/files/files.h"

using namespace platform;
using namespace loader;

namespace {
// Gives the failure.
std::string TellOfMissing(std::string_view entry) {
  LoggerHelper::Error("no patch can come: the cfg has no \"{0}\"", entry);
  return "an entry of the cfg is missing";
}
}  // namespace

UpdatePkgMgr::UpdatePkgMgr(std::shared_ptr<VersionInfo> localVersion, BeforeDownload checkNetwork)
    : localVersion(std::move(localVersion)), checkNetwork(std::move(checkNetwork)) {}

void UpdatePkgMgr::Update(Action<bool> callback) {
  if (!update.IsDone()) return;
  if (!localVersion->CompareResourceVersion(VersionCodeInfo(SystemConfig::Instance().ResourceVersion))) {
    LoggerHelper::Info("[自更新] 本地版本:{0}>=服务器版本:{1}，没有可更新pkg",
                       localVersion->ResourceVersion.ToString(), SystemConfig::Instance().ResourceVersion);
    return callback(true);
  }
  update = foundation::DriverHost::Start(Run(std::move(callback)));
}

void UpdatePkgMgr::Stop() {
  if (update.IsDone()) return;
  update.Stop();
  FileDownloadMgr::Instance().CancelDownload();
  work.reset();
  VornFileSystem::Instance().SetFileFullName(localVersion->firstPkgOutputPath);
}

Routine<> UpdatePkgMgr::Run(Action<bool> callback) {
  co_await FetchList();
  if (!loadList.empty()) {
    const bool isInstalled = co_await Install();
    if (!isInstalled) co_return callback(false);
  }
  LoggerHelper::Info("[自更新] 全部加载完成pkg文件数:{0}", loadList.size());
  CloseProgress();
  callback(true);
}

Routine<bool> UpdatePkgMgr::Install() {
  size_t step = 0;
  try {
    const WorkingCopy copy(localVersion->firstPkgOutputPath);
    const auto make = [copy](const std::stop_token& stop) { copy.Make(stop); };
    co_await work.emplace(make);
    copy.Use();
    co_await MayStart(checkNetwork, CountBytes());
    for (; step < loadList.size(); ++step) {
      co_await Fetch(step);
      co_await Unpack(step);
    }
    const std::string& version = loadList.back().strHightVersion;
    LoggerHelper::Info("[自更新] 正在切换到新pkg文件,hasUpdateVer:{0}", version);
    copy.SwitchIn();
    Record(version);
    co_return true;
  } catch (const std::exception& error) {
    GiveUp(loadList[std::min(step, loadList.size() - 1)], error);
    co_return false;
  }
}

Routine<> UpdatePkgMgr::FetchList() {
  for (Attempts attempts;;) {
    const std::string failure = co_await TryToFetchList();
    if (failure.empty()) co_return;
    LoggerHelper::Info("[自更新] 加载文件:{0}[Fail],开始重试", SystemConfig::Instance().PackageMd5Url);
    co_await attempts.WaitAfter(failure);
  }
}

Routine<std::string> UpdatePkgMgr::TryToFetchList() {
  const std::string& url = SystemConfig::Instance().PackageMd5Url;
  if (url.empty()) co_return TellOfMissing("PackageMd5List");
  const auto watch = Stopwatch::StartNew();
  const PoolJob download(
      [url = TextDownloadMgr::GetRandomParasUrl(url)] { return TextDownloadMgr::Download(url); });
  const TextDownloadMgr::Answer list = co_await download;
  if (!list.error.empty()) co_return list.error;
  LoggerHelper::Info("[自更新] 加载：{0}[OK],cost:{1}ms", url, watch.ElapsedMs());

  const VersionCodeInfo& installed = localVersion->ResourceVersion;
  LoggerHelper::Info("[自更新] 开始查找:{0}-{1}范围的版本", installed.ToString(),
                     SystemConfig::Instance().ResourceVersion);
  try {
    loadList =
        ChoosePatches(list.bytes, installed, VersionCodeInfo(SystemConfig::Instance().ResourceVersion));
  } catch (const Error& error) {
    LoggerHelper::Error("the patch list {0} is damaged: {1}", url, error.what());
    co_return error.what();
  }
  LoggerHelper::Info("[自更新] 需下载pkg文件数：{0}", loadList.size());
  if (!loadList.empty() && SystemConfig::Instance().PackageUrl.empty()) co_return TellOfMissing("PackageUrl");
  co_return "";
}

Routine<> UpdatePkgMgr::Fetch(size_t step) {
  const PkgInfo& patch = loadList[step];
  const std::string path = patch.localSavePath();
  for (Attempts attempts;;) {
    const std::string url = ToUpdateUrl(patch.httpUrl());
    LoggerHelper::Info("[自更新] 开始加载第{0}/{1}个文件:{2} [Start]", step + 1, loadList.size(), url);
    const auto watch = Stopwatch::StartNew();
    if (const Ref<DownloadProgress> progress = DownloadProgress::instance())
      progress->ShowDownload(patch.fileName, 0, step + 1, loadList.size(), patch.fileSize, CountBytes());
    const std::string failure = co_await FetchFile(url, path);
    if (!failure.empty()) {
      CloseProgress();
      co_await AskToTryAgain(failure);
      continue;
    }
    LoggerHelper::Info("[自更新] 文件:{0}加载[OK],cost:{1}ms", url, watch.ElapsedMs());
    if (co_await HasDigest(path, patch.md5, "文件:{0}  srcMd5:{1},curMd5:{2}验证失败", url)) co_return;
    LoggerHelper::Info("[自更新] 文件:{0}md5校验[Fail]", path);
    co_await attempts.WaitAfter("the digest of " + patch.fileName + " is wrong");
  }
}

Routine<> UpdatePkgMgr::Unpack(size_t step) {
  const PkgInfo& patch = loadList[step];
  const std::string path = patch.localSavePath();
  if (const Ref<DownloadProgress> progress = DownloadProgress::instance())
    progress->ShowDecompress(patch.fileName, 100, step + 1, loadList.size());
  const auto unpack = [path](const std::stop_token& stop) {
    FileAccessManager::DecompressFile(path, PkgFileUtils::EndIfStopped(stop));
  };
  co_await work.emplace(unpack);
  Files::Delete(path);
  LoggerHelper::Info("[自更新] 文件:{0}加载并解压[OK]", path);
}

void UpdatePkgMgr::Record(const std::string& version) {
  if (version.empty()) return;
  localVersion->ResourceVersion = VersionCodeInfo(version);
  localVersion->Save();
  LoggerHelper::Info("[自更新] pkg补丁全部更新成功,更新后版本:{0}", version);
}

void UpdatePkgMgr::GiveUp(const PkgInfo& patch, const std::exception& error) {
  LoggerHelper::Error("文件:{0},本地路径:{1}解压[Fail],reason:{2}", patch.httpUrl(), patch.localSavePath(),
                      foundation::Describe(error));
  VornFileSystem::Instance().SetFileFullName(localVersion->firstPkgOutputPath);
  DeleteLeftovers(localVersion->firstPkgOutputPath);
  ConfirmBox::Instance()->ShowAndQuit(
      foundation::Format(DefaultLanguage::GetString("error_unzip_file"), patch.strHightVersion));
}

int64_t UpdatePkgMgr::CountBytes() const {
  return std::accumulate(loadList.begin(), loadList.end(), int64_t{0},
                         [](int64_t sum, const PkgInfo& patch) { return sum + patch.fileSize; });
}
