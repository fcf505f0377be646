#pragma once

#include "graphics/effects/own_material_effect.h"
#include "platform/math/vector.h"

// Scrolls the texture of its object.
class UVAnim final : public graphics::OwnMaterialEffect {
 public:
  platform::Vector2 Direction;
  float speed = 0;        // textures per second
  platform::Vector2 dir;  // how far it has scrolled, in textures

 private:
  void OnFrame() override;
};
