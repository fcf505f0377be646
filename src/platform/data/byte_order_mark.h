#pragma once

#include <string>
#include <string_view>

namespace platform {
// The text in UTF-8 bytes: what follows their byte order mark, if they have one.
inline std::string_view AfterByteOrderMark(std::string_view bytes) {
  constexpr std::string_view Mark = "\xEF\xBB\xBF";
  return bytes.substr(bytes.starts_with(Mark) ? Mark.size() : 0);
}
inline std::string WithoutByteOrderMark(std::string text) {
  text.erase(0, text.size() - AfterByteOrderMark(text).size());
  return text;
}
}  // namespace platform
