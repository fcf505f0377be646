#include "act/effects/act_visual_fx_bullet.h"

#include "platform/math/level.h"

using namespace platform;

// The height at the time t is start.y + startSpeed * t - acceleration * t² / 2. The start speed is chosen so
// that the bullet ends at the height of the target. If the target is right above or below, the flight takes
// no time.
void ACTVisualFxBullet::OnPlay() {
  start = GetLocalPosition();
  const Vector3 way = targetPosition - start;
  const float distance = Length(Level(way));
  if (!(distance > 0 && speed > 0)) return;
  flightTime = (calcTargetLocation == ACTCalcTargetLocation::Custom ? Length(way) : distance) / speed;
  startSpeed = way.y / flightTime + acceleration * flightTime / 2;
}

void ACTVisualFxBullet::OnUpdate(float seconds) {
  FaceTarget();
  if (flyDelay > 0) {
    flyDelay -= seconds;
  } else if (speed > 0) {
    Fly(seconds);
  }
}

void ACTVisualFxBullet::FaceTarget() const {
  if (faceToTarget && GetShown()) GetShown()->LookAt(targetPosition);
}

// The arc is only drawn: a bullet whose object has not come yet stays at the height of the start.
void ACTVisualFxBullet::Fly(float seconds) {
  flown += seconds;
  if (flown >= flightTime) return Arrive();

  Vector3 position = Lerp(start, targetPosition, flown / flightTime);
  position.y = start.y;
  if (Transform* transform = GetShown()) {
    position.y += startSpeed * flown - acceleration * flown * flown / 2;
    transform->LookAt(position);
  }
  SetLocalPosition(position);
}

// Runs in each frame from the arrival to the end of the duration, but calls back only once.
void ACTVisualFxBullet::Arrive() {
  SetLocalPosition(targetPosition);
  RunLogged("the arrival of a bullet", [&] { std::exchange(callback, {})(targetPosition); });
  if (duration < 0) Stop();
}
