#include "foundation/text/one_line.h"

#include <algorithm>

#include "foundation/text/text_utils.h"

namespace foundation {
namespace {
constexpr size_t KeptAtEachEnd = 100;  // bytes
constexpr std::string_view Gap = " ... ";

size_t StartOfNextCharacter(std::string_view text, size_t place) {
  constexpr size_t LongestCharacter = 4;  // bytes that are no UTF-8 could pass for a longer one
  return place + FirstCharacter(text.substr(place, LongestCharacter)).size();
}
}  // namespace

std::string OneLine(std::string_view message) {
  std::string line;
  if (message.size() <= 3 * KeptAtEachEnd) {
    line = message;
  } else {
    line.append(message.substr(0, StartOfNextCharacter(message, KeptAtEachEnd))).append(Gap);
    line.append(message.substr(StartOfNextCharacter(message, message.size() - KeptAtEachEnd)));
  }
  std::ranges::replace_if(
      line, [](unsigned char byte) { return byte < ' '; }, ' ');
  return line;
}
}  // namespace foundation
