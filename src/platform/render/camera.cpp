/*
 * Keeps the running cameras and the one at work, draws a camera into its target, and converts
 * points between the world, the view and pixels. `RenderOnce` lets `Shot` gather the passes and
 * gives them to the target one by one. The conversions share `GetProjection` and `GetPixelRect`,
 * so a fixed projection or another viewport counts in both directions.
 */
#include "platform/render/camera.h"

#include <algorithm>
#include <cmath>
#include <utility>
#include <vector>

#include "platform/core/display.h"
#include "platform/picture/pictures.h"
#include "platform/picture/shot.h"
#include "platform/render/lens.h"
#include "platform/render/render_texture.h"
#include "platform/scene/transform.h"

namespace platform {
namespace {
struct Cameras {
  std::vector<Ref<Camera>> running;
  Ref<Camera> atWork;
};

// Zero if the two are parallel, which `PointAt` uses to see whether its equations have a solution.
float Cross(Vector2 a, Vector2 b) { return a.x * b.y - a.y * b.x; }
}  // namespace

// Works nest: the camera that was at work before comes back when this one ends.
Camera::Work::Work(Camera& camera) : outer(std::exchange(Singleton<Cameras>().atWork, camera)) {}
Camera::Work::~Work() { Singleton<Cameras>().atWork = outer; }

Ref<Camera> Camera::Rendering() { return Singleton<Cameras>().atWork; }

const std::vector<Ref<Camera>>& Camera::Running() { return Singleton<Cameras>().running; }

// The list is in the order of enabling, so of several main cameras the one enabled first wins.
Ref<Camera> Camera::Main() {
  for (const Ref<Camera>& camera : Running()) {
    if (camera && camera->isMain) return camera;
  }
  return nullptr;
}

void Camera::OnEnabled() { Singleton<Cameras>().running.emplace_back(this); }

void Camera::OnDisabled() {
  std::erase(Singleton<Cameras>().running, Ref(this));
  RenderOnce();  // so that its target keeps what it saw last
}

void Camera::FinishCopy(const Component& source) {
  // The cast checks nothing, so the source has to be a camera.
  const auto& camera = static_cast<const Camera&>(source);
  aspect = camera.aspect;
  projection = camera.projection;
}

void Camera::RenderOnce() {
  if (!target || !Pictures::Instance().areWanted) return;
  for (Pass& pass : Shot::Take(*this)) {
    if (target) target->Draw(std::move(pass));  // what takes part may have changed it
  }
}

void Camera::DrawSquare(const Ref<Material>& material, int shaderPass) {
  Shot::Of(*this).Add(Pass::OfSquare(material, shaderPass));
}

Vector3 Camera::WorldToViewport(Vector3 point) const {
  const Placement& eye = GetTransform().GetWorldPlacement();
  const Vector3 seen = Inverse(eye.rotation) * (point - eye.position);
  const auto [x, y, z, w] = GetProjection() * WithW(seen, 1);
  // Dividing by `w` gives -1 to 1 across the view, which becomes 0 to 1. The depth is taken before
  // the projection, so it stays in metres.
  return w == 0 ? Vector3{0.5f, 0.5f, seen.z} : Vector3{(x / w + 1) / 2, (y / w + 1) / 2, seen.z};
}

Vector3 Camera::WorldToScreen(Vector3 point) const {
  const Rect view = GetPixelRect();
  const auto [x, y, depth] = WorldToViewport(point);
  return {view.x + x * view.width, view.y + y * view.height, depth};
}

Vector3 Camera::ScreenToWorld(Vector3 pixel) const {
  const Placement& eye = GetTransform().GetWorldPlacement();
  return eye.position + eye.rotation * PointAt({pixel.x, pixel.y}, pixel.z);
}

Ray Camera::ScreenToRay(Vector2 pixel) const {
  const Placement& eye = GetTransform().GetWorldPlacement();
  // Two points behind the same pixel, one metre apart in depth, give the direction for both
  // perspective and orthographic views.
  const Vector3 start = PointAt(pixel, nearPlane), next = PointAt(pixel, nearPlane + 1);
  return {eye.position + eye.rotation * start, eye.rotation * Unit(next - start)};
}

// In its own space. There `x` and `y` solve two linear equations, whatever the projection.
Vector3 Camera::PointAt(Vector2 pixel, float depth) const {
  const Rect view = GetPixelRect();
  if (view.width <= 0 || view.height <= 0) return {0, 0, depth};
  const Vector2 place{(pixel.x - view.x) / view.width * 2 - 1, (pixel.y - view.y) / view.height * 2 - 1};
  // How far a point misses the pixel, times its `w`. This is linear in the point, so the miss is x
  // * `perX` + y * `perY` + `ahead`, and has to be zero.
  const auto missBy = [place](Vector4 point) { return Vector2{point.x, point.y} - place * point.w; };
  const auto [right, up, forward, start] = GetProjection().columns;
  const Vector2 perX = missBy(right), perY = missBy(up), ahead = missBy(forward * depth + start);
  const float area = Cross(perX, perY);
  // Also turns away areas that are infinite, not a number or too tiny to divide by.
  if (!std::isnormal(area)) return {0, 0, depth};
  // Cramer's rule. If the projection keeps x and y and makes `w` the depth, a place of (0.5, 0) at
  // depth 10 gives `ahead` = (-5, 0), an area of 1 and the point (5, 0, 10).
  return {Cross(perY, ahead) / area, Cross(ahead, perX) / area, depth};
}

Rect Camera::GetView() const {
  // Clamps the edges, not the size: a viewport from -0.5 with a width of 1 leaves 0 to 0.5.
  const float left = Clamp01(viewport.x), bottom = Clamp01(viewport.y);
  const float right = Clamp01(viewport.x + viewport.width), top = Clamp01(viewport.y + viewport.height);
  return {left, bottom, std::max(0.0f, right - left), std::max(0.0f, top - bottom)};
}

Rect Camera::GetPixelRect() const {
  const Display& screen = Display::Instance();
  const auto width = static_cast<float>(target ? target->width : screen.width);
  const auto height = static_cast<float>(target ? target->height : screen.height);
  const Rect view = GetView();
  return {view.x * width, view.y * height, view.width * width, view.height * height};
}

float Camera::GetAspect() const {
  if (aspect) return *aspect;
  const Rect view = GetPixelRect();
  // A view without height gives 0 instead of a division by zero.
  return view.height > 0 ? view.width / view.height : 0;
}

Matrix Camera::GetProjection() const {
  if (projection) return *projection;
  return Lens{nearPlane, farPlane, fieldOfView, isOrthographic, orthographicSize, GetAspect()}
      .GetProjection();
}

Matrix Camera::GetWorldToCamera() const { return GetTransform().GetWorldToEye(); }
}  // namespace platform
