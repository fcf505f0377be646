#pragma once

#include <memory>

#include "graphics/effects/own_material_effect.h"
#include "platform/core/singleton.h"
#include "resource/shaders/render_texture_loader.h"

// Gives the material of its object a new picture of the scene whenever it is enabled: for glass and haze.
class RenderTextureMaterialHelper final : public graphics::OwnMaterialEffect {
 public:
  // What all of these components share.
  struct Source {
    std::unique_ptr<IRenderTextureLoader> curRTLoader;  // null until somebody installs one
  };
  static Source& Shared() { return platform::Singleton<Source>(); }

 private:
  void OnEnabled() override;
  void OnFrame() override;

  platform::Ref<platform::RenderTexture> picture;  // until a material has taken it
};
