#include "act/skill/after_images.h"

#include <algorithm>
#include <utility>

#include "foundation/system/engine_prop_utils.h"
#include "graphics/effects/ghost_shadow_shader.h"
#include "platform/scene/scene_object.h"

using namespace platform;

void AfterImages::Begin(float duration, float interval, float fadeTime) {
  this->duration = duration;
  this->interval = interval;
  this->fadeTime = fadeTime;
  if (GetOwner().IsActiveInTree()) Start(TakeImages());
}

bool AfterImages::IsInTime(double startTime) const { return EnginePropUtils::Now() - startTime <= duration; }

// Without a fade time it would go before anybody sees it.
void AfterImages::Add(std::shared_ptr<const Pose> pose, Ref<Material> material, const Transform& placement,
                      Vector3 position, OwnedAssets own) {
  if (!material || fadeTime <= 0) return;
  AfterImage& image = images.emplace_back();
  image.drawing.pose = std::move(pose);
  image.drawing.toWorld = Matrix::Compose(placement.GetPosition(), placement.GetRotation(), Vector3::One);
  image.drawing.material = material;
  image.position = position;
  image.showStartTime = EnginePropUtils::Now();
  image.duration = fadeTime;
  image.own = std::move(own);
}

Ref<Material> AfterImages::MakeMaterial(Ref<Material> worn, OwnedAssets& owner) {
  if (!worn) return nullptr;
  const Ref<Material> material = Material::Copy(*worn);
  material->shader = GhostShadowShader::Instance()._shaderAfterImage;
  owner.Add(material);
  return material;
}

void AfterImages::OnLateFrame() {
  std::erase_if(images, [now = EnginePropUtils::Now()](const AfterImage& image) {
    return now - image.showStartTime > image.duration;
  });
}

void AfterImages::ListDrawings(std::vector<FrameDrawing>& drawings) const {
  for (const AfterImage& image : images) {
    if (!image.drawing.material) continue;
    const float age = EnginePropUtils::Now() - image.showStartTime;
    Fade(*image.drawing.material, std::max(1 - age / image.duration, 0.0f));
    drawings.push_back(image.drawing);
    drawings.back().layer = GetOwner().GetLayer();
  }
}
