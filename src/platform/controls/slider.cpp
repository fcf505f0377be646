#include "platform/controls/slider.h"

#include <algorithm>

namespace platform {
// While the limits are crossed, as between the calls that set both, only the minimum is left.
float Slider::Limit(float input) const {
  const float near = std::max(std::min(input, maxValue), minValue);
  return wholeNumbers ? RoundEven(near) : near;
}

// 0 / 0 of a slider without a way counts as 0.
float Slider::GetHandleStart() const { return Clamp01((GetValue() - minValue) / (maxValue - minValue)); }

const SceneObject& Slider::GetTrack() const {
  const Ref<SceneObject> parent = fill && !GetHandleObject() ? fill->GetParent() : nullptr;
  return parent ? *parent : SlidingControl::GetTrack();
}

void Slider::Show() const {
  SlidingControl::Show();
  if (fill) PlaceAlong(*fill, GetDirection(), 0, GetHandleStart());
}
}  // namespace platform
