#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>

#include "foundation/http/http_wrappr.h"
#include "platform/core/singleton.h"
#include "platform/core/stoppable_job.h"

// Downloads of files in the background, one for each URL. Main thread only, but for the actions of a
// download: they run on its own thread.
class FileDownloadMgr {
 public:
  using ProgressAction = platform::Action<float /*fraction*/, int64_t /*received*/, int64_t /*total*/>;
  using DoneAction = platform::Action<std::string_view /*url*/>;
  using ErrorAction = platform::Action<std::string_view /*url*/, std::string_view /*error*/>;

  static FileDownloadMgr& Instance() { return platform::Singleton<FileDownloadMgr>(); }

  // The file appears whole. Another download of the URL takes the place of this one, which then runs no
  // action any more.
  void AsyncDownloadFile(std::string_view url, std::string_view localPath, ProgressAction progress,
                         DoneAction onCompleted, ErrorAction onError);
  // Ends all downloads that are under way. None runs an action any more.
  void CancelDownload() { downloads.clear(); }

  void LoadWwwImage(std::string_view url, bool isAssetBundle, HttpWrappr::ImageAction callback) {
    HttpWrappr::Instance()->LoadWwwImage(url, isAssetBundle, std::move(callback));
  }

 private:
  std::map<std::string, platform::StoppableJob, std::less<>> downloads;
};
