#pragma once

#include <memory>

#include "platform/core/singleton.h"
#include "platform/scene/component.h"
#include "resource/shaders/render_texture_loader.h"

// Gives the material of its object a new picture of the scene whenever it is enabled: for glass and haze.
class RenderTextureMaterialHelper final : public platform::Component {
 public:
  // For all of them.
  struct Source {
    std::unique_ptr<IRenderTextureLoader> curRTLoader;  // null until somebody installs one
  };
  static Source& Shared() { return platform::Singleton<Source>(); }

 private:
  void OnEnabled() override;
};
