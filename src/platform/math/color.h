#pragma once

#include <string_view>

#include "platform/math/partwise.h"

namespace platform {
// By default opaque black. Channels run from 0 to 1 but are never clamped. Operators, `Scale` and `Lerp` are
// those of partwise.h, and treat alpha like the other channels.
struct Color {
  float r = 0, g = 0, b = 0, a = 1;

  using Parts = PartList<&Color::r, &Color::g, &Color::b, &Color::a>;
  static const Color White, Black, Clear;

  // Reads "#RGB", "#RRGGBB", "#RRGGBBAA" or a name such as "red", in either case. Any other text gives false
  // and opaque white.
  static bool Parse(std::string_view text, Color& color);
};

inline constexpr Color Color::White{1, 1, 1, 1};
inline constexpr Color Color::Black{0, 0, 0, 1};
inline constexpr Color Color::Clear{0, 0, 0, 0};

// Both follow the sRGB curve, continued above 1. Alpha stays as it is.
float GammaToLinear(float channel);
Color GammaToLinear(Color color);
}  // namespace platform
