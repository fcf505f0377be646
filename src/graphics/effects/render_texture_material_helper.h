#pragma once

#include <memory>

#include "platform/core/singleton.h"
#include "platform/render/render_texture.h"

// Gives a picture of what a camera sees now; null if there is none.
class IRenderTextureLoader {
 public:
  virtual ~IRenderTextureLoader() = default;
  virtual platform::Ref<platform::RenderTexture> LoadRenderTexture() = 0;
};

// Materials that show the scene, such as glass and haze, get their picture through here.
struct RenderTextureMaterialHelper {
  static RenderTextureMaterialHelper& Instance() {
    return platform::Singleton<RenderTextureMaterialHelper>();
  }

  std::unique_ptr<IRenderTextureLoader> curRTLoader;  // null until somebody installs one
};
