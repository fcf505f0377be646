#include "platform/math/color.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdint>
#include <optional>

namespace platform {
namespace {
struct NamedColor {
  std::string_view name;
  uint32_t rgb;
};

// The basic colours of the web. Its green is the dark one.
constexpr NamedColor NamedColors[] = {
    {"aqua", 0x00FFFF},    {"black", 0x000000},   {"blue", 0x0000FF},   {"cyan", 0x00FFFF},
    {"fuchsia", 0xFF00FF}, {"gray", 0x808080},    {"green", 0x008000},  {"grey", 0x808080},
    {"lime", 0x00FF00},    {"magenta", 0xFF00FF}, {"maroon", 0x800000}, {"navy", 0x000080},
    {"olive", 0x808000},   {"orange", 0xFFA500},  {"purple", 0x800080}, {"red", 0xFF0000},
    {"silver", 0xC0C0C0},  {"teal", 0x008080},    {"white", 0xFFFFFF},  {"yellow", 0xFFFF00},
};

// Red, green and blue lie in `packed` with `bits` each, blue lowest.
Color Unpack(uint32_t packed, int bits, float alpha = 1) {
  const uint32_t full = (1u << bits) - 1;
  const auto channel = [&](int place) { return static_cast<float>((packed >> place * bits) & full) / full; };
  return {channel(2), channel(1), channel(0), alpha};
}

std::optional<Color> FromDigits(std::string_view digits) {
  uint32_t packed = 0;
  const char* end = digits.data() + digits.size();
  if (std::from_chars(digits.data(), end, packed, 16).ptr != end) return std::nullopt;
  switch (digits.size()) {
    case 3: return Unpack(packed, 4);
    case 6: return Unpack(packed, 8);
    case 8: return Unpack(packed >> 8, 8, (packed & 0xFF) / 255.0f);
    default: return std::nullopt;
  }
}

std::optional<Color> FromName(std::string_view text) {
  const auto toLower = [](char letter) {
    return letter >= 'A' && letter <= 'Z' ? letter - 'A' + 'a' : letter;
  };
  for (const auto& [name, rgb] : NamedColors) {
    if (std::ranges::equal(text, name, {}, toLower)) return Unpack(rgb, 8);
  }
  return std::nullopt;
}
}  // namespace

bool Color::Parse(std::string_view text, Color& color) {
  const std::optional<Color> parsed = text.starts_with('#') ? FromDigits(text.substr(1)) : FromName(text);
  color = parsed.value_or(White);
  return parsed.has_value();
}

float GammaToLinear(float channel) {
  constexpr float EndOfStraightPiece = 0.04045f;
  if (channel <= EndOfStraightPiece) return channel / 12.92f;
  return static_cast<float>(std::pow((channel + 0.055) / 1.055, 2.4));
}

Color GammaToLinear(Color color) {
  return {GammaToLinear(color.r), GammaToLinear(color.g), GammaToLinear(color.b), color.a};
}
}  // namespace platform
