#pragma once

#include <string>
#include <string_view>

#include "foundation/text/a10001.h"
#include "foundation/text/format.h"

// The one bundle with fonts. Its paths depend on the language.
struct FontBundle {
  static FontBundle& Instance() { return platform::Singleton<FontBundle>(); }

  void SetFontAssetPath(std::string_view language) {
    for (std::string* path : {&FONT_YAHEI_UNICODE_PATH, &FONT_YAHEI_PATH})
      *path = foundation::Format(*path, language);
  }

  std::string FONT_YAHEI_UNICODE_PATH = a10001::GetString(167);  // its physical path and the key of one font
  std::string FONT_YAHEI_PATH = a10001::GetString(168);          // the key of the other
};
