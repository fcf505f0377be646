#include "ui/models/model_drag_component.h"

#include <utility>

#include "platform/ui/ui_rect.h"

using namespace platform;

void ModelDragComponent::OnCreated() {
  xButtonHitArea = GetOwner().GetOrAdd<XButtonHitArea>();
  xButtonHitArea->takesHits = takesHits;
}

void ModelDragComponent::SetTakesHits(bool on) {
  takesHits = on;
  if (xButtonHitArea) xButtonHitArea->takesHits = on;
}

void ModelDragComponent::OnDragBegan(const Pointer& pointer) {
  finger = pointer.id;
  lastPoint = GetPoint(pointer);
}

void ModelDragComponent::OnDragged(const Pointer& pointer) {
  if (!lastPoint || pointer.id != finger) return;
  const std::optional<Vector2> point = GetPoint(pointer);
  if (!point) return;
  const float way = point->x - std::exchange(lastPoint, point)->x;
  if (dragable && model) model->GetTransform().Rotate({0, -way * ROTE_SPEED, 0});
}

std::optional<Vector2> ModelDragComponent::GetPoint(const Pointer& pointer) const {
  const UiRect* const rect = UiRect::On(GetOwner());
  return rect ? rect->ScreenToLocal(pointer.position, pointer.pressCamera) : std::nullopt;
}
