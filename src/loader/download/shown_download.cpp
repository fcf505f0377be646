#include "loader/download/shown_download.h"

#include <atomic>

#include "foundation/http/http_wrappr.h"
#include "loader/download/break_point_download.h"
#include "loader/download/download_progress.h"
#include "platform/core/reply.h"
#include "platform/core/waits.h"

using namespace platform;

namespace loader {
namespace {
void ShowFraction(float fraction) {
  if (const Ref<DownloadProgress> display = DownloadProgress::instance()) display->UpdateProgress(fraction);
}
}  // namespace

Routine<std::string> FetchFile(std::string url, std::string path) {
  const Reply<std::string> outcome;
  const auto succeed = [outcome](std::string_view) { outcome(""); };
  const auto fail = [outcome](std::string_view, std::string_view error) { outcome(std::string(error)); };
  const auto show = [](float fraction, int64_t, int64_t) { ShowFraction(fraction); };
  HttpWrappr::Instance()->LoadWwwFile(url, path, false, HttpWrappr::ProgressAction::Unowned(show),
                                      Action<std::string_view>::Unowned(succeed),
                                      HttpWrappr::ErrorAction::Unowned(fail));
  co_return co_await outcome;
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
}  // namespace loader
