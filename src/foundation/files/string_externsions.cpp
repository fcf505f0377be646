#include "foundation/files/string_externsions.h"

#include "foundation/text/const_string.h"

namespace StringExternsions {
std::string EngineAssetBundleName(std::string_view path) {
  return std::string(path) + ConstString::Instance().U_SUFFIX;
}

std::string GetDirectoryName(std::string_view path) {
  const size_t slash = path.rfind('/');
  return std::string(path.substr(0, slash == path.npos ? 0 : slash));
}

std::string FileName(std::string_view path) { return std::string(path.substr(path.find_last_of("/\\") + 1)); }

std::string TrimSuffix(std::string_view path) {
  const std::string name = FileName(path);
  return name.substr(0, name.rfind('.'));
}

std::optional<platform::XmlElement> ToXMLSecurityElement(std::string_view text) {
  return text.empty() ? std::nullopt : std::optional(platform::XmlElement::Parse(text));
}
}  // namespace StringExternsions
