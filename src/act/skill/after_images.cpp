#include "act/skill/after_images.h"

#include <algorithm>
#include <utility>

#include "foundation/system/engine_prop_utils.h"
#include "graphics/effects/ghost_shadow_shader.h"
#include "platform/core/waits.h"
#include "platform/render/frame_drawings.h"

using namespace platform;

// What another call has begun goes on beside this, at the new pace.
void AfterImages::Begin(float duration, float interval, float fadeTime) {
  _duration = duration;
  _interval = interval;
  _fadeTime = fadeTime;
  if (GetOwner().IsActiveInTree()) Start(TakeImages());
}

Routine<> AfterImages::TakeImages() {
  const float startTime = EnginePropUtils::Now();
  while (EnginePropUtils::Now() - startTime <= _duration) {
    CreateImage();
    co_await Seconds(_interval);
  }
}

void AfterImages::Add(std::shared_ptr<const Pose> pose, Ref<Material> material, const Transform& placement,
                      Vector3 position, OwnedAssets own) {
  images.push_back({std::move(pose), material,
                    Matrix::Compose(placement.GetPosition(), placement.GetRotation(), Vector3::One), position,
                    EnginePropUtils::Now(), _fadeTime, std::move(own)});
}

Ref<Material> AfterImages::MakeMaterial(Ref<Material> worn, OwnedAssets& owner) {
  if (!worn) return nullptr;
  const Ref<Material> material = Material::Copy(*worn);
  material->shader = GhostShadowShader::Instance()._shaderAfterImage;
  owner.Add(material);
  return material;
}

// An image without a fade time is never seen.
void AfterImages::OnLateFrame() {
  const float now = EnginePropUtils::Now();
  std::erase_if(images, [now](const AfterImage& image) {
    return image.duration <= 0 || now - image.showStartTime > image.duration;
  });
  for (const AfterImage& image : images) {
    if (!image.material) continue;
    Fade(*image.material, 1 - (now - image.showStartTime) / image.duration);
    FrameDrawings::Add({image.pose, image.placement, image.material, GetOwner().GetLayer()});
  }
}
