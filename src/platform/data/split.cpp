/*
 * Cuts views off the front of a text at each separator: "a,,b" gives "a", "" and "b".
 */
#include "platform/data/split.h"

namespace platform {
std::vector<std::string_view> Split(std::string_view text, char separator) {
  std::vector<std::string_view> pieces;
  for (size_t end; (end = text.find(separator)) != text.npos; text.remove_prefix(end + 1)) {
    pieces.push_back(text.substr(0, end));
  }
  pieces.push_back(text);
  return pieces;
}
}  // namespace platform
