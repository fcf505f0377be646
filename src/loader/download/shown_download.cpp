#include "loader/download/shown_download.h"

#include <atomic>

#include "foundation/log/logger_helper.h"
#include "foundation/system/system_config.h"
#include "loader/download/break_point_download.h"
#include "loader/download/download_progress.h"
#include "loader/download/file_download_mgr.h"
#include "loader/download/text_download_mgr.h"
#include "platform/core/mailbox.h"
#include "platform/core/reply.h"
#include "platform/core/waits.h"

using namespace platform;

namespace loader {
namespace {
// Written by the thread of the transfer.
using Fraction = std::shared_ptr<std::atomic<float>>;

void ShowOnScreen(float fraction) {
  if (const Ref<DownloadProgress> display = DownloadProgress::instance()) display->UpdateProgress(fraction);
}

Routine<std::string> TellUntil(Reply<std::string> outcome, Fraction newest, Action<float> progress) {
  while (true) {
    progress(*newest);
    if (outcome.HasCome()) break;
    co_await NextFrame();
  }
  co_return co_await outcome;
}
}  // namespace

Routine<std::string> FetchFile(std::string url, std::string path) {
  const std::string failure = co_await FetchFile(url, path, Action<float>::Of<&ShowOnScreen>());
  if (!failure.empty()) LoggerHelper::Error("文件:{0}下载[Fail],reason:{1}", url, failure);
  co_return failure;
}

Routine<std::string> FetchFile(std::string url, std::string path, Action<float> progress) {
  const Reply<std::string> outcome;
  const auto newest = std::make_shared<std::atomic<float>>(0);
  // `DriverHost` would wait while the game's time stands still.
  const auto succeed = [outcome](std::string_view) { Post([outcome] { outcome(""); }); };
  const auto fail = [outcome](std::string_view, std::string_view error) {
    Post([outcome, reason = std::string(error)] { outcome(reason); });
  };
  const auto note = [newest](float fraction, int64_t, int64_t) { *newest = fraction; };
  FileDownloadMgr::Instance().AsyncDownloadFile(url, path, FileDownloadMgr::ProgressAction::Unowned(note),
                                                FileDownloadMgr::DoneAction::Unowned(succeed),
                                                FileDownloadMgr::ErrorAction::Unowned(fail));
  co_return co_await TellUntil(outcome, newest, progress);
}

Routine<std::string> ResumeFile(BreakPointDownload& download, std::string url, std::string path) {
  const Reply<std::string> outcome;
  const auto newest = std::make_shared<std::atomic<float>>(0);
  const auto succeed = [outcome](std::string_view) { outcome(""); };
  const auto fail = [outcome](std::string_view, std::string_view error) { outcome(std::string(error)); };
  const auto note = [newest](float fraction, int64_t, int64_t) { *newest = fraction; };
  download.Download(url, path, BreakPointDownload::ProgressAction::Unowned(note),
                    BreakPointDownload::DoneAction::Unowned(succeed),
                    BreakPointDownload::ErrorAction::Unowned(fail));
  co_return co_await TellUntil(outcome, newest, Action<float>::Of<&ShowOnScreen>());
}

std::string ToUpdateUrl(std::string url) {
  return SystemConfig::Instance().IsDownloadFromSource ? TextDownloadMgr::GetRandomParasUrl(url) : url;
}

void CloseProgress() {
  if (const Ref<DownloadProgress> display = DownloadProgress::instance()) display->Close();
}
}  // namespace loader
