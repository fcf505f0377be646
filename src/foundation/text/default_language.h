#pragma once

#include <string>
#include <string_view>

#include "platform/core/delegate.h"

// The UI language table: the texts of the loader's screens, by key. Its operations are those of `a10001`,
// which names its files and must be loaded before its first use.
class DefaultLanguage {
 public:
  static const std::string& GetString(std::string_view key);

  static void LoadLocal();
  static void SetLanguageData(std::string_view xml);
  // Unlike in `a10001`, a failure of `callback` after a download goes to the downloader.
  static void CheckUpdate(std::string_view url, std::string_view md5, platform::Action<> callback);

  static std::string LoadStringFromResource(std::string_view name);
};
