#include "ui/scroll/vorn_draggable.h"

#include <algorithm>

#include "foundation/log/logger_helper.h"
#include "ui/widgets/ui_resize.h"

using namespace platform;

void VornDraggable::MoveTo(Vector2 v) {
  if (!dragRoot) return;
  SceneObject& moved = dragRoot->GetOwner();
  const Ref<PositionTween> tween = moved.GetOrAdd<PositionTween>();
  tween->isAnchored = true;
  tween->GoTo({v.x, v.y, moved.GetTransform().GetLocalPosition().z});
}

void VornDraggable::OnFirstFrame() {
  if (!dragRoot) LoggerHelper::Error(foundation::WithoutStack("dragRoot == null"));
}

void VornDraggable::OnDragged(const Pointer& pointer) {
  lastMovement = pointer.movement;
  if (!dragRoot) return;
  const Vector2 way = lastMovement / UIResize::Shared().scale;
  const Vector2 along = isHorizon ? Vector2{way.x, 0} : Vector2{0, way.y};
  dragRoot->SetAnchoredPosition(dragRoot->GetAnchoredPosition() + along);
}

void VornDraggable::OnDragEnded(const Pointer&) {
  OnDragDone(lastMovement);
  if (isNeedCorrect && dragRoot) Correct();
}

void VornDraggable::Correct() {
  const Vector2 place = dragRoot->GetAnchoredPosition();
  // Not `clamp`, since a layout may have its limits the wrong way round.
  const auto limit = [](float value, float low, float high) {
    return value < low ? low : std::min(value, high);
  };
  const Vector2 inside =
      isHorizon ? Vector2{limit(place.x, minX, maxX), place.y} : Vector2{place.x, limit(place.y, minY, maxY)};
  if (inside != place) MoveTo(inside);
}
