#include "view/input/gestures/base_touches_motion.h"

#include "config/lookups/global_params_helper.h"
#include "engine/core/constants/platform_helper.h"
#include "view/input/gestures/finger_touches_motion.h"
#include "view/input/gestures/mouse_touches_motion.h"

namespace {
view::ScreenRegion ReadRegion() {
  const auto [top, right, bottom, left] =
      global_params_helper::GetFloats<4>(GlobalParamId::touches_camera_screen_region);
  return {top, right, bottom, left};
}
}  // namespace

std::unique_ptr<BaseTouchesMotion> BaseTouchesMotion::Make() {
  if (PlatformHelper::InTouchPlatform()) return std::make_unique<FingerTouchesMotion>();
  return std::make_unique<MouseTouchesMotion>();
}

BaseTouchesMotion::BaseTouchesMotion(TouchScaleMotion::View nearest, float degreesPerPixel)
    : region(ReadRegion()), scale(nearest), rotate(region, degreesPerPixel) {}

void BaseTouchesMotion::OnStart(TouchScaleMotion::View farthest, bool keepScale) {
  scale.OnStart(farthest, keepScale);
  rotate.OnStart();
}

void BaseTouchesMotion::LetGo() {
  scale.End();
  rotate.End();
}

void BaseTouchesMotion::OnUpdate(platform::Vector3 cameraAngles) {
  UpdateScale();
  rotate.OnUpdate(FindDrag(), cameraAngles);
}
