#pragma once

#include "platform/core/hook.h"
#include "platform/render/render_texture.h"

// Gives what a material shows of the screen; null if there is no such picture.
class IRenderTextureLoader {
 public:
  virtual ~IRenderTextureLoader() = default;
  virtual platform::Ref<platform::RenderTexture> LoadRenderTexture() = 0;
};

// Gives what the main camera sees, drawn once.
class RenderTextureRuntimeLoader final : public IRenderTextureLoader {
 public:
  static inline platform::Hook<platform::Ref<platform::RenderTexture>()> GetMainCameraOneShotRT{
      "CameraRTManager.GetMainCameraOneShotRT"};

  platform::Ref<platform::RenderTexture> LoadRenderTexture() override { return GetMainCameraOneShotRT(); }
};
