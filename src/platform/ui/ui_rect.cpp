/*
 * Computes a rectangle from its parent's: the anchors span a part of the parent, the size delta is
 * added to that span, and the pivot is the point of the rectangle that the transform's position
 * marks. Setters store a field and call `Update`; `Place` derives the origin and the rectangle
 * from the outer one. The anchored position isn't stored alone but read back from the transform,
 * relative to `origin`. The remaining methods convert between screen, world and the rectangle's
 * plane.
 */
#include "platform/ui/ui_rect.h"

#include <cmath>

#include "platform/ui/layout/layout_group.h"

namespace platform {
namespace {
// The least part of its area that a plane must show to the screen.
constexpr float LeastFacing = 1e-5f;
}  // namespace

UiRect& UiRect::Of(SceneObject& object) {
  if (!On(object)) object.Add<UiRect>();
  UiRect* const rect = On(object);  // also if a hook has destroyed the object meanwhile
  if (!rect) NullRef::Raise();
  return *rect;
}

// A position that was written comes back exactly, which the difference alone would not do.
Vector2 UiRect::GetAnchoredPosition() const {
  const Vector3 local = GetTransform().GetLocalPosition();
  // Each axis is checked by itself. With origin 1000 and written 0.1 the float sum less 1000 is
  // about 0.09998, so the written 0.1 is returned as long as nobody has moved the transform.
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

// It doesn't ask for the present size, which a script may have made infinite.
void UiRect::SetSize(Vector2 size) {
  const Ref<SceneObject> parent = GetOwner().GetParent();
  const UiRect* const outer = parent ? On(*parent) : nullptr;
  const Vector2 room = outer ? outer->GetRect().Size() : Vector2();
  // Between anchors 0 and 1 in a parent 300 wide, a size of 200 needs a delta of -100. Without an
  // outer rectangle the room is zero and the delta is the size itself.
  SetSizeDelta(size - Scale(anchorMax - anchorMin, room));
}

void UiRect::FillParent() {
  SetAnchorMin({0, 0});
  SetAnchorMax({1, 1});
  SetSizeDelta({0, 0});
  SetAnchoredPosition({0, 0});
}

void UiRect::PlaceFromEdge(LayoutAxis axis, float distance, float size) {
  const auto part = PartOf(axis);
  const bool isWide = axis == LayoutAxis::Horizontal;
  const float edge = isWide ? 0 : 1;
  // Writes the fields directly, so that all three changes cost one `Update`, and none if nothing
  // differs.
  if (anchorMin.*part != edge || anchorMax.*part != edge || sizeDelta.*part != size) {
    anchorMin.*part = anchorMax.*part = edge;
    sizeDelta.*part = size;
    Update(Keep::Local);
  }
  Vector2 position = GetAnchoredPosition();
  // y runs upward, so the distance from the upper edge counts negative. With distance 10, size 100
  // and pivot 0.5 the place is 60 horizontally and -60 vertically.
  const float place = isWide ? distance + size * pivot.x : size * (pivot.y - 1) - distance;
  if (std::exchange(position.*part, place) != place) SetAnchoredPosition(position);
}

std::array<Vector3, 4> UiRect::GetWorldCorners() const {
  const Vector2 min = GetRect().Min(), max = GetRect().Max();
  const auto corner = [this](float x, float y) { return GetTransform().PointToWorld({x, y, 0}); };
  return {corner(min.x, min.y), corner(min.x, max.y), corner(max.x, max.y), corner(max.x, min.y)};
}

std::optional<Vector2> UiRect::ScreenToLocal(Vector2 screenPoint, Ref<Camera> camera) const {
  const Ray line = ScreenToLine(screenPoint, camera);
  const std::optional<Vector2> point = LineToLocal(line);
  if (!camera || !point) return point;
  // A line also meets planes behind the camera. Such a point lies against the ray's direction and
  // is refused; without a camera both sides count.
  const Vector3 way = GetTransform().PointToWorld({point->x, point->y, 0}) - line.origin;
  return Dot(way, line.direction) >= 0 ? point : std::nullopt;
}

// Solves pivot + x right + y up = origin + z direction, in the world.
std::optional<Vector2> UiRect::LineToLocal(const Ray& line) const {
  const auto [x, y, z, place] = GetTransform().GetLocalToWorld().columns;
  const Vector3 right = WithoutW(x), up = WithoutW(y);
  const Vector3 normal = Cross(right, up);
  const float facing = Dot(normal, line.direction);
  // Measured against the length of the normal, so the scale of the object doesn't matter. A plane
  // scaled to nothing has a zero normal and ends here too, before the division.
  if (std::abs(facing) <= LeastFacing * Length(normal)) return std::nullopt;
  const Vector3 offset = line.origin - WithoutW(place);
  // Cramer's rule for x and y; z is never needed.
  return Vector2{Dot(Cross(offset, up), line.direction), Dot(Cross(right, offset), line.direction)} / facing;
}

Ray UiRect::ScreenToLine(Vector2 screenPoint, Ref<Camera> camera) {
  return camera ? camera->ScreenToRay(screenPoint) : Ray{{screenPoint.x, screenPoint.y, 0}, Vector3::Forward};
}

void UiRect::Change(Vector2& field, Vector2 value) {
  field = value;
  Update(Keep::Local);
}

Rect UiRect::Place(Rect outer, Keep keep) {
  // Read before `origin` changes, since it is relative to the old one.
  const Vector2 anchored = GetAnchoredPosition();
  const Vector2 span = anchorMax - anchorMin;
  // In a parent from 0 to 400 with anchors 0.25 and 0.75 and pivot 0.5, the origin is 200. A size
  // delta of 20 then gives size 220 and a corner at -110.
  origin = outer.Min() + Scale(anchorMin + Scale(span, pivot), outer.Size());
  if (keep == Keep::Local) SetAnchoredPosition(anchored);

  const Vector2 size = Scale(span, outer.Size()) + sizeDelta;
  const Vector2 corner = Vector2() - Scale(pivot, size);  // a negation would give scripts "-0"
  if (size != GetRect().Size()) Layout::NoteResize(*this);
  return {corner.x, corner.y, size.x, size.y};
}

void UiRect::OnChildrenChanged() {
  if (controller && controller.As<LayoutGroup>()) Layout::Mark(GetOwner());
}
}  // namespace platform
