#pragma once

#include "platform/math/vector.h"
#include "platform/scene/component.h"

namespace platform {
class Graphic;

// Lets pointers meet what the canvas of its object draws. Without one they go through.
class CanvasRaycaster final : public Component {
 public:
  // The topmost graphic under a pixel, null if there is none. The whole rectangle counts, whatever is drawn
  // of it.
  static Ref<Graphic> FindGraphic(Vector2 pixel);

 private:
  void OnEnabled() override;
  void OnDisabled() override;
};
}  // namespace platform
