#pragma once

#include <vector>

#include "platform/math/vector.h"
#include "platform/scene/scene_object.h"
#include "platform/ui/canvas_group.h"

// What a developer does with the main camera and the UI where the cfg's "FreeControlCamera" is on.
namespace view {
bool IsCameraFree();

// Half a metre farther or nearer, within bounds. Without a camera nothing happens.
void ZoomCamera(bool isAway);
// Turns the view after a finger or the mouse, by its movement in pixels.
void TurnCamera(platform::Vector2 movement, float degreesPerPixel);

// Hides the UI, but for the texts that float over the world, and shows it again.
class UiSwitch {
 public:
  void Toggle();

 private:
  std::vector<platform::Ref<platform::CanvasGroup>> layers;
  platform::Ref<platform::SceneObject> mainLayer;
};
}  // namespace view
