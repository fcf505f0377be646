#pragma once

#include "resource/shaders/render_texture_loader.h"

namespace test {
// Gives materials that show the scene always this picture, which may be none.
class ScenePicture final : public IRenderTextureLoader {
 public:
  explicit ScenePicture(platform::Ref<platform::RenderTexture> picture) : picture(picture) {}
  platform::Ref<platform::RenderTexture> LoadRenderTexture() override { return picture; }

 private:
  const platform::Ref<platform::RenderTexture> picture;
};
}  // namespace test
