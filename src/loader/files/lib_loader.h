#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "foundation/files/file_utils.h"
#include "platform/core/singleton.h"

struct LibLoader {
  static LibLoader& Instance() { return platform::Singleton<LibLoader>(); }

  // None if the file is missing.
  static std::optional<std::string> loadLib(std::string_view name) {
    return FileUtils::LoadByteFile(Instance().Dll_PATH + std::string(name) + Instance().DLL_SUFFIX);
  }

  std::string RES_PATH;
  std::string Dll_PATH;    // stands before a library's name
  std::string DLL_SUFFIX;  // and this after it
};
