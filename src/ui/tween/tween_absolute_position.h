#pragma once

#include "platform/scene/transform.h"
#include "platform/tween/vector_tween.h"

// Moves its object through the world.
class TweenAbsolutePosition final : public platform::TweenOfKind<TweenAbsolutePosition> {
 private:
  platform::Vector3 GetValue() const override { return GetTransform().GetPosition(); }
  void SetValue(platform::Vector3 value) override { GetTransform().SetPosition(value); }
};
