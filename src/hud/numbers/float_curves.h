#pragma once

#include <span>

namespace hud {
enum class FloatMode { Heal, Hit, Critical };

// How an image looks in one step of a float. Distances are in heights of the image.
struct FloatStep {
  float side;  // away from whoever has struck
  float rise;
  float alpha;
  float scale;
};

std::span<const FloatStep> GetFloatCurve(FloatMode mode, bool isPlayer);
}  // namespace hud
