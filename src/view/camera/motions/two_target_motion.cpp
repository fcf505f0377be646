#include "view/camera/motions/two_target_motion.h"

#include <algorithm>
#include <cmath>

#include "config/lookups/global_params_helper.h"
#include "engine/core/utilities/screen_utils.h"
#include "foundation/system/engine_prop_utils.h"
#include "platform/math/level.h"
#include "platform/math/scalar.h"
#include "view/camera/camera_target_proxy.h"
#include "view/camera/motion_parts.h"
#include "view/camera/vorn_main_camera.h"

using namespace platform;

namespace {
constexpr float SideBand = 1.0f / 6;   // of the screen's width
constexpr float LeastFarDistance = 2;  // metres; a nearer target leaves the view alone while it is behind
constexpr float FullTiltHeight = 2;    // metres
}  // namespace

TwoTargetMotion::TwoTargetMotion(VornMainCamera& mainCamera)
    : BaseCameraMotion(mainCamera), params(ReadParams()) {}

TwoTargetMotion::Params TwoTargetMotion::ReadParams() {
  const auto values = global_params_helper::GetFloats<11>(GlobalParamId::lock_two_rotate_rate);
  return {.sideRate = values[0],
          .tiltRate = values[1],
          .minPitch = values[2],
          .maxPitch = values[3],
          .offScreenRate = values[4],  // nothing uses the next one
          .nearRate = values[6],
          .fullTurnAngle = values[7],
          .turnRate = values[8],
          .backTurnAngle = values[9],
          .backTurnRate = values[10]};
}

void TwoTargetMotion::Start() {
  rotation = camera.GetLocalEulerAngles();
  distance = data.targetDistance;
  lastToLock = Vector3::Zero;
  if (data.rotationDuration <= 0 || data.distanceDuration <= 0) OnUpdate();
}

void TwoTargetMotion::OnUpdate() {
  StepStretch();
  data.focusPoint = data.GetTargetPosition();
  const Ref<Transform> player = CameraTargetProxy::instance().GetTargetTransform();
  if (player && data.lockTarget) KeepInView(player->GetPosition(), data.lockTarget->GetPosition());
  view::PlaceOnOrbit(camera, data.focusPoint, rotation, distance + stretch.offset);
  view::PullBeforeWall(camera, data.focusPoint);
}

void TwoTargetMotion::Stretch(float offset, float speed, float duration) {
  stretch = {offset, speed, EnginePropUtils::Now() + duration, stretch.offset};
}

// The camera moves away at an even pace, and comes back at once.
void TwoTargetMotion::StepStretch() {
  auto& [goal, speed, endTime, offset] = stretch;
  const int sign = Sign3(goal);
  if (std::abs(goal) > std::abs(offset) || sign != Sign3(offset)) offset += sign * speed * deltaTime();
  if (EnginePropUtils::Now() > endTime) stretch = {};
}

void TwoTargetMotion::KeepInView(Vector3 player, Vector3 lockPoint) {
  lockPointSP = mainCamera.cameraCom().WorldToScreen(lockPoint);
  playerViewSP = mainCamera.cameraCom().WorldToScreen(player);
  const Vector3 toLock = lockPoint - player;
  rotation.y += TurnSpeed(toLock) * EnginePropUtils::Instance().deltaTime;
  if (lastToLock != Vector3::Zero && lastToLock.y != toLock.y) rotation.x = Tilt(toLock);
  rotation.x = std::max(params.minPitch, std::min(SignedDegrees(rotation.x), params.maxPitch));
  lastToLock = toLock;
}

// In degrees per second.
float TwoTargetMotion::TurnSpeed(Vector3 toLock) {
  const auto [width, height] = ScreenUtils::GetSize();
  const auto [x, y, depth] = lockPointSP;
  const float left = width * SideBand, right = width - left;
  if (x <= 0 || x >= width || y <= 0 || y >= height)
    return TurnTowards(toLock, offScreen, params.offScreenRate);
  if (x > right) return (x - right) * params.sideRate;
  if (x < left) return (x - left) * params.sideRate;
  if (depth < playerViewSP.z) return TurnTowards(toLock, near, params.nearRate);
  return TurnAlong(toLock);
}

float TwoTargetMotion::TurnTowards(Vector3 toLock, Side& side, float rate) const {
  // The steeper the camera looks, the shorter is this vector, and the side depends on that.
  const Vector3 ahead = Level(camera.GetForward());
  const Vector3 way = Level(toLock), right = CameraTargetProxy::instance().GetTransform().GetRight();
  return side.Next(Sign3(Dot(Unit(way) - ahead, right))) * rate * Angle(ahead, way);
}

// While the target walks round the player, the camera goes with it.
float TwoTargetMotion::TurnAlong(Vector3 toLock) {
  const Vector3 way = Level(toLock);
  if (lastToLock == Vector3::Zero || lastToLock == toLock || Length(way) <= LeastFarDistance) return 0;
  const int side = far.Next(Sign3(Dot(toLock - lastToLock, camera.GetRight())));
  return side * TurnAlongRate(Angle(Level(camera.GetForward()), way)) * Angle(way, Level(lastToLock));
}

float TwoTargetMotion::TurnAlongRate(float angle) const {
  const float full = params.fullTurnAngle, back = params.backTurnAngle;
  if (angle >= full) return params.turnRate;
  if (angle < back) return params.backTurnRate * (angle - back) / back;
  return params.turnRate * (angle - back) / (full - back);
}

float TwoTargetMotion::Tilt(Vector3 toLock) const {
  const float steepness = 1 - Dot(Unit(toLock), Unit(Level(toLock)));
  const float rise = std::clamp(toLock.y / FullTiltHeight, -1.0f, 1.0f);
  return SignedDegrees(data.targetRotation.x) * (1 - rise * steepness * params.tiltRate);
}

int TwoTargetMotion::Side::Next(int sign) {
  constexpr int LeastOnTheWayDown = -2;
  sum += sign;
  return sum > (sign < 0 ? LeastOnTheWayDown : 0) ? 1 : -1;
}
