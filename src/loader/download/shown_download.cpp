#include "loader/download/shown_download.h"

#include "foundation/http/http_wrappr.h"
#include "loader/download/download_progress.h"
#include "platform/core/not_built.h"
#include "platform/core/reply.h"

using namespace platform;

namespace loader {
namespace {
void ShowFraction(float fraction, int64_t, int64_t) {
  if (const Ref<DownloadProgress> display = DownloadProgress::instance()) display->UpdateProgress(fraction);
}
}  // namespace

Routine<std::string> FetchFile(std::string url, std::string path) {
  const Reply<std::string> outcome;
  const auto succeed = [outcome](std::string_view) { outcome(""); };
  const auto fail = [outcome](std::string_view, std::string_view error) { outcome(std::string(error)); };
  HttpWrappr::Instance()->LoadWwwFile(url, path, false, HttpWrappr::ProgressAction::Of<&ShowFraction>(),
                                      Action<std::string_view>::Unowned(succeed),
                                      HttpWrappr::ErrorAction::Unowned(fail));
  co_return co_await outcome;
}

Routine<std::string> ResumeFile(BreakPointDownload&, std::string, std::string) {
  throw NotBuilt("ResumeFile");
}
}  // namespace loader
