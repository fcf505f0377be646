#include "loader/download/file_download_mgr.h"

#include "foundation/files/file_utils.h"
#include "loader/download/fraction.h"
#include "loader/download/timeout.h"
#include "platform/files/file_error.h"
#include "platform/files/files.h"
#include "platform/net/http_client.h"

using namespace platform;
using loader::Timeout;

void FileDownloadMgr::AsyncDownloadFile(std::string_view url, std::string_view localPath,
                                        ProgressAction progress, DoneAction onCompleted,
                                        ErrorAction onError) {
  const auto work = [=, url = std::string(url), path = std::string(localPath)](const std::stop_token& stop) {
    std::string failure;
    try {
      Files::MakeFolders(FileUtils::GetDirectoryName(path));
      const HttpRequest request{.url = url, .connectTimeout = Timeout, .readTimeout = Timeout, .stop = stop};
      HttpClient::Download(request, path, [&](int64_t received, int64_t total) {
        progress(loader::FractionOf(received, total), received, total);
      });
    } catch (const std::exception& error) {
      if (WasCancelled(error)) return;
      failure = ReasonOf(error);
    }
    if (stop.stop_requested()) return;
    failure.empty() ? onCompleted(url) : onError(url, failure);
  };
  std::erase_if(downloads,
                [url](const auto& known) { return known.first == url || known.second.HasEnded(); });
  downloads.try_emplace(std::string(url), work);
}
