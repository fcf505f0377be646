#include "view/input/gestures/touch_rotate_motion.h"

#include <algorithm>
#include <cmath>

#include "platform/math/scalar.h"

namespace {
constexpr float MinPitch = -60, MaxPitch = 25;  // degrees
constexpr float Trembling = 1;                  // pixels, no farther is no drag
}  // namespace

TouchRotateMotion::TouchRotateMotion(const view::ScreenRegion& region, float degreesPerPixel)
    : region(region), degreesPerPixel(degreesPerPixel) {}

void TouchRotateMotion::OnStart() {
  isTouching = false;
  minPitch = MinPitch;
  maxPitch = MaxPitch;
}

void TouchRotateMotion::OnUpdate(const std::optional<Drag>& drag, Vector3 cameraAngles) {
  if (!drag) {
    End();
  } else if (isTouching) {
    Turn(drag->movement);
  } else if (drag->mayBegin && region.Contains(drag->position) && HasLeftItsPlace(drag->position)) {
    Begin(cameraAngles);
  }
}

// The limits widen for a camera that is beyond them, so that it need not jump.
void TouchRotateMotion::Begin(Vector3 cameraAngles) {
  isTouching = true;
  rotation = {platform::SignedDegrees(cameraAngles.x), cameraAngles.y, 0};
  minPitch = std::min(minPitch, rotation.x);
  maxPitch = std::max(maxPitch, rotation.x);
}

void TouchRotateMotion::Turn(Vector2 movement) {
  rotation.x = std::clamp(rotation.x - movement.y * degreesPerPixel, minPitch, maxPitch);
  rotation.y = std::fmod(rotation.y + movement.x * degreesPerPixel, 360.0f);
}

void TouchRotateMotion::End() {
  if (isTouching) firstPosition.reset();
  isTouching = false;
}

bool TouchRotateMotion::HasLeftItsPlace(Vector2 position) {
  if (!firstPosition) firstPosition = position;
  return Distance(*firstPosition, position) > Trembling;
}
