#include "loader/download/shown_download.h"

#include <atomic>

#include "foundation/files/file_utils.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/system_config.h"
#include "loader/download/break_point_download.h"
#include "loader/download/download_progress.h"
#include "loader/download/text_download_mgr.h"
#include "platform/core/reply.h"
#include "platform/core/waits.h"
#include "platform/files/file_error.h"
#include "platform/net/web_request.h"

using namespace platform;

namespace loader {
namespace {
void ShowFraction(float fraction) {
  if (const Ref<DownloadProgress> display = DownloadProgress::instance()) display->UpdateProgress(fraction);
}
}  // namespace

// The request is the routine's own, so that it ends with it: nobody wants the file of a stopped update.
Routine<std::string> FetchFile(std::string url, std::string path) {
  const std::shared_ptr<WebRequest> request = WebRequest::Get(url);
  while (!request->IsDone()) {
    ShowFraction(request->GetProgress());
    co_await NextFrame();
  }
  try {
    if (!request->GetError().empty()) throw Error(request->GetError());
    ShowFraction(1);
    FileUtils::SaveBytes(path, request->GetBytes());
  } catch (const std::exception& error) {
    LoggerHelper::Error("文件:{0}下载[Fail],reason:{1}", url, error.what());
    co_return ReasonOf(error);
  }
  co_return "";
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
  while (true) {
    ShowFraction(*newest);
    if (outcome.HasCome()) break;
    co_await NextFrame();
  }
  co_return co_await outcome;
}

std::string ToUpdateUrl(std::string url) {
  return SystemConfig::Instance().IsDownloadFromSource ? TextDownloadMgr::GetRandomParasUrl(url) : url;
}

void CloseProgress() {
  if (const Ref<DownloadProgress> display = DownloadProgress::instance()) display->Close();
}
}  // namespace loader
