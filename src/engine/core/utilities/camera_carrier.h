#pragma once

#include "platform/scene/scene_object.h"

// Hangs the main camera, which outlives the scenes, under something that may not. If it ends there, the
// camera ends with it.
struct CameraCarrier {
  // It sits exactly on the carrier. Without one it is a root again, at the origin.
  static void Hang(platform::SceneObject& camera, platform::Ref<platform::SceneObject> carrier);
  // It stays where it is, and from now on outlives the scenes again.
  static void TakeOff(platform::SceneObject& camera);
};
