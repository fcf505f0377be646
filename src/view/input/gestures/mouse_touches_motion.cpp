#include "view/input/gestures/mouse_touches_motion.h"

#include <cmath>

#include "config/lookups/global_params_helper.h"
#include "foundation/system/engine_prop_utils.h"
#include "foundation/text/a10001.h"
#include "platform/input/axes.h"
#include "platform/input/mouse.h"
#include "platform/ui/pointers.h"
#include "view/input/control_modes.h"
#include "view/input/stick_states.h"

using namespace platform;

namespace {
struct WheelNames : foundation::Names<WheelNames> {
  const std::string MouseScrollWheel = Text(11040);  // an axis
};

constexpr view::ScreenRegion WholeScreen;

bool IsAStickInUse() {
  return ControlStickState::Instance().strength > 0 || SkillStickState::Instance().strength > 0;
}

// Over the interface the wheel scrolls lists.
float ReadWheel() {
  return Pointers::Instance().IsMouseOverUi() ? 0 : Axes::Get(WheelNames::Instance().MouseScrollWheel);
}
}  // namespace

MouseTouchesMotion::MouseTouchesMotion()
    : MouseTouchesMotion(global_params_helper::GetFloats<5>(GlobalParamId::mouse_camera_params)) {}

MouseTouchesMotion::MouseTouchesMotion(const std::array<float, 5>& params)
    : BaseTouchesMotion({.distance = params[2], .pitch = params[3]}, params[4]),
      speedPerAxis(params[0]),
      glideSeconds(params[1]) {}

void MouseTouchesMotion::UpdateScale() {
  const float axis = ReadWheel();
  if (!scale.IsTouching()) {
    if (axis == 0 || !WholeScreen.Contains(Mouse::Instance().GetPosition())) return;
    glide = {};
    scale.Begin();
  } else if (axis == 0 && EnginePropUtils::Now() >= glide.end) {
    return scale.End();
  }
  // A weaker turn the same way changes nothing.
  if (axis * glide.axis < 0 || std::abs(axis) > std::abs(glide.axis))
    glide = {axis, axis * speedPerAxis, EnginePropUtils::Now() + glideSeconds};
  scale.ZoomTo(scale.GetView().distance - glide.speed);
}

std::optional<TouchRotateMotion::Drag> MouseTouchesMotion::FindDrag() {
  const Mouse& mouse = Mouse::Instance();
  if (!mouse.IsHeld(static_cast<size_t>(view::GetMouseClickMode()))) return std::nullopt;
  const Vector2 movement = mouse.GetPosition() - lastPosition;
  lastPosition = mouse.GetPosition();
  return TouchRotateMotion::Drag{.position = lastPosition,
                                 .movement = movement,
                                 .mayBegin = !IsAStickInUse() && !Pointers::Instance().IsMouseOverUi()};
}
