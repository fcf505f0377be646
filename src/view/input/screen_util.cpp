#include "view/input/screen_util.h"

#include <algorithm>

#include "foundation/events/event_dispatcher.h"
#include "foundation/events/event_names.h"
#include "platform/core/display.h"

namespace {
constexpr int FramesBetweenLooks = 30;

bool IsBetween(double value, double from, double to) { return value > from && value < to; }
}  // namespace

float ScreenUtil::screenScale() {
  return std::min(static_cast<float>(ScreenWidth()) / PANEL_WIDTH,
                  static_cast<float>(ScreenHeight()) / PANEL_HEIGHT);
}

bool ScreenUtil::CanSlide(platform::Vector2 point) {
  const double x = point.x / screenScale(), y = point.y / screenScale();
  return IsBetween(x, PANEL_WIDTH * 0.25, PANEL_WIDTH * 0.8) &&
         IsBetween(y, PANEL_HEIGHT * 0.2, PANEL_HEIGHT * 0.8);
}

void ScreenUtil::OnFrame() {
  if (framesToSkip > 0) {
    --framesToSkip;
    return;
  }
  framesToSkip = FramesBetweenLooks;
  const platform::Display& display = platform::Display::Instance();
  if (display.width == ScreenWidth() && display.height == ScreenHeight()) return;
  ScreenUtils::Instance() = {display.width, display.height};
  EventDispatcher::TriggerEvent(ScreenEvents::Instance().ON_SCREEN_RESIZE, screenScale());
}
