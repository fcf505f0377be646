#include "loader/download/file_download_mgr.h"

#include "platform/net/http_client.h"

using namespace platform;

void FileDownloadMgr::AsyncDownloadFile(std::string_view url, std::string_view localPath,
                                        ProgressAction progress, DoneAction onCompleted,
                                        ErrorAction onError) {
  const auto work = [=, url = std::string(url), path = std::string(localPath)](const std::stop_token& stop) {
    std::string failure;
    try {
      HttpClient::Download({.url = url, .stop = stop}, path, [&](int64_t received, int64_t total) {
        progress(loader::FractionOf(received, total), received, total);
      });
    } catch (const std::exception& error) {
      if (WasCancelled(error)) return;
      failure = error.what();
    }
    if (stop.stop_requested()) return;
    failure.empty() ? onCompleted(url) : onError(url, failure);
  };
  std::erase_if(downloads,
                [url](const auto& known) { return known.first == url || known.second.HasEnded(); });
  downloads.try_emplace(std::string(url), work);
}
