#include "act/effects/act_one_shot_rt_camera.h"

#include "foundation/text/a10001.h"
#include "platform/scene/scene_object.h"

using namespace platform;

namespace {
constexpr int Side = 1024;  // pixels
constexpr int DepthBits = 16;

struct CameraNames : foundation::Names<CameraNames> {
  const std::string OneShotRTCamera = Text(239);
};
}  // namespace

Ref<ACTOneShotRTCamera> ACTOneShotRTCamera::CreateOneShotRTCamera(Camera& targetCamera,
                                                                  LayerMask cullingMask) {
  const Ref<SceneObject> object =
      SceneObject::Create(CameraNames::Instance().OneShotRTCamera, targetCamera.GetOwner());
  const Ref<ACTOneShotRTCamera> self = object->Add<ACTOneShotRTCamera>();
  const Ref<Camera> camera = object->Add<Camera>();
  camera->SetEnabled(false);
  camera->layers = cullingMask < 1 ? targetCamera.layers : cullingMask;
  camera->target = RenderTexture::Create(Side, Side, DepthBits);
  self->textures.Add(camera->target);
  self->targetCam = targetCamera;
  self->curCam = camera;
  return self;
}

Ref<RenderTexture> ACTOneShotRTCamera::OneShot() {
  curCam->fieldOfView = targetCam->fieldOfView;
  curCam->farPlane = targetCam->farPlane;
  curCam->nearPlane = targetCam->nearPlane;
  curCam->RenderOnce();
  return curCam->target;
}
