#include "act/system/act_simple_rt_loader.h"

using namespace platform;

Ref<RenderTexture> ACTSimpleRTLoader::LoadRenderTexture() {
  if (!oneShotRTCamera) {
    const Ref<Camera> main = Camera::Main();
    if (!main) return nullptr;
    oneShotRTCamera = ACTOneShotRTCamera::CreateOneShotRTCamera(*main);
  }
  return oneShotRTCamera->OneShot();
}
