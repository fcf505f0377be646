#include "view/input/free_camera.h"

#include "foundation/system/system_config.h"
#include "platform/scene/scene.h"
#include "view/camera/camera_manager.h"

using namespace platform;

namespace view {
namespace {
constexpr float ZoomStep = 0.5f;  // metres
constexpr float Nearest = 0.5f;
constexpr float Farthest = 100;

std::vector<Ref<CanvasGroup>> GroupChildren(const SceneObject& root) {
  std::vector<Ref<CanvasGroup>> groups;
  for (const Ref<SceneObject>& child : root.GetChildren()) {
    const Ref<CanvasGroup> own = child->Get<CanvasGroup>();
    groups.push_back(own ? own : child->Add<CanvasGroup>());
  }
  return groups;
}
}  // namespace

bool IsCameraFree() { return SystemConfig::Instance().FreeControlCamera; }

void ZoomCamera(bool isAway) {
  const Ref<VornMainCamera> camera = CameraManager::GetInstance().mainCamera;
  if (!camera) return;
  const float distance = camera->GetDistance();
  if (isAway ? distance < Farthest : distance > Nearest)
    camera->SetDistance(distance + (isAway ? ZoomStep : -ZoomStep));
}

void TurnCamera(Vector2 movement, float degreesPerPixel) {
  const Ref<VornMainCamera> camera = CameraManager::GetInstance().mainCamera;
  if (!camera || movement == Vector2()) return;
  camera->SetRotationX(camera->GetRotationX() - movement.y * degreesPerPixel);
  camera->SetRotationY(camera->GetRotationY() + movement.x * degreesPerPixel);
}

void UiSwitch::Toggle() {
  const Ref<SceneObject> root = Scenes::Find("UIRoot");
  std::erase_if(layers, [](const Ref<CanvasGroup>& layer) { return !layer; });
  if (layers.empty() && root) layers = GroupChildren(*root);
  // The floating texts leave the layer that is hidden.
  if (const Ref<SceneObject> texts = Scenes::Find("UIRoot/LayerUIMain/Panel_TextFloat"))
    texts->SetParent(root, Keep::World);
  if (!mainLayer) mainLayer = Scenes::Find("UIRoot/LayerUIMain");
  for (const Ref<CanvasGroup>& layer : layers) layer->alpha = layer->alpha == 1 ? 0 : 1;
  if (mainLayer) mainLayer->SetActive(!mainLayer->IsActive());
}
}  // namespace view
