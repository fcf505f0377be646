#include "foundation/text/json_string.h"

#include <gtest/gtest.h>

namespace foundation {
namespace {
TEST(JsonString, IsPrintableAscii) {
  const std::pair<std::string_view, std::string> cases[] = {
      {"", ""},
      {" /~'<", " /~'<"},
      {"\"\\\b\t\n\f\r", R"(\"\\\b\t\n\f\r)"},
      {{"\0\x1F\x7F", 3}, R"(\u0000\u001F\u007F)"},
      {"é中\U0001F600", R"(\u00E9\u4E2D\uD83D\uDE00)"},
      {"\xE4\xB8!\xE4", R"(\uFFFD\uFFFD!\uFFFD)"},          // cut short
      {"\xC0\xA2", R"(\uFFFD\uFFFD)"},                      // a quotation mark in a form too long
      {"\xED\xA0\x80\xFF", R"(\uFFFD\uFFFD\uFFFD\uFFFD)"},  // half a pair
  };
  for (const auto& [text, inside] : cases) EXPECT_EQ(JsonString(text), '"' + inside + '"');
}
}  // namespace
}  // namespace foundation
