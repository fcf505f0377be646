#pragma once

#include "platform/scene/scene_object.h"

// Hangs the main camera, which outlives the scenes, under something that may not. If it ends there, the
// camera ends with it.
struct CameraCarrier {
  // Puts the camera exactly on the carrier. Without one the camera is a root again, at the origin.
  static void Hang(platform::SceneObject& camera, platform::Ref<platform::SceneObject> carrier);
  // Leaves the camera where it is. From now on it outlives the scenes again.
  static void TakeOff(platform::SceneObject& camera);
};
