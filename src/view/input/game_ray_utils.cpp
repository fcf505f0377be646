#include "view/input/game_ray_utils.h"

#include "foundation/system/engine_prop_utils.h"
#include "platform/core/debug_lines.h"
#include "platform/input/mouse.h"
#include "view/camera/camera_manager.h"

using namespace platform;

namespace {
constexpr float LineSeconds = 30;
constexpr Color Green{0, 1, 0};

// Without a camera the ray goes nowhere, and hits nothing.
Ray RayThrough(Vector2 pixel) {
  const Ref<Camera> camera = CameraManager::GetInstance().Camera();
  return camera ? camera->ScreenToRay(pixel) : Ray();
}

void Draw(const Ray& ray, const Hit& hit, Color color) {
  if (EnginePropUtils::Instance().IsEditor) DrawDebugLine(ray.origin, hit.point, color, LineSeconds);
}
}  // namespace

std::optional<Hit> GameRayUtils::TouchRaycastFromCamera(Vector2 position, int32_t length, LayerMask layers) {
  const Ray ray = RayThrough(position);
  const std::optional<Hit> hit = Physics::CastRay(ray, static_cast<float>(length), layers);
  if (hit) Draw(ray, *hit, Color{1, 0, 0});
  return hit;
}

std::vector<Hit> GameRayUtils::TouchRaycastAllFromCamera(Vector2 position, int32_t length, LayerMask layers) {
  const Ray ray = RayThrough(position);
  std::vector<Hit> hits;
  Physics::CastRayThrough(hits, ray, static_cast<float>(length), layers);
  if (!hits.empty()) Draw(ray, hits.back(), Green);
  return hits;
}

std::optional<Hit> GameRayUtils::MouseRaycastFromCamera(int32_t length, LayerMask layers) {
  return TouchRaycastFromCamera(Mouse::Instance().GetPosition(), length, layers);
}

std::vector<Hit> GameRayUtils::MouseRaycastAllFromCamera(int32_t length, LayerMask layers) {
  return TouchRaycastAllFromCamera(Mouse::Instance().GetPosition(), length, layers);
}
