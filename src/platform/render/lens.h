#pragma once

#include "platform/math/matrix.h"

namespace platform {
// From the own space of something that looks ahead (x right, y up, z forward) to its view, where x, y and z
// lie between -w and w.
struct Lens {
  // The projection; all zeros if there is nothing to see.
  Matrix GetProjection() const;

  float nearPlane, farPlane;  // metres
  float fieldOfView;          // degrees from bottom to top
  bool isOrthographic;
  float orthographicSize;  // half of the height, in metres
  float aspect;            // the width by the height
};
}  // namespace platform
