#pragma once

#include "platform/render/camera.h"
#include "platform/render/render_texture.h"

// Takes single pictures of what another camera sees. It hangs below that one and goes with it.
class ACTOneShotRTCamera final : public platform::Component {
 public:
  // A mask below 1 stands for the other camera's layers.
  static platform::Ref<ACTOneShotRTCamera> CreateOneShotRTCamera(platform::Camera& targetCamera,
                                                                 platform::LayerMask cullingMask = 0);

  // Always the same texture, with the newest picture.
  platform::Ref<platform::RenderTexture> OneShot();

 private:
  platform::Ref<platform::Camera> targetCam;
  platform::Ref<platform::Camera> curCam;
  platform::OwnedAssets textures;
};
