/*
 * Compares graphics by camera, then by sorting order, then by their place in the tree. The first
 * two are read once when a DrawOrder is made, while the tree is walked only if both are equal.
 */
#include "platform/ui/draw_order.h"

#include "platform/ui/canvas.h"
#include "platform/ui/graphic.h"

namespace platform {
namespace {
int CountParents(const SceneObject& object) {
  int count = 0;
  for (Ref<SceneObject> above = object.GetParent(); above; above = above->GetParent()) ++count;
  return count;
}

Ref<SceneObject> GoUp(Ref<SceneObject> object, int steps) {
  while (steps-- > 0) object = object->GetParent();
  return object;
}

// Compares two children of one parent, or two roots.
bool IsElder(Ref<SceneObject> one, Ref<SceneObject> other) {
  // Roots have no common list of children to search, so their ids decide.
  const Ref<SceneObject> parent = one->GetParent();
  if (!parent) return one->GetInstanceId() < other->GetInstanceId();
  for (int i = 0;; ++i) {
    const Ref<SceneObject> child = parent->GetChild(i);
    // Whichever of the two turns up first is the elder. The loop has no other end, so both must be
    // children of this parent.
    if (child == one || child == other) return child == one;
  }
}

// Brings both to the same depth, then climbs in step until the parents match. At depths 5 and 3,
// `one` goes up 2 and `other` stays, since GoUp ignores negative steps.
bool StandsBefore(SceneObject& one, SceneObject& other) {
  const int depth = CountParents(one), otherDepth = CountParents(other);
  Ref<SceneObject> a = GoUp(one, depth - otherDepth), b = GoUp(other, otherDepth - depth);
  // They meet at once only if one lies above the other or they are the same; the upper one is
  // drawn first.
  if (a == b) return depth < otherDepth;
  while (a->GetParent() != b->GetParent()) a = a->GetParent(), b = b->GetParent();
  return IsElder(a, b);
}
}  // namespace

DrawOrder::CameraPlace DrawOrder::GetPlace(Ref<Camera> camera) {
  // False sorts before true, so the first field puts canvases without a camera last, and the
  // second puts the main camera before the others.
  if (!camera) return {true, false, 0};
  return {false, !camera->isMain, camera->GetInstanceId()};
}

// There must be a running canvas over the graphic, as the result is dereferenced unchecked.
DrawOrder::DrawOrder(Graphic& graphic) : DrawOrder(graphic, *Canvas::Over(graphic.GetOwner())) {}

DrawOrder::DrawOrder(Graphic& graphic, const Canvas& canvas)
    : cameraPlace(GetPlace(canvas.GetCameraInForce())),
      sortingOrder(canvas.GetOrderInForce()),
      graphic(&graphic) {}

bool DrawOrder::operator<(const DrawOrder& other) const {
  if (cameraPlace != other.cameraPlace) return cameraPlace < other.cameraPlace;
  if (sortingOrder != other.sortingOrder) return sortingOrder < other.sortingOrder;
  SceneObject &owner = graphic->GetOwner(), &otherOwner = other.graphic->GetOwner();
  // The tree can't tell two graphics of one object apart, so their ids do.
  if (&owner == &otherOwner) return graphic->GetInstanceId() < other.graphic->GetInstanceId();
  return StandsBefore(owner, otherOwner);
}
}  // namespace platform
