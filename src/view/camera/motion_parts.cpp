#include "view/camera/motion_parts.h"

#include <algorithm>
#include <cmath>

#include "config/lookups/global_params_helper.h"
#include "engine/core/constants/physics_layer_define.h"
#include "platform/math/scalar.h"
#include "platform/physics/physics.h"

namespace view {
using namespace platform;

namespace {
constexpr float MaxAccelerateRate = 0.5f;
constexpr float WallSight = 50;  // metres

void TakeShorterWay(float& from, float& to) {
  if (to - from > 180) to -= 360;
  if (from - to > 180) from -= 360;
}
}  // namespace

void AngleEasing::Start(Vector3 from, CameraData& data) {
  start = from;
  speed = acceleration = Vector3::Zero;
  accelerateDuration = 0;
  const float seconds = data.rotationDuration;
  if (seconds <= 0) return;

  const Vector3 way = data.targetRotation - from;
  if (data.rotationAccelerateRate == 0) {
    speed = way / seconds;
    return;
  }
  data.rotationAccelerateRate = std::min(data.rotationAccelerateRate, MaxAccelerateRate);
  accelerateDuration = seconds * data.rotationAccelerateRate;
  acceleration = way / (accelerateDuration * (seconds - accelerateDuration));
  speed = acceleration * accelerateDuration;
}

bool AngleEasing::Step(Vector3& angles, const CameraData& data, float elapsed, float deltaTime) const {
  const float left = data.rotationDuration - elapsed;
  if (left <= 0 || angles == data.targetRotation) {
    angles = data.targetRotation;
    return false;
  }
  if (accelerateDuration != 0 && accelerateDuration >= left) {
    angles = data.targetRotation - acceleration * (0.5f * left * left);
  } else if (accelerateDuration != 0 && accelerateDuration >= elapsed) {
    angles = start + acceleration * (0.5f * elapsed * elapsed);
  } else {
    angles = angles + speed * deltaTime;
  }
  return true;
}

bool OrbitEasing::Start(const Transform& camera, CameraData& data, Way way) {
  elapsed = 0;
  isTurning = isMoving = true;
  rotation = camera.GetLocalEulerAngles();
  if (way == Way::Shorter) {
    TakeShorterWay(rotation.x, data.targetRotation.x);
    TakeShorterWay(rotation.y, data.targetRotation.y);
  }
  distance = Distance(data.GetTargetPosition(), camera.GetPosition());
  turn.Start(rotation, data);
  move.Start(distance, data.targetDistance, data.distanceDuration);
  return data.rotationDuration > 0 && data.distanceDuration > 0;
}

void OrbitEasing::Step(const CameraData& data, float deltaTime) {
  if (!IsOnTheWay()) return;
  elapsed += deltaTime;
  if (isTurning) isTurning = turn.Step(rotation, data, elapsed, deltaTime);
  if (isMoving)
    isMoving = move.Step(distance, data.targetDistance, data.distanceDuration, elapsed, deltaTime);
}

FocusFollow::FocusFollow() {
  const auto params = global_params_helper::GetFloats<3>(GlobalParamId::rotate_camera_params);
  adjustTime = params[0];
  minSpeed = params[1];
  offset = params[2];
}

void FocusFollow::Step(CameraData& data, float deltaTime) const {
  const Vector3 way = data.GetTargetPosition() - data.focusPoint;
  const float gap = Length(way);
  const float step = std::max(minSpeed * deltaTime, gap * Clamp01(deltaTime / adjustTime));
  data.focusPoint += gap >= offset || gap <= step ? way : way * (step / gap);
}

void PlaceOnOrbit(Transform& camera, Vector3 pivot, Vector3 angles, float distance) {
  const Quaternion view = Quaternion::FromEuler({angles.x, angles.y, 0});
  camera.SetPosition(pivot - view * Vector3::Forward * distance);
  // The angles are known, and `LookAt` would take far longer. But over the top the camera must stay upright.
  const bool isOverTheTop = std::abs(std::remainder(angles.x, 360.0f)) > 90;
  isOverTheTop || distance < 0 ? camera.LookAt(pivot) : camera.SetRotation(view);
}

float LimitDive(float distance, float pitch, float maxDive) {
  const float height = distance * std::sin(ToRadians(pitch));
  return height < -maxDive ? distance * (-maxDive / height) : distance;
}

void PullBeforeWall(Transform& camera, Vector3 focusPoint, float least) {
  const Vector3 way = camera.GetPosition() - focusPoint, direction = Unit(way);
  const LayerMask walls = Layers::Bit(PhysicsLayerDefine::Instance().LAYER_CAMERA_WALL);
  const std::optional<Hit> wall = Physics::CastRay({focusPoint, direction}, WallSight, walls);
  if (!wall) return;
  const float distance = std::max(wall->distance, least);
  if (distance < Length(way)) camera.SetPosition(focusPoint + direction * distance);
}
}  // namespace view
