#include "engine/core/utilities/camera_carrier.h"

using namespace platform;

void CameraCarrier::Hang(SceneObject& camera, Ref<SceneObject> carrier) {
  camera.SetParent(carrier, Keep::Local);
  if (!carrier) camera.Persist();
  camera.GetTransform().SetLocalPlacement({});
}

void CameraCarrier::TakeOff(SceneObject& camera) {
  camera.SetParent(nullptr, Keep::World);
  camera.Persist();
}
