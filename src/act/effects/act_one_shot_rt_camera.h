#pragma once

#include "platform/render/camera.h"
#include "platform/render/render_texture.h"

// Takes single pictures of what another camera sees, below which it hangs.
class ACTOneShotRTCamera final : public platform::Component {
 public:
  // If the mask is below 1, the layers are those of `targetCamera`.
  static platform::Ref<ACTOneShotRTCamera> CreateOneShotRTCamera(platform::Camera& targetCamera,
                                                                 platform::LayerMask cullingMask = 0);

  // Takes a picture. All pictures come in the same texture.
  platform::Ref<platform::RenderTexture> OneShot();

 private:
  platform::Ref<platform::Camera> targetCam;
  platform::Ref<platform::Camera> curCam;
  platform::OwnedAssets textures;
};
