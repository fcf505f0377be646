#pragma once

#include <cstdint>
#include <initializer_list>
#include <string_view>

namespace platform {
// One bit for each layer.
using LayerMask = int32_t;

// The names of the layers. They are the lines of the built-in text "layers", counted from 0; an empty line is
// an unused layer. The first use reads it, and raises if it is missing, too long or holds a name twice.
class Layers {
 public:
  static constexpr int Unknown = -1;
  static constexpr LayerMask All = ~0;
  static constexpr std::string_view IgnoredByCasts = "IgnoreCasts";

  static int NumberOf(std::string_view name);
  // Empty for an unused layer, and for a number that is none.
  static std::string_view NameOf(int layer);

  // Only the low five bits of the number count, so `Unknown` gives the bit of layer 31.
  static constexpr LayerMask Bit(int layer) { return LayerMask{1} << (layer & 31); }
  // An unknown name adds nothing.
  static LayerMask MaskOf(std::string_view name);
  static LayerMask MaskOfAll(std::initializer_list<std::string_view> names);
  // What a cast hits unless it is told otherwise.
  static LayerMask DefaultCastMask() { return ~MaskOf(IgnoredByCasts); }
};
}  // namespace platform
