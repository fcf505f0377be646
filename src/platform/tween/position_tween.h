#pragma once

#include "platform/tween/vector_tween.h"

namespace platform {
// The anchored position of a UI object, with the z of its local position.
Vector3 GetAnchoredPlace(SceneObject& object);
void SetAnchoredPlace(SceneObject& object, Vector3 place);

// Moves its object by the local position.
class PositionTween final : public TweenOfKind<PositionTween> {
 public:
  bool isAnchored = false;  // by the anchored position instead

 private:
  Vector3 GetValue() const override;
  void SetValue(Vector3 value) override;
};
}  // namespace platform
