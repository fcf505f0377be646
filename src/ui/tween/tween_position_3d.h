#pragma once

#include "platform/tween/position_tween.h"

// Moves its UI object by the anchored position, and in depth.
class TweenPosition3D final : public platform::TweenOfKind<TweenPosition3D> {
 private:
  platform::Vector3 GetValue() const override { return platform::GetAnchoredPlace(GetOwner()); }
  void SetValue(platform::Vector3 value) override { platform::SetAnchoredPlace(GetOwner(), value); }
};
