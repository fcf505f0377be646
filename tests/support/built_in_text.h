#pragma once

#include <filesystem>
#include <string_view>

#include "platform/files/files.h"
#include "platform/files/folders.h"
#include "platform/scene/built_in.h"

namespace test {
// Puts the text in place of the sample content. From then on the built-in resources lie in the data folder.
inline void UseBuiltInText(std::string_view name, std::string_view text) {
  platform::Folders& folders = platform::Folders::Instance();
  folders.application = folders.data;
  const std::filesystem::path path =
      fmt::format("{}/resources/{}{}", folders.data, name, platform::BuiltIn::TextSuffix);
  platform::Files::MakeFolders(path.parent_path().string());
  platform::Files::Write(path.string(), text);
}
}  // namespace test
