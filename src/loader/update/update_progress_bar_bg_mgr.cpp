#include "loader/update/update_progress_bar_bg_mgr.h"

#include <span>
#include <utility>

#include "foundation/crypto/md5_utils.h"
#include "foundation/http/http_wrappr.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/driver_host.h"
#include "foundation/system/system_config.h"
#include "foundation/text/a10001.h"
#include "loader/download/shown_download.h"
#include "loader/package/pkg_file_utils.h"
#include "loader/screens/progress_bar.h"
#include "loader/version/version_info.h"
#include "platform/core/pool_job.h"
#include "platform/core/reply.h"
#include "platform/core/waits.h"

using namespace platform;
using loader::Backgrounds;

namespace {
constexpr int32_t MaxRetries = 5;
constexpr double WrongDigestPause = 1, ShowPause = 0.5;  // seconds

struct Names : foundation::Names<Names> {
  const std::string ProgressBarBgUrl = Text(254);
  const std::string Suffix = Text(110030);
};

struct Answer {
  std::shared_ptr<const std::string> zip;  // null after a failure
  std::string error;
};

std::string BaseUrl() { return SystemConfig::GetValueInCfg(Names::Instance().ProgressBarBgUrl); }

std::string UrlOf(std::string_view version) {
  return loader::ToUpdateUrl(fmt::format("{}{}{}", BaseUrl(), version, Names::Instance().Suffix));
}

Routine<Answer> Fetch(std::string url) {
  const Reply<Answer> reply;
  const auto succeed = [reply](auto, std::string_view zip, auto) {
    reply({std::make_shared<const std::string>(zip), {}});
  };
  const auto fail = [reply](auto, std::string_view error) { reply({nullptr, std::string(error)}); };
  HttpWrappr::Instance()->LoadWwwData(url, false, HttpWrappr::DataAction::Unowned(succeed),
                                      HttpWrappr::ErrorAction::Unowned(fail), true);
  co_return co_await reply;
}

Routine<bool> HasWantedDigest(std::shared_ptr<const std::string> zip, std::string url) {
  const std::string wanted = SystemConfig::GetValueInCfg("ProgressBarBgMd5");
  const PoolJob digest([zip] { return MD5Utils::CreateMD5(*zip); });
  const std::string found = co_await digest;
  if (found == wanted) co_return true;
  LoggerHelper::Error("DownloadPackage Error: md5 not match {0} targetMd5: {1} curMd5: {2}", url, wanted,
                      found);
  co_return false;
}
}  // namespace

UpdateProgressBarBgMgr::UpdateProgressBarBgMgr(std::shared_ptr<VersionInfo> localVersion)
    : localVersion(std::move(localVersion)) {}

void UpdateProgressBarBgMgr::Update(std::string_view runtimeResourceFolder) {
  const VersionCodeInfo offered(SystemConfig::Instance().ProgressBarBgVersion);
  if (!update.IsDone() || !localVersion->CompareProgressBarBgVersion(offered) || BaseUrl().empty()) return;
  update = foundation::DriverHost::Start(Replace(fmt::format("{}ProgressBar/", runtimeResourceFolder)));
}

void UpdateProgressBarBgMgr::Stop() {
  update.Stop();
  unpacking.reset();
}

Routine<> UpdateProgressBarBgMgr::Replace(std::string folder) try {
  Backgrounds::ProgressBarDownloading() = true;
  const std::string version = SystemConfig::Instance().ProgressBarBgVersion;
  const Zip zip = co_await Download(version);
  if (!zip) co_return;

  const auto unpack = [=](const std::stop_token& stop) {
    PkgFileUtils::DecompressToDirectory(std::as_bytes(std::span(*zip)), folder,
                                        PkgFileUtils::EndIfStopped(stop), true);
  };
  co_await unpacking.emplace(unpack);
  Record(version);
  Backgrounds::ProgressBarDownloading() = false;
  co_await RealSeconds(ShowPause);
  ProgressBar::Instance()->LoadDefaultImage();
} catch (const std::exception& error) {
  LoggerHelper::Except(error);
}

Routine<UpdateProgressBarBgMgr::Zip> UpdateProgressBarBgMgr::Download(std::string version) {
  while (true) {
    const std::string url = UrlOf(version);
    const Answer answer = co_await Fetch(url);
    if (answer.zip) {
      if (co_await HasWantedDigest(answer.zip, url)) co_return answer.zip;
      co_await RealSeconds(WrongDigestPause);
    } else {
      if (++downloadFailCounter > MaxRetries) co_return nullptr;
      LoggerHelper::Info("DownloadPackageError: {0} error: {1} retry: {2}", url, answer.error,
                         downloadFailCounter);
    }
  }
}

void UpdateProgressBarBgMgr::Record(std::string_view version) const {
  localVersion->ProgressBarBgVersion = VersionCodeInfo(version);
  localVersion->Save();
  LoggerHelper::Info("ProgressBarBg VersionInfo Has Write: {0}", version);
}
