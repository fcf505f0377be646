#include "view/camera/motions/two_target_plus_motion.h"

#include <algorithm>

#include "config/lookups/global_params_helper.h"
#include "platform/math/level.h"
#include "view/camera/camera_target_proxy.h"
#include "view/camera/vorn_main_camera.h"

using namespace platform;

TwoTargetPlusMotion::TwoTargetPlusMotion(VornMainCamera& mainCamera) : BaseCameraMotion(mainCamera) {
  const auto params = global_params_helper::GetFloats<7>(GlobalParamId::powerplus_lock_camera_params);
  deltaY = params[0];
  maxDeltaY = params[1];
  angleToPlayer = params[2];
  distanceToPlayer = params[3];
  minDeltaRound = params[4];
  maxDeltaRound = params[5];
  checkDist = params[6];
}

void TwoTargetPlusMotion::Start() {
  if (data.rotationDuration <= 0 || data.distanceDuration <= 0) OnUpdate();
}

void TwoTargetPlusMotion::OnUpdate() {
  data.focusPoint = data.GetTargetPosition();
  const CameraTargetProxy& proxy = CameraTargetProxy::instance();
  const Vector3 player = proxy.GetTransform().GetPosition(), lockPoint = proxy.GetLockTargetProxyPos();
  const auto fromPlayer = [player](Vector3 point) { return Level(point - player); };

  const Vector3 toLock = fromPlayer(lockPoint);
  const Vector3 ideal = Quaternion::AngleAxis(angleToPlayer, Vector3::Up) * Unit(toLock) * -distanceToPlayer;
  const Vector3 place = Slerp(fromPlayer(camera.GetPosition()), ideal, SwingAt(Length(toLock)));
  camera.SetPosition(player + place + Vector3::Up * deltaY);
  camera.LookAt({lockPoint.x, std::min(lockPoint.y, player.y + maxDeltaY), lockPoint.z});
}

float TwoTargetPlusMotion::SwingAt(float gap) const {
  if (gap >= checkDist) return maxDeltaRound;
  const float share = gap / checkDist;
  return minDeltaRound + share * share * (maxDeltaRound - minDeltaRound);
}
