#include "platform/tween/position_tween.h"

#include "platform/scene/transform.h"
#include "platform/ui/ui_rect.h"

namespace platform {
Vector3 GetAnchoredPlace(SceneObject& object) {
  const Vector2 anchored = UiRect::Of(object).GetAnchoredPosition();
  return {anchored.x, anchored.y, object.GetTransform().GetLocalPosition().z};
}

void SetAnchoredPlace(SceneObject& object, Vector3 place) {
  Transform& transform = object.GetTransform();
  const Vector3 local = transform.GetLocalPosition();
  transform.SetLocalPosition({local.x, local.y, place.z});
  UiRect::Of(object).SetAnchoredPosition({place.x, place.y});
}

Vector3 PositionTween::GetValue() const {
  return isAnchored ? GetAnchoredPlace(GetOwner()) : GetTransform().GetLocalPosition();
}

void PositionTween::SetValue(Vector3 value) {
  if (isAnchored) return SetAnchoredPlace(GetOwner(), value);
  GetTransform().SetLocalPosition(value);
}
}  // namespace platform
