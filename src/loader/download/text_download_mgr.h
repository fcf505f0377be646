#pragma once

#include <string>
#include <string_view>

#include "platform/core/delegate.h"

// Texts over http and https, which the server may send gzipped. A failure is logged, and its action comes to
// the main thread through `DriverHost::Invoke`. Any thread may call, and any action may be left out.
class TextDownloadMgr {
 public:
  // Returns at once. The text comes to the main thread, too; an empty one calls neither action.
  static void AsyncDownloadString(std::string_view url, platform::Action<std::string_view> onText,
                                  platform::Action<> onError = {});

  struct Answer {
    std::string bytes;
    std::string error;  // the failure's text; none for an empty answer, and at the shut-down
  };
  // The next three block. After a failure the result is empty.
  static Answer Download(std::string_view url);
  static std::string DownloadGzipString(std::string_view url, platform::Action<> onError = {});
  static std::string DownloadGzipData(std::string_view url, platform::Action<> onError = {});
  // False, and the file stays as it was, if the text is empty or cannot be saved.
  static bool SyncDownloadGzipFile(std::string_view url, std::string_view localPath,
                                   platform::Action<> onError);
  static bool SyncDownloadFile(std::string_view url, std::string_view localPath);

  // The URL with a query that no cache knows. The "?" is added also to a URL that has one.
  static std::string GetRandomParasUrl(std::string_view url);
};
