#pragma once

#include "platform/math/color.h"
#include "platform/render/renderer.h"

namespace platform {
// What its object leaves in the air behind it. So far nobody sees it.
class TrailRenderer final : public Renderer {
 public:
  bool emits = true;
  float seconds = 0.3f;  // until it has faded
  float width = 0.5f;    // metres, upward from its object
  Color color = Color::White;
};
}  // namespace platform
