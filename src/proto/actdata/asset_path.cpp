/*
 * Shortens asset paths by counting code points, not bytes, so no multibyte character is cut apart.
 */
#include "proto/actdata/asset_path.h"

#include "platform/data/utf8.h"

namespace proto {
std::string DropResourcesPrefix(std::string_view path) {
  constexpr std::string_view Prefix = "Assets/Resources/";
  for (size_t count = 0; count < Prefix.size() && !path.empty(); ++count) platform::TakeCodePoint(path);
  return std::string(path);
}
}  // namespace proto
