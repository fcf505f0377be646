#include "act/effects/act_visual_fx_bullet.h"

#include "platform/math/level.h"

using namespace platform;

// Its height at the time t is start.y + startSpeed * t + acceleration * t * t / 2, and it ends on that of the
// target. Right above or below that it needs no time.
void ACTVisualFxBullet::OnPlay() {
  start = GetLocalPosition();
  const Vector3 way = targetPosition - start;
  const float distance = Length(Level(way));
  if (!(distance > 0 && speed > 0)) return;
  flightTime = (calcTargetLocation == ACTCalcTargetLocation::Custom ? Length(way) : distance) / speed;
  startSpeed = way.y / flightTime - acceleration * flightTime / 2;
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

// While it has no object it flies level.
void ACTVisualFxBullet::Fly(float seconds) {
  flown += seconds;
  if (flown >= flightTime) return Arrive();

  Vector3 position = Lerp(start, targetPosition, flown / flightTime);
  position.y = start.y;
  if (Transform* transform = GetShown()) {
    position.y += startSpeed * flown + acceleration * flown * flown / 2;
    transform->LookAt(position);
  }
  SetLocalPosition(position);
}

// Anew in each frame, until its time is over.
void ACTVisualFxBullet::Arrive() {
  SetLocalPosition(targetPosition);
  RunLogged("the arrival of a bullet", [&] { std::exchange(callback, {})(targetPosition); });
  if (duration < 0) Stop();
}
