#pragma once

#include "act/effects/act_one_shot_rt_camera.h"
#include "graphics/effects/render_texture_material_helper.h"

// Gives previews a picture of what the main camera sees.
class ACTSimpleRTLoader final : public IRenderTextureLoader {
 public:
  platform::Ref<platform::RenderTexture> LoadRenderTexture() override;

 private:
  platform::Ref<ACTOneShotRTCamera> oneShotRTCamera;  // null before the first picture
};
