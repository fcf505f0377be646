#include "loader/download/download_progress.h"

#include "loader/screens/progress_bar.h"

using namespace platform;

Ref<DownloadProgress> DownloadProgress::instance() { return Singleton<Ref<DownloadProgress>>(); }

void DownloadProgress::OnCreated() { Singleton<Ref<DownloadProgress>>() = this; }
void DownloadProgress::Show(std::string_view, float, std::shared_ptr<WebRequest>) {}
void DownloadProgress::ShowDownload(std::string_view, float, int32_t, int32_t, int64_t, int64_t) {}
void DownloadProgress::ShowDecompress(std::string_view, float, int32_t, int32_t) {}
void DownloadProgress::Close() {}
void DownloadProgress::UpdateProgress(float) {}
void DownloadProgress::UpdateProgress(int32_t, int32_t) {}
void DownloadProgress::UpdateProgress(int32_t) {}
void DownloadProgress::ClearWww() {}
void DownloadProgress::SetProgressBar(Ref<ProgressBar>) {}
void DownloadProgress::SetDefaultProgressBar() {}
