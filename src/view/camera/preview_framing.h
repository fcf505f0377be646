#pragma once

#include "platform/scene/transform.h"

namespace view {
// Preview cameras come after the characters have moved, as the main camera does.
inline constexpr int PreviewOrder = 50;

// Looks at `point` from `place`, once that has turned round the point by so many degrees: first about the
// world's x axis, where it rises on the side of -z and sinks on that of +z, and then about its y axis.
inline void LookFrom(platform::Transform& camera, platform::Vector3 place, platform::Vector3 point,
                     float rotationX, float rotationY = 0) {
  camera.SetPosition(place);
  camera.RotateAround(point, platform::Vector3::Right, rotationX);
  camera.RotateAround(point, platform::Vector3::Up, rotationY);
  camera.LookAt(point);
}
}  // namespace view
