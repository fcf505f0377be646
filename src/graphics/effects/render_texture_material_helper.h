#pragma once

#include <memory>

#include "platform/core/singleton.h"
#include "resource/shaders/render_texture_loader.h"

// Materials that show the scene, such as glass and haze, get their picture through here.
struct RenderTextureMaterialHelper {
  static RenderTextureMaterialHelper& Instance() {
    return platform::Singleton<RenderTextureMaterialHelper>();
  }

  std::unique_ptr<IRenderTextureLoader> curRTLoader;  // null until somebody installs one
};
