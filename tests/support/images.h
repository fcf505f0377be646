#pragma once

#include <cstdint>
#include <string>

#include "support/hex.h"

namespace test {
// As much of a PNG file as a texture needs.
inline std::string Png(uint32_t width, uint32_t height) {
  std::string png = FromHex("89 50 4E 47 0D 0A 1A 0A 00 00 00 0D 49 48 44 52");
  for (const uint32_t side : {width, height}) {
    for (const int shift : {24, 16, 8, 0}) png += static_cast<char>(side >> shift);
  }
  return png + FromHex("08 06 00 00 00 00 00 00 00");
}
}  // namespace test
