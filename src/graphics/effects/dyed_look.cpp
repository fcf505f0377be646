/*
 * Reads the three tints once, when the look is made, and gives back a function that swaps a nearly
 * pure red, green or blue vertex colour for its tint before the lit surface is worked out. Other
 * colours go through unchanged.
 */
#include "graphics/effects/dyed_look.h"

#include <array>

#include "foundation/text/a10001.h"

using namespace platform;

namespace graphics {
namespace {
struct Tints : foundation::Names<Tints> {
  const std::string Red = Text(240), Green = Text(241), Blue = Text(242);
};

// Between the corners of a triangle a colour is not quite exact.
bool IsNearly(Color color, Color pure) {
  constexpr float Tolerance = 0.01f;
  const Color apart = color - pure;
  // The largest difference decides, without alpha: (0, 0.995, 0) is green, (0, 0.9, 0) is not.
  return std::max({std::abs(apart.r), std::abs(apart.g), std::abs(apart.b)}) < Tolerance;
}
}  // namespace

Look DyedLook(const Draw& draw, const Pass& pass) {
  struct Dye {
    Color pure, tint;
  };
  const Tints& names = Tints::Instance();
  const std::array<Dye, 3> dyes = {{{{1, 0, 0}, draw.values.GetColor(names.Red)},
                                    {{0, 1, 0}, draw.values.GetColor(names.Green)},
                                    {{0, 0, 1}, draw.values.GetColor(names.Blue)}}};
  return [lit = Looks::Lit(draw, pass), dyes](Vertex at) {
    const auto* dye =
        std::ranges::find_if(dyes, [&](const Dye& one) { return IsNearly(at.color, one.pure); });
    if (dye != dyes.end()) at.color = dye->tint;
    return lit(at);
  };
}
}  // namespace graphics
