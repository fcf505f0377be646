#include "view/camera/camera_rt_manager.h"

#include "foundation/text/a10001.h"
#include "graphics/effects/render_texture_material_helper.h"
#include "platform/scene/scene_object.h"
#include "view/camera/camera_manager.h"

using namespace platform;

namespace {
struct LayerNames : foundation::Names<LayerNames> {
  const std::string Terrain = Text(11035);
};
}  // namespace

void CameraRTManager::Init() {
  RenderTextureRuntimeLoader::GetMainCameraOneShotRT.Set(
      Delegate<Ref<RenderTexture>()>::Of<&CameraRTManager::GetMainCameraOneShotRT>(&GetInstance()));
  RenderTextureMaterialHelper::Shared().curRTLoader = std::make_unique<RenderTextureRuntimeLoader>();
}

Ref<RenderTexture> CameraRTManager::GetMainCameraOneShotRT() {
  const Ref<Camera> camera = CameraManager::GetInstance().Camera();
  if (!camera) return nullptr;
  if (!oneShotRTCamera || oneShotRTCamera->GetOwner().GetParent() != Ref(camera->GetOwner()))
    oneShotRTCamera =
        ACTOneShotRTCamera::CreateOneShotRTCamera(*camera, Layers::MaskOf(LayerNames::Instance().Terrain));
  return oneShotRTCamera->OneShot();
}
