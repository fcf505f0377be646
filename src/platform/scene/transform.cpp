/*
 * Places an object relative to its parent and derives its world placement from that. The local
 * placement is what is stored; setters in world space convert to it through the parent and end in
 * a local setter. Each change runs `MarkStale`, which spreads down the tree, and `WorkOutWorld`
 * later rebuilds the cached matrix and placement from the parent's. Euler angles are remembered
 * beside the rotation, so that they can be read back as written.
 */
#include "platform/scene/transform.h"

#include <utility>

#include "platform/math/scalar.h"
#include "platform/scene/scene_object.h"

namespace platform {
namespace {
// A scale of 0 cannot be undone, and gives 0.
Vector3 Unscale(Vector3 vector, Vector3 scale) {
  const auto divide = [](float part, float by) { return by == 0 ? 0 : part / by; };
  return {divide(vector.x, scale.x), divide(vector.y, scale.y), divide(vector.z, scale.z)};
}

// How much the matrix stretches each axis of the rotation, along that axis.
Vector3 StretchOf(const Matrix& matrix, Quaternion rotation) {
  // Projecting the transformed axis on the rotated one keeps the signed length along it and drops
  // any shear. With no rotation and a scale of 2 on x, Right becomes (2, 0, 0) and gives 2.
  const auto along = [&](Vector3 axis) { return Dot(matrix.TransformDirection(axis), rotation * axis); };
  return {along(Vector3::Right), along(Vector3::Up), along(Vector3::Forward)};
}

bool IsZero(Vector3 direction) { return Unit(direction) == Vector3::Zero; }
// The comparison is exact on purpose: it asks whether this is the very rotation that was
// remembered, not a similar one.
bool AreSame(Quaternion a, Quaternion b) { return a.x == b.x && a.y == b.y && a.z == b.z && a.w == b.w; }
}  // namespace

void Transform::SetLocalPlacement(const Placement& placement) {
  local = {placement.position, Unit(placement.rotation), placement.scale};
  MarkStale();
}

void Transform::SetLocalPosition(Vector3 position) {
  local.position = position;
  MarkStale();
}

void Transform::SetLocalRotation(Quaternion rotation) {
  local.rotation = Unit(rotation);
  MarkStale();
}

void Transform::SetLocalScale(Vector3 scale) {
  local.scale = scale;
  MarkStale();
}

void Transform::SetPosition(Vector3 position) {
  const Transform* parent = GetParent();
  SetLocalPosition(parent ? parent->PointToLocal(position) : position);
}

void Transform::SetRotation(Quaternion rotation) {
  const Transform* parent = GetParent();
  // World rotation is the parent's times the local one, so the parent's is undone from the left.
  // Under a parent turned 30 degrees about y, a wanted 90 becomes a local 60.
  SetLocalRotation(parent ? Inverse(parent->GetRotation()) * Unit(rotation) : rotation);
}

void Transform::SetLocalEulerAngles(Vector3 angles) {
  SetLocalRotation(Quaternion::FromEuler(angles));
  Remember(angles, local.rotation);
}

void Transform::SetEulerAngles(Vector3 angles) {
  SetRotation(Quaternion::FromEuler(angles));
  // The rotation is read back because the way through the parent may round it, and `AnglesOf`
  // needs an exact match.
  Remember(angles, GetRotation());
}

void Transform::SetForward(Vector3 direction) {
  if (!IsZero(direction)) SetRotation(Quaternion::Look(direction));
}

void Transform::Move(Vector3 distance, Space space) {
  SetPosition(GetPosition() + (space == Space::Own ? DirectionToWorld(distance) : distance));
}

void Transform::Rotate(Vector3 angles, Space space) {
  const Quaternion turn = Quaternion::FromEuler(angles);
  // Multiplying from the right turns about the object's own axes, from the left about those of the
  // world.
  if (space == Space::Own) return SetLocalRotation(local.rotation * turn);
  SetRotation(turn * GetRotation());
}

void Transform::RotateAround(Vector3 point, Vector3 axis, float degrees) {
  const Quaternion turn = Quaternion::AngleAxis(degrees, axis);
  // The offset from the point is turned, and then the object itself. Half a turn about y through
  // (1, 0, 0) takes (2, 0, 0) to the origin.
  SetPosition(point + turn * (GetPosition() - point));
  SetRotation(turn * GetRotation());
}

Vector3 Transform::PointToLocal(Vector3 point) const {
  // The outermost parent is undone first, then each level down to this one. With position (10, 0,
  // 0), scale 2 and no rotation, (14, 0, 0) becomes (2, 0, 0).
  if (const Transform* parent = GetParent()) point = parent->PointToLocal(point);
  return Unscale(Inverse(local.rotation) * (point - local.position), local.scale);
}

void Transform::WorkOutWorld() const {
  const bool isEven = local.scale.x == local.scale.y && local.scale.y == local.scale.z;
  world = {local, Matrix::Compose(local.position, local.rotation, local.scale), isEven};
  isStale = GetOwner().destroyed;  // its parent no longer tells it of changes
  const Transform* parent = GetParent();
  if (!parent) return;

  const World& outer = parent->GetWorld();
  Placement& placement = world.placement;
  world.matrix = outer.matrix * world.matrix;
  world.isEven = isEven && outer.isEven;
  placement.position = outer.matrix.TransformPoint(local.position);
  placement.rotation = outer.placement.rotation * local.rotation;
  // Under an even scale the factors simply multiply: (1, 2, 3) below 2 gives (2, 4, 6). An uneven
  // one can shear a rotated child, so the stretch is read from the matrix.
  placement.scale =
      outer.isEven ? local.scale * outer.placement.scale.x : StretchOf(world.matrix, placement.rotation);
}

void Transform::MarkStale() {
  // If this is stale, so is everything below, because working out a child works out its parent
  // first. Listeners therefore hear of a run of changes once, until the placement is read again.
  if (std::exchange(isStale, true)) return;
  if (isWatched) TellMoved();
  for (const auto& child : GetOwner().children) child->GetTransform().MarkStale();
}

void Transform::TellMoved() {
  for (const auto& component : GetOwner().components) {
    if (component->componentClass->hearsMoves) component->OnMoved();
  }
}

const Transform* Transform::GetParent() const {
  const SceneObject* parent = GetOwner().parent;
  return parent ? &parent->GetTransform() : nullptr;
}

void Transform::SetWorldPlacement(const Placement& placement) {
  SetPosition(placement.position);
  SetRotation(placement.rotation);
  // With a scale of one, the world scale shows what the parents contribute, and dividing by it
  // gives the local scale. Under a parent of scale 2, a wanted 6 becomes 3. The rotation must be
  // set before, as the stretch is measured along its axes.
  SetLocalScale(Vector3::One);
  SetLocalScale(Unscale(placement.scale, GetWorldScale()));
}

void Transform::CopyFrom(const Transform& source) {
  SetLocalPlacement(source.local);
  written = source.written;
}

void Transform::PointAxis(Vector3 axis, Vector3 direction) {
  if (!IsZero(direction)) SetRotation(Quaternion::FromTo(axis, direction));
}

void Transform::Remember(Vector3 angles, Quaternion rotation) {
  const Vector3 wrapped = {WrapDegrees(angles.x), WrapDegrees(angles.y), WrapDegrees(angles.z)};
  // Angles with a steeper x are not kept: 45 or 300 stays, while 120 is dropped and reading falls
  // back on `ToEuler`.
  const bool isNearLevel = wrapped.x <= 90 || wrapped.x >= 270;
  written = isNearLevel ? std::optional(WrittenAngles{wrapped, rotation}) : std::nullopt;
}

Vector3 Transform::AnglesOf(Quaternion rotation) const {
  // Other setters need not clear `written`: once the rotation differs, the remembered angles no
  // longer match and are ignored.
  return written && AreSame(written->rotation, rotation) ? written->angles : ToEuler(rotation);
}

Matrix Transform::GetWorldToEye() const {
  const Placement& eye = GetWorldPlacement();
  const Quaternion back = Inverse(eye.rotation);
  // This undoes the eye's position and rotation but leaves out its scale. For an unturned eye at
  // (0, 0, 5), the point (0, 0, 8) becomes (0, 0, 3).
  return Matrix::Compose(back * -eye.position, back, Vector3::One);
}
}  // namespace platform
