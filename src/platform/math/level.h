#pragma once

#include "platform/math/vector.h"

namespace platform {
// What is left of a way on level ground.
constexpr Vector3 Level(Vector3 way) { return {way.x, 0, way.z}; }
}  // namespace platform
