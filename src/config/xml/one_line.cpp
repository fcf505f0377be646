/*
 * Makes a message fit for one line of a log by cutting the middle out of a long one and blanking
 * control characters.
 */
#include "config/xml/one_line.h"

#include <algorithm>

#include "foundation/text/text_utils.h"

namespace config {
namespace {
constexpr size_t KeptAtEachEnd = 100;  // bytes
constexpr std::string_view Gap = " ... ";

size_t StartOfNextCharacter(std::string_view text, size_t place) {
  return place + foundation::FirstCharacter(text.substr(place)).size();
}
}  // namespace

std::string OneLine(std::string_view message) {
  std::string line(message);
  if (line.size() > 3 * KeptAtEachEnd) {
    const size_t start = StartOfNextCharacter(line, KeptAtEachEnd);
    // Both cuts fall between characters. If those there have one byte, 400 bytes become 101 + 5 +
    // 99 = 205.
    line.replace(start, StartOfNextCharacter(line, line.size() - KeptAtEachEnd) - start, Gap);
  }
  std::ranges::replace_if(
      line, [](unsigned char byte) { return byte < ' '; }, ' ');
  return line;
}
}  // namespace config
