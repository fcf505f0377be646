#pragma once

#include "platform/scene/transform.h"
#include "platform/tween/vector_tween.h"

namespace platform {
// Makes its object larger or smaller, by the local scale.
class ScaleTween final : public TweenOfKind<ScaleTween> {
 private:
  Vector3 GetValue() const override { return GetTransform().GetLocalScale(); }
  void SetValue(Vector3 value) override { GetTransform().SetLocalScale(value); }
};
}  // namespace platform
