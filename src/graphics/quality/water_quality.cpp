#include "graphics/quality/water_quality.h"

#include "platform/render/camera.h"
#include "platform/scene/scene.h"

using namespace platform;

namespace {
constexpr int32_t NoTexture = 0, DepthTexture = 1;  // flags of `Camera::depthTextureMode`
}

void WaterQuality::OnChangeQualityLevel() {
  for (const Ref<Water>& water : Scenes::FindAll<Water>()) water->OnChangeQualityLevel();
}

void Water::OnChangeQualityLevel() const {
  const Ref<Camera> camera = Camera::Main();
  if (!camera) return;
  if (WaterQuality::QualityLevel() == WaterQuality::Quality::High) {
    camera->depthTextureMode |= DepthTexture;
  } else {
    camera->depthTextureMode = NoTexture;
  }
}

void Water::OnDestroyed() {
  const Ref<Camera> camera = Camera::Main();
  if (camera && Scenes::FindAll<Water>().empty()) camera->depthTextureMode = NoTexture;
}
