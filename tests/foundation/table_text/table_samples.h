#pragma once

#include <gmock/gmock.h>

#include <string>
#include <string_view>
#include <vector>

namespace test {
// `levels` tables, each the only entry of the one around it.
inline std::string Nested(int levels, std::string_view key = "1") {
  std::string text;
  for (int level = 1; level < levels; ++level) text += "{" + std::string(key) + "=";
  return text + "{" + std::string(levels, '}');
}

inline std::string Repeated(std::string_view piece, int times) {
  std::string text;
  while (times-- > 0) text += piece;
  return text;
}

// For the log in a table of cases: one line with these words, or none for no words.
inline auto LineOrNone(const std::string& words) {
  return testing::ElementsAreArray(std::vector(words.empty() ? 0 : 1, testing::HasSubstr(words)));
}
}  // namespace test
