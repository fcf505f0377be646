#pragma once

#include <span>

#include "platform/render/camera.h"
#include "platform/render/render_texture.h"

// Photographs of what a camera sees at this moment. Each is a new texture, which the caller ends. Null if a
// shader for it is missing.
struct ScreenShot {
  using Texture = platform::Ref<platform::RenderTexture>;
  using SceneObject = platform::SceneObject;

  static Texture GetScreenShot(platform::Camera& camera);
  // Soft but for these objects, with all that hangs on them.
  static Texture GetBackgroundBlurScreenShot(platform::Camera& camera,
                                             std::span<const platform::Ref<SceneObject>> foregroundObjList);
  static Texture GetBackgroundBlurScreenShot(platform::Camera& camera, SceneObject& foregroundObj);
};
