#pragma once

#include "platform/math/vector.h"

namespace platform {
// A half line; its direction has length 1.
struct Ray {
  Vector3 origin;
  Vector3 direction;
};
}  // namespace platform
