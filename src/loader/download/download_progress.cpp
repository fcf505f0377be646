#include "loader/download/download_progress.h"

#include "foundation/files/string_externsions.h"
#include "foundation/text/a10001.h"
#include "foundation/text/default_language.h"
#include "foundation/text/format.h"
#include "loader/screens/progress_bar.h"
#include "platform/input/keyboard.h"
#include "platform/math/scalar.h"
#include "platform/net/web_request.h"
#include "sdk/platform_sdk_mgr.h"

using namespace platform;

namespace {
struct ProgressNames : foundation::Names<ProgressNames> {
  const std::string decompressing = Text(298);  // a key of the UI language table
};

float ToMegabytes(int64_t bytes) { return static_cast<float>(bytes) / 1024 / 1024; }

template <class... Args> std::string Tip(std::string_view key, const Args&... arguments) {
  return foundation::Format(DefaultLanguage::GetString(key), arguments...);
}
}  // namespace

Ref<DownloadProgress> DownloadProgress::instance() { return Singleton<Ref<DownloadProgress>>(); }

void DownloadProgress::OnCreated() {
  Singleton<Ref<DownloadProgress>>() = this;
  SetDefaultProgressBar();
}

void DownloadProgress::Show(std::string_view url, float newProgress, std::shared_ptr<WebRequest> request) {
  const std::string fileName = StringExternsions::FileName(url.substr(0, url.rfind('?')));
  const std::string tip = Tip("downloading", fileName, 1, 1, ToMegabytes(request->GetBytesReceived()));
  Begin(tip, newProgress, 0, std::move(request));
}

void DownloadProgress::ShowDownload(std::string_view fileName, float newProgress, int32_t current,
                                    int32_t total, int64_t fileSize, int64_t totalSize) {
  Begin(Tip("downloading", fileName, current, total, ToMegabytes(totalSize)), newProgress,
        ToMegabytes(fileSize));
}

void DownloadProgress::ShowDecompress(std::string_view fileName, float newProgress, int32_t current,
                                      int32_t total) {
  Begin(Tip(ProgressNames::Instance().decompressing, fileName, current, total), newProgress, 0);
}

void DownloadProgress::Begin(std::string_view tip, float newProgress, float megabytes,
                             std::shared_ptr<WebRequest> request) {
  if (!progressBar) return;
  www = std::move(request);
  progress = newProgress;
  isFinished = false;
  progressBar->ShowLoading(false);
  progressBar->UpdateTip(tip);
  progressBar->UpdateFileSize(megabytes);
}

void DownloadProgress::Close() {
  ClearWww();
  isFinished = true;
  progress = 0;
  if (!progressBar) return;
  progressBar->UpdateTip("");
  progressBar->Reset();
}

void DownloadProgress::UpdateProgress(int32_t current, int32_t total) {
  UpdateProgress(total == 0 ? 0.0f : static_cast<float>(current) / static_cast<float>(total));
}

void DownloadProgress::UpdateProgress(int32_t percentage) {
  UpdateProgress(static_cast<float>(percentage) / 100);
}

void DownloadProgress::ClearWww() { www = nullptr; }

void DownloadProgress::SetProgressBar(Ref<ProgressBar> bar) {
  if (bar) progressBar = bar;
}

void DownloadProgress::SetDefaultProgressBar() { progressBar = ProgressBar::Instance(); }

void DownloadProgress::OnFrame() {
  Draw();
  const Ref<PlatformSdkMgr> sdk = PlatformSdkMgr::Instance();
  if (sdk && Keyboard::Instance().WentDown(Key::Escape)) sdk->ExitSdk();
}

void DownloadProgress::Draw() {
  if (isFinished || !progressBar) return;
  progress = Clamp01(www ? www->GetProgress() : progress);
  progressBar->UpdateProgress(progress, true);
}
