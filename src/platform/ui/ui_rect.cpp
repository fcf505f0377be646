#include "platform/ui/ui_rect.h"

#include <cmath>

namespace platform {
namespace {
// Of its area, the least part that a plane must show to the screen.
constexpr float LeastFacing = 1e-5f;
}  // namespace

UiRect& UiRect::Of(SceneObject& object) {
  const Ref<UiRect> rect = object.Get<UiRect>();
  return rect ? *rect : *object.Add<UiRect>();
}

// What was written comes back exactly, which the difference alone would not do.
Vector2 UiRect::GetAnchoredPosition() const {
  const Vector3 local = GetTransform().GetLocalPosition();
  const Vector2 placed = origin + written;
  return {local.x == placed.x ? written.x : local.x - origin.x,
          local.y == placed.y ? written.y : local.y - origin.y};
}

void UiRect::SetAnchoredPosition(Vector2 position) {
  written = position;
  const Vector2 placed = origin + written;
  Transform& transform = GetTransform();
  transform.SetLocalPosition({placed.x, placed.y, transform.GetLocalPosition().z});
}

std::array<Vector3, 4> UiRect::GetWorldCorners() const {
  const Vector2 min = GetRect().Min(), max = GetRect().Max();
  const auto corner = [this](float x, float y) { return GetTransform().PointToWorld({x, y, 0}); };
  return {corner(min.x, min.y), corner(min.x, max.y), corner(max.x, max.y), corner(max.x, min.y)};
}

// Solves pivot + x right + y up = screen point, in x and y of the world.
std::optional<Vector2> UiRect::ScreenToLocal(Vector2 screenPoint) const {
  const Matrix toWorld = GetTransform().GetLocalToWorld();
  const Vector3 right = toWorld.TransformDirection(Vector3::Right),
                up = toWorld.TransformDirection(Vector3::Up);
  const Vector3 normal = Cross(right, up);
  if (std::abs(normal.z) <= LeastFacing * Length(normal)) return std::nullopt;
  const Vector3 offset = Vector3{screenPoint.x, screenPoint.y, 0} - toWorld.TransformPoint(Vector3::Zero);
  return Vector2{Cross(offset, up).z / normal.z, Cross(right, offset).z / normal.z};
}

void UiRect::Change(Vector2& field, Vector2 value) {
  field = value;
  Update(Keep::Local);
}

Rect UiRect::Place(Rect outer, Keep keep) {
  const Vector2 anchored = GetAnchoredPosition();
  const Vector2 span = anchorMax - anchorMin;
  origin = outer.Min() + Scale(anchorMin + Scale(span, pivot), outer.Size());
  if (keep == Keep::Local) SetAnchoredPosition(anchored);

  const Vector2 size = Scale(span, outer.Size()) + sizeDelta;
  const Vector2 corner = Vector2() - Scale(pivot, size);  // a negation would give scripts "-0"
  return {corner.x, corner.y, size.x, size.y};
}
}  // namespace platform
