#include "view/input/gestures/finger_touches_motion.h"

#include <cmath>

#include "config/lookups/global_params_helper.h"
#include "view/input/gestures/free_fingers.h"

using namespace platform;

namespace {
bool HasMoved(const Touch& touch) { return touch.movement != Vector2(); }
}  // namespace

FingerTouchesMotion::FingerTouchesMotion()
    : FingerTouchesMotion(global_params_helper::GetFloats<5>(GlobalParamId::touches_camera_params)) {}

FingerTouchesMotion::FingerTouchesMotion(const std::array<float, 5>& params)
    : BaseTouchesMotion({.distance = params[1], .pitch = params[2]}, params[3]),
      distancePerPixel(params[0]),
      leastMovement(params[4]) {
  FreeFingers::Instance();  // must see every finger come
}

void FingerTouchesMotion::UpdateScale() {
  const auto [first, second] = FreeFingers::Instance().FindTwo();
  if (!second) return scale.End();
  if (!HasMoved(*first) && !HasMoved(*second)) return;

  const std::array fingers{first->fingerId, second->fingerId};
  const float spread = Distance(first->position, second->position);
  if (scale.IsTouching() && pinch.fingers == fingers)
    return scale.ZoomTo(pinch.distance + (spread - pinch.spread) * distancePerPixel);

  // A third finger that takes over for one that has left zooms on from here.
  if (!scale.IsTouching() && !(region.Contains(first->position) && region.Contains(second->position))) return;
  pinch = {fingers, spread, scale.GetView().distance};
  scale.Begin();
}

std::optional<TouchRotateMotion::Drag> FingerTouchesMotion::FindDrag() {
  const auto [finger, another] = FreeFingers::Instance().FindTwo();
  if (!finger || another) return std::nullopt;
  return TouchRotateMotion::Drag{.position = finger->position,
                                 .movement = finger->movement,
                                 .mayBegin = std::abs(finger->movement.x) >= leastMovement};
}
