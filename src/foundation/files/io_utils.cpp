#include "foundation/files/io_utils.h"

#include <fmt/core.h>

#include "foundation/system/engine_prop_utils.h"
#include "foundation/text/const_string.h"
#include "platform/files/folders.h"

using namespace platform;

std::string IOUtils::GetStreamPath(std::string_view fileName) {
  const bool isUrlAlready = EnginePropUtils::Instance().Platform == RuntimePlatform::Android;
  return fmt::format("{}{}/{}", isUrlAlready ? "" : ConstString::Instance().ASSET_FILE_HEAD,
                     Folders::Instance().PackageLocation(), fileName);
}

std::string IOUtils::GetFileName(std::string_view path, char separator) {
  return std::string(path.substr(path.rfind(separator) + 1));
}

std::string IOUtils::GetFilePathWithoutExtention(std::string_view path) {
  return std::string(path.substr(0, path.rfind('.')));
}

std::string IOUtils::GetFileNameWithoutExtention(std::string_view path, char separator) {
  return GetFilePathWithoutExtention(GetFileName(path, separator));
}

std::string IOUtils::PathNormalize(std::string_view path) {
  std::string normal(path);
  for (char& letter : normal) {
    if (letter == '\\') letter = '/';
    if (letter >= 'A' && letter <= 'Z') letter += 'a' - 'A';
  }
  return normal;
}
