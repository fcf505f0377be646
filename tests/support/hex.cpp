/*
 * Turns bytes into spaced hexadecimal text and back.
 */
#include "support/hex.h"

#include <fmt/core.h>

namespace test {
std::string FromHex(std::string_view text) {
  std::string bytes;
  // Skips blanks, then takes two digits: "0A 02" is read at 0 and at 3. Blanks between bytes are
  // optional.
  for (size_t i = 0; (i = text.find_first_not_of(' ', i)) != text.npos; i += 2) {
    bytes += static_cast<char>(std::stoi(std::string(text.substr(i, 2)), nullptr, 16));
  }
  return bytes;
}

std::string ToHex(std::string_view bytes) {
  std::string text;
  // Unsigned, so that a byte from 80 up does not turn negative.
  for (const unsigned char byte : bytes) text += fmt::format("{}{:02X}", text.empty() ? "" : " ", byte);
  return text;
}
}  // namespace test
