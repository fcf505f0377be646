#pragma once

#include "platform/physics/physics.h"

// Rays of the game: so far how they bounce.
struct GameRayUtils {
  // Of length 1.
  static platform::Vector3 CalcReflectionDirection(platform::Vector3 direction, const platform::Hit& hit) {
    return Unit(direction - hit.normal * (2 * Dot(direction, hit.normal)));
  }
};
