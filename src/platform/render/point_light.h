#pragma once

#include "platform/math/color.h"
#include "platform/scene/component.h"

namespace platform {
// Both are only kept: pictures have the light of the scene.
class PointLight final : public Component {
 public:
  float range = 10;  // metres
  float intensity = 1;
  Color color = Color::White;
};

// Lets a camera show the flares of lights.
class FlareLayer final : public Component {};
}  // namespace platform
