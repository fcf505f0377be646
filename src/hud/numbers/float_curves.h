#pragma once

#include <span>

namespace hud {
enum class FloatMode { Heal, Hit, Critical };

// How an image looks in one step of a float. Distances are in heights of the image.
struct FloatStep {
  float side;
  float rise;
  float alpha;
  float scale;
};

struct FloatPath {
  std::span<const FloatStep> steps;
  bool goesLeft = false;
};

// Numbers fly away from the attacker: `isLeft` says that the target stands left of him. Those of the player
// always go left.
FloatPath GetFloatPath(FloatMode mode, bool isLeft, bool isPlayer);
}  // namespace hud
