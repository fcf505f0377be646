#include "act/effects/act_visual_fx_bullet.h"

using namespace platform;

// Its height at the time t is startHeight + startSpeed * t + acceleration * t * t / 2, and it ends on that of
// the target.
void ACTVisualFxBullet::OnPlay() {
  startHeight = GetLocalPosition().y;
  const float distance = Length(GetWayOnMap());
  if (!(distance > 0 && speed > 0)) return;
  const Vector3 way = targetPosition - GetLocalPosition();
  const float seconds =
      (calcTargetLocation == ACTCalcTargetLocation::Custom ? Length(way) : distance) / speed;
  horizontalSpeed = distance / seconds;
  startSpeed = way.y / seconds - acceleration * seconds / 2;
}

void ACTVisualFxBullet::OnUpdate(float seconds) {
  FaceTarget();
  if (flyDelay > 0) {
    flyDelay -= seconds;
  } else if (!arrived && speed > 0) {
    Fly(seconds);
  }
}

Vector3 ACTVisualFxBullet::GetWayOnMap() const {
  const Vector3 way = targetPosition - GetLocalPosition();
  return {way.x, 0, way.z};
}

void ACTVisualFxBullet::FaceTarget() const {
  if (faceToTarget && GetShown()) GetShown()->LookAt(targetPosition);
}

// While it has no object it flies level.
void ACTVisualFxBullet::Fly(float seconds) {
  const Vector3 way = GetWayOnMap();
  const float step = horizontalSpeed * seconds;
  if (Length(way) <= step) return Arrive();

  flown += seconds;
  Vector3 position = GetLocalPosition() + Unit(way) * step;
  position.y = startHeight;
  if (Transform* transform = GetShown()) {
    position.y += startSpeed * flown + acceleration * flown * flown / 2;
    transform->LookAt(position);
  }
  SetLocalPosition(position);
}

void ACTVisualFxBullet::Arrive() {
  SetLocalPosition(targetPosition);
  arrived = true;
  RunLogged("the arrival of a bullet", [&] { std::exchange(callback, {})(targetPosition); });
  if (duration < 0 || GetPastTime() > duration) Stop();
}
