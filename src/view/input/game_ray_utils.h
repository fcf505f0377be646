#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "platform/physics/physics.h"

// Rays from the main camera through a pixel into the world, and how they bounce. Before the camera has come
// they hit nothing. Editors draw them.
class GameRayUtils {
 public:
  using Vector2 = platform::Vector2;
  using Vector3 = platform::Vector3;
  using Hit = platform::Hit;
  using LayerMask = platform::LayerMask;

  static std::optional<Hit> MouseRaycastFromCamera(int32_t length, LayerMask layers);
  static std::optional<Hit> TouchRaycastFromCamera(Vector2 position, int32_t length, LayerMask layers);
  // All that lies on the way, the nearest first.
  static std::vector<Hit> MouseRaycastAllFromCamera(int32_t length, LayerMask layers);
  static std::vector<Hit> TouchRaycastAllFromCamera(Vector2 position, int32_t length, LayerMask layers);

  // A direction of length 1.
  static Vector3 CalcReflectionDirection(Vector3 direction, const Hit& hit) {
    return Unit(direction - hit.normal * (2 * Dot(direction, hit.normal)));
  }
};
