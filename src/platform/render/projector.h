#pragma once

#include "platform/render/material.h"
#include "platform/scene/component.h"
#include "platform/scene/layers.h"

namespace platform {
// Throws a material on the solid things that lie before it, as a lantern throws a picture. They are drawn
// once more with it, by the cameras that see its layer. Its shader finds the way from the world to the
// projector's view under "_Projector".
class Projector final : public Component {
 public:
  Matrix GetWorldToView() const;

  Ref<Material> material;  // without one it throws nothing
  LayerMask ignoredLayers = 0;
  float nearPlane = 0.1f;  // metres
  float farPlane = 100;
  float fieldOfView = 60;  // degrees from bottom to top
  float aspect = 1;
  bool isOrthographic = false;
  float orthographicSize = 10;  // half of the height, in metres
};
}  // namespace platform
