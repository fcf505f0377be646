#include "ui/widgets/x_ui_camera.h"

#include "engine/core/constants/physics_layer_define.h"
#include "platform/scene/scene_object.h"

using namespace platform;

namespace {
struct ShownUi {
  Ref<Camera> camera;
};
}  // namespace

Ref<Camera> XUICamera::Camera() { return Singleton<ShownUi>().camera; }

void XUICamera::OnCreated() {
  platform::Camera& camera = GetOwner().Require<platform::Camera>();
  camera.layers ^= Layers::MaskOf(PhysicsLayerDefine::Instance().TransparentFX);
  Singleton<ShownUi>().camera = camera;
}
