#pragma once

#include "platform/math/vector.h"
#include "platform/scene/scene_object.h"

// Lets a UI element take fingers in a larger or a shifted rectangle.
struct RaycastTargetHelper {
  // Only the first call for an element counts, and none for an object outside the UI. `offset` is the
  // anchored position.
  static void AddHitArea(platform::SceneObject& go, platform::Vector2 size, platform::Vector2 offset);
};
