#include "view/camera/camera_manager.h"

#include <fmt/ranges.h>

#include <utility>

#include "act/actor/act_actor.h"
#include "config/lookups/global_params_helper.h"
#include "config/lookups/map_lookups.h"
#include "config/tables/xml_manager.h"
#include "engine/core/constants/platform_helper.h"
#include "engine/core/utilities/camera_carrier.h"
#include "engine/core/utilities/extend_tools.h"
#include "engine/core/world/vorn_world.h"
#include "foundation/events/event_dispatcher.h"
#include "foundation/events/event_names.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/system_config.h"
#include "foundation/text/number_text.h"
#include "platform/math/scalar.h"
#include "platform/scene/scene.h"
#include "resource/pool/object_pool.h"
#include "view/camera/camera_target_proxy.h"
#include "view/camera/motions/rotation_target_motion.h"
#include "view/input/finger_response.h"
#include "view/input/mouse_response.h"
#include "view/input/steered_player.h"

using namespace platform;

namespace {
constexpr auto KeptAngles = VornMainCamera::CURRENT_ROTATION;
constexpr float LockOnSeconds = 2;
constexpr float BackSeconds = 1;  // to the everyday camera
constexpr float TurnSeconds = 2;  // of `CAMERA_TYPE_ROTATE`

std::vector<float> ReadCameraPara() {
  const std::string text = SystemConfig::GetValueInCfg("CameraPara");
  LoggerHelper::Info("InitCameraGameObject CameraPara: {0}", text);
  std::vector<float> values;
  if (text.empty()) return values;
  RunLogged("the cfg value CameraPara",
            [&] { values = global_params_helper::StringToArray(text, foundation::ParseNumber<float>); });
  return values;
}

CameraChange ChangeOf(CameraManager::Target target, const CameraManager::Orbit& orbit,
                      std::optional<CameraManager::Target> lockTarget = {}) {
  return {.target = target,
          .lockTarget = lockTarget,
          .angles = orbit.localEulerAngle,
          .rotationDuration = orbit.rotationDuration,
          .rotationAccelerateRate = orbit.rotationAccelerateRate,
          .distance = orbit.distance,
          .distanceDuration = orbit.distanceDuration,
          .ignoreTimeScale = orbit.ignoreTimeScale,
          .keepTouchesScale = orbit.keepTouchesScale};
}
}  // namespace

CameraManager& CameraManager::GetInstance() { return Singleton<CameraManager>(); }

CameraManager::CameraManager() : cfgCameraPara(ReadCameraPara()) {}

std::optional<CameraManager::StartValues> CameraManager::ReadStart(std::span<const float> values) {
  if (values.size() < 5) return std::nullopt;
  return StartValues{values[0], values[1], values[2], ToInt(values[3]), values[4]};
}

// The camera comes and goes.

void CameraManager::PreloadCamera() const { ObjectPool::Instance().PreloadAsset({MAIN_CAMERA_PREFAB}, {}); }

void CameraManager::RequestCamera() {
  if (isRequested) return;
  const std::optional<StartValues> initial = ReadStart(global_params_helper::CameraInitial());
  if (!initial) throw Error("global parameter 76 has no five numbers");
  isRequested = true;
  if (Scenes::Find(MAIN_CAMERA_NAME)) return;
  start = *initial;
  ObjectPool::Instance().GetGameObject(MAIN_CAMERA_PREFAB,
                                       Action<Ref<SceneObject>>::Of<&CameraManager::OnCameraArrived>(this));
}

void CameraManager::OnCameraArrived(Ref<SceneObject> object) {
  if (!object) return LoggerHelper::Error("CreateActor modelName:{0} is null", MAIN_CAMERA_PREFAB);
  object->Persist();
  mainCamera = object->Add<VornMainCamera>();
  if (PlatformHelper::InTouchPlatform()) {
    object->Add<FingerResponse>();
  } else {
    object->Add<MouseResponse>();
  }
  Camera()->nearPlane = nearClipPlane;
  Camera()->farPlane = farClipPlane;
  if (curTarget) SetFollowingTarget(curTarget);
  object->SetActive(isShown);
  Inspect(*object);
  SetMapCameraArgs(cameraId);
  EventDispatcher::TriggerEvent(CameraEvents::Instance().ON_MAIN_CAMERA_LOADED);
}

void CameraManager::OnCameraLost() {
  isRequested = false;
  RequestCamera();
}

Ref<Camera> CameraManager::Camera() const { return mainCamera ? &mainCamera->cameraCom() : nullptr; }

CameraManager::Target CameraManager::CameraTransform() const {
  return mainCamera ? &mainCamera->GetTransform() : nullptr;
}

CameraMotionType CameraManager::curCameraMotionType() const {
  const bool hasMotion = mainCamera && mainCamera->currentCameraMotion();
  return hasMotion ? mainCamera->currentMotionType() : CameraMotionType::NONE;
}

// Following.

void CameraManager::SetFollowingTarget(Target target) {
  RequestCamera();
  curTarget = target;
  ChangeCameraFov();
  RestartAtStart(curTarget);
}

void CameraManager::CheckSetFollowingTarget(Target target) {
  const Target followed = mainCamera ? mainCamera->data.target : nullptr;
  if (!followed || followed == target) SetFollowingTarget(target);
}

void CameraManager::LetGoOf(const SceneObject& object) {
  CameraTargetProxy::LetGoOf(object);
  ExtendTools::ForgetWithin(object, curTarget);
  if (!mainCamera) return;
  CameraData& data = mainCamera->data;
  for (Target* target : {&data.target, &data.lockTarget, &data.animatedBone})
    ExtendTools::ForgetWithin(object, *target);
}

void CameraManager::Restart(Target target, Vector3 angles) {
  ChangeToRotationTargetMotion(
      target, {.localEulerAngle = angles, .distance = start.distance, .keepTouchesScale = true});
}

void CameraManager::RestartAtStart(Target target) {
  Restart(target, {GetActuralRotationX(), start.rotationY, 0});
}

void CameraManager::SetRotationXScale(float scale) {
  rotationXScale = scale;
  if (curTarget) SetFollowingTarget(curTarget);
}

void CameraManager::ResetCameraFaceTo(int32_t rotationY) {
  const Ref<Entity> player = SteeredPlayer::ThePlayer();
  if (!mainCamera || !player || !player->GetTransform()) return;
  start.rotationY = static_cast<float>(rotationY);
  RestartAtStart(curTarget);
}

void CameraManager::AutoMovingCamera(float targetAngleX, float targetAngleY) {
  if (curCameraMotionType() != CameraMotionType::ROTATION_TARGET) return;
  ChangeToRotationTargetMotion(curTarget, {.localEulerAngle = {targetAngleX, targetAngleY, 0},
                                           .rotationDuration = 0.8f,
                                           .distance = start.distance,
                                           .distanceDuration = 0.1f,
                                           .keepTouchesScale = true});
}

void CameraManager::SetMapCameraArgs(int32_t id) {
  if (id == 0) return;
  cameraId = id;
  const std::vector<float> ofMap = map_camera_helper::GetCameraInitial(id).value_or(std::vector<float>());
  std::optional<StartValues> values = ReadStart(cfgCameraPara);
  if (values) {
    LoggerHelper::Info("SetMapCameraArgs _hasCamraPara: {0}", fmt::to_string(fmt::join(cfgCameraPara, ",")));
  } else {
    values = ReadStart(ofMap);
  }
  if (!values) return LoggerHelper::Error("empty cameraInitial: {0}", id);
  start = *values;
  if (!mainCamera) return;
  mainCamera->data.height = start.height;  // also for the everyday motion that follows another one
  if (mainCamera->currentMotionType() == CameraMotionType::ROTATION_TARGET) GoToStart();
}

// Goes to the start values in the time that the last change has left in the record.
void CameraManager::GoToStart() {
  mainCamera->SetDistance(start.distance);
  mainCamera->SetRotationX(GetActuralRotationX());
  mainCamera->SetRotationY(start.rotationY);
  ChangeCameraFov();
  CameraData& data = mainCamera->data;
  data.targetRotation.x = GetActuralRotationX();
  data.targetRotation.y = start.rotationY;
  data.targetDistance = start.distance;
  mainCamera->RestartMotion();
}

// Locking on.

void CameraManager::SetLockingTarget(Target target, bool keepCurrentState) {
  if (!curTarget) return;
  if (mainCamera && target && isOpenLock) {
    LockOn(*target);
  } else {
    ResetCameraInfo(keepCurrentState);
  }
  CameraTargetProxy::instance().SetLockTargetTranform(target);
}

void CameraManager::LockOn(Transform& target) {
  Orbit orbit{.localEulerAngle = {GetActuralRotationX(), start.rotationY, 0},
              .distance = start.distance,
              .keepTouchesScale = true};
  switch (lockCameraType) {
    case LockCameraType::AroundPlayer: return ChangeToRotationPKTargetMotion(curTarget, orbit);
    case LockCameraType::AroundTarget: return ChangeToRotationPKTargetMotion(target, orbit);
    case LockCameraType::FromAbove: return ChangeToFixedAngleMotion(curTarget);
    default: break;
  }
  orbit.rotationDuration = orbit.distanceDuration = LockOnSeconds;
  if (lockCameraType == LockCameraType::PastPlayer)
    return ChangeToTwoTargetPlusMotion(curTarget, target, orbit);
  ChangeToTwoTargetMotion(curTarget, target, orbit);
}

void CameraManager::SwitchLockTarget(Target lockTarget) {
  RestartAtStart(lockTarget);
  ChangeCameraFov();
  if (mainCamera) mainCamera->shake.ForgetRecords();
}

void CameraManager::ChangeToLastMotion() {
  const Ref<ACTActor> enemy = ACTActor::Of(VornWorld::GetEntity(SteeredPlayer::Settings().GetTargetId()));
  if (!enemy) return SetLockingTarget(nullptr, false);
  SetLockingTarget(enemy->boneController->GetCameraSlot(), true);
}

void CameraManager::ResetCameraInfo(bool keepCurrentState) {
  if (!mainCamera) return;
  Transform& target = CameraUtil::GetDefaultCameraTarget();
  if (!keepCurrentState) return SwitchLockTarget(target);
  ChangeToRotationTargetMotion(target, {.localEulerAngle = KeptAngles,
                                        .rotationDuration = BackSeconds,
                                        .distance = mainCamera->data.targetDistance,
                                        .distanceDuration = BackSeconds,
                                        .keepTouchesScale = true});
  mainCamera->shake.ForgetRecords();
}

void CameraManager::ResetToLastRotationTargetMotion(bool keepCurrentState) {
  if (!mainCamera) return;
  Transform& target = CameraUtil::GetDefaultCameraTarget();
  if (!keepCurrentState) return SwitchLockTarget(target);
  Restart(target, VornMainCamera::Shared().LAST_ROTATION_TARGET_ROTATION);
  mainCamera->shake.ForgetRecords();
}

void CameraManager::OnRecoverTouchesCamera() {
  if (!mainCamera || mainCamera->accordingMode != CameraAccordingMode::AccordingMotion) return;
  const auto* const motion = dynamic_cast<RotationTargetMotion*>(mainCamera->currentCameraMotion());
  if (!motion || motion->IsAdjusting()) return;
  const auto seconds = static_cast<float>(foundation::ParseNumber<int32_t>(
      global_params_helper::GetGlobalParam(GlobalParamId::touches_camera_back_duration)));
  ChangeToRotationTargetMotion(nullptr, {.localEulerAngle = motion->originalRotation(),
                                         .rotationDuration = seconds,
                                         .distance = motion->originalDistance(),
                                         .distanceDuration = seconds});
}

// The motions.

void CameraManager::ChangeMotion(CameraMotionType type, const CameraChange& change) {
  StopCurrentCameraMotion();
  if (mainCamera) mainCamera->ChangeMotion(type, change);
}

void CameraManager::StopCurrentCameraMotion() {
  if (!mainCamera) return;
  if (mainCamera->accordingMode == CameraAccordingMode::AccordingAnimation)
    return StopCurrentCameraAnimation();
  mainCamera->StopCurrentCameraMotion();
}

void CameraManager::ChangeToRotationTargetMotion(Target target, const Orbit& orbit) {
  ChangeMotion(CameraMotionType::ROTATION_TARGET, ChangeOf(target, orbit));
}

void CameraManager::ChangeToRotationPKTargetMotion(Target target, const Orbit& orbit) {
  ChangeMotion(CameraMotionType::ROTATION_PK_TARGET, ChangeOf(target, orbit));
}

void CameraManager::ChangeToCloseUpMotion(Target target, const Orbit& orbit, bool increment) {
  CameraChange change = ChangeOf(target, orbit);
  change.increment = increment;
  ChangeMotion(CameraMotionType::CLOSE_UP, change);
}

void CameraManager::ChangeToLookAtTargetForwardMotion(Target target, const Orbit& orbit) {
  ChangeMotion(CameraMotionType::LOOK_AT_FORWARD, ChangeOf(target, orbit));
}

void CameraManager::ChangeToTwoTargetMotion(Target mainTarget, Target lockTarget, const Orbit& orbit) {
  ChangeMotion(CameraMotionType::TWO_TARGET, ChangeOf(mainTarget, orbit, lockTarget));
}

void CameraManager::ChangeToTwoTargetPlusMotion(Target mainTarget, Target lockTarget, const Orbit& orbit) {
  ChangeMotion(CameraMotionType::TWO_TARGET_PLUS, ChangeOf(mainTarget, orbit, lockTarget));
}

void CameraManager::ChangeToRotationPositionMotion(Vector3 localEulerAngle, float rotationDuration,
                                                   float rotationAccelerateRate, Vector3 position,
                                                   float positionDuration, bool ignoreTimeScale) {
  ChangeMotion(CameraMotionType::ROTATION_POSITION, {.angles = localEulerAngle,
                                                     .rotationDuration = rotationDuration,
                                                     .rotationAccelerateRate = rotationAccelerateRate,
                                                     .position = position,
                                                     .positionDuration = positionDuration,
                                                     .ignoreTimeScale = ignoreTimeScale});
}

void CameraManager::ChangeToTargetPositionMotion(Target target, float rotationDuration,
                                                 float rotationMinSpeed, Vector3 position,
                                                 float positionDuration, bool ignoreTimeScale) {
  ChangeMotion(CameraMotionType::TARGET_POSITION, {.target = target,
                                                   .rotationDuration = rotationDuration,
                                                   .rotationMinSpeed = rotationMinSpeed,
                                                   .position = position,
                                                   .positionDuration = positionDuration,
                                                   .ignoreTimeScale = ignoreTimeScale});
}

void CameraManager::ChangeToFixedAngleMotion(Target target, float angles, float distance) {
  ChangeMotion(CameraMotionType::FIXED_ANGLE, {.target = target, .pitch = angles, .distance = distance});
}

void CameraManager::ChangeToFaceTargetMotion(Target target, Vector3 localEulerAngles, float distance,
                                             float height) {
  ChangeMotion(CameraMotionType::FACE_TARGRT, {.target = target,
                                               .angles = localEulerAngles,
                                               .distance = distance,
                                               .faceHeight = height,
                                               .ignoreTimeScale = true});
}

void CameraManager::ChangeToDragSkillMotion(Target target, Vector3 localEulerAngles, float distance) {
  ChangeMotion(CameraMotionType::DRAG_SKILL,
               {.target = target, .angles = localEulerAngles, .distance = distance, .ignoreTimeScale = true});
}

void CameraManager::ChangeToBoneAnimationMotion(uint32_t targetId) {
  ChangeMotion(CameraMotionType::BONE_ANIMATION, {.targetId = targetId});
}

void CameraManager::ChangeToFly(Target target) {
  constexpr float FlightDistance = 8;
  ChangeToRotationTargetMotion(target, {.localEulerAngle = KeptAngles, .distance = FlightDistance});
}

// What carries the camera.

void CameraManager::ChangeToCameraAnimation(std::string_view path, Action<Ref<SceneObject>> createdCallback) {
  StopCurrentCameraMotion();
  const auto take = [this, path = std::string(path), createdCallback](Ref<SceneObject> rig) {
    if (!rig) return LoggerHelper::Error("切换为相机动画模式失败，因为路径为{0}找不到资源", path);
    createdCallback(rig);
    if (rig) RideOn(*rig);
  };
  ObjectPool::Instance().GetGameObject(path, ObjectPool::GameObjectAction::Of(Ref(this), take));
}

void CameraManager::RideOn(const SceneObject& rig) {
  if (!mainCamera) return;
  const Ref<SceneObject> slot = ExtendTools::FindChildByName(rig, "camera_slot");
  if (!slot) LoggerHelper::Error("\"{0}\" has no camera_slot", rig.GetName());
  mainCamera->StopCurrentCameraMotion();  // one that has begun while the rig was loading
  mainCamera->accordingMode = CameraAccordingMode::AccordingAnimation;
  CameraCarrier::Hang(mainCamera->GetOwner(), slot);
}

void CameraManager::StopCurrentCameraAnimation() {
  if (!mainCamera) return;
  mainCamera->accordingMode = CameraAccordingMode::AccordingMotion;
  CameraCarrier::TakeOff(mainCamera->GetOwner());
}

void CameraManager::SetMainCameraToPlayer() {
  if (!mainCamera) return;
  const Ref<ACTActor> model = ACTActor::Of(SteeredPlayer::ThePlayer().Get());
  const Target eyes = model ? model->boneController->GetAnimCameraPos() : nullptr;
  if (!eyes) return LoggerHelper::Error("the player has no bone for the camera");
  CameraCarrier::Hang(mainCamera->GetOwner(), eyes->GetOwner());
  mainCamera->accordingMode = CameraAccordingMode::AccordingMotion;  // the camera may have left a rig
  mainCamera->SetEnabled(false);
}

void CameraManager::ResetMainCameraFromPlayer() {
  if (!mainCamera) return;
  CameraCarrier::TakeOff(mainCamera->GetOwner());
  mainCamera->SetEnabled(true);
  mainCamera->EaseBack();
}

CameraInfoBackup CameraManager::GetCameraInfoBackup() const {
  if (!mainCamera) return {};
  const CameraData& data = mainCamera->data;
  const CameraAccordingMode mode = mainCamera->accordingMode;
  const bool isByMotion = mode == CameraAccordingMode::AccordingMotion;
  CameraInfoBackup backup{.accordingMode = mode,
                          .motionType = isByMotion ? curCameraMotionType() : CameraMotionType::NONE,
                          .position = data.targetPosition,
                          .localEulerAngles = data.targetRotation,
                          .distance = data.targetDistance,
                          .target = data.target,
                          .rotationMinSpeed = data.rotationMinSpeed};
  if (backup.motionType != CameraMotionType::ROTATION_TARGET) return backup;
  const auto& motion =
      dynamic_cast<RotationTargetMotion&>(mainCamera->GetMotion(CameraMotionType::ROTATION_TARGET));
  backup.localEulerAngles.x = motion.originalRotation().x;
  backup.distance = motion.originalDistance();
  return backup;
}

void CameraManager::ChangeCamera(int32_t cameraType, float rotationX, float rotationY, float distance,
                                 Vector3 targetPostion, float moveTime, std::string_view concuss,
                                 int32_t cameraFov) {
  ChangeCameraFov(cameraFov);
  switch (cameraType) {
    case CameraConfig::CAMERA_TYPE_ROTATE:
    case CameraConfig::CAMERA_TYPE_ROTATE_DIRECTLY: {
      const float seconds = cameraType == CameraConfig::CAMERA_TYPE_ROTATE ? TurnSeconds : 0;
      return ChangeToRotationTargetMotion(nullptr, {.localEulerAngle = {rotationX, rotationY, 0},
                                                    .rotationDuration = seconds,
                                                    .distance = distance,
                                                    .distanceDuration = seconds,
                                                    .keepTouchesScale = true});
    }
    case CameraConfig::CAMERA_TYPE_SHAKE_1:
    case CameraConfig::CAMERA_TYPE_SHAKE_2: {
      const std::vector<std::string_view> parts = foundation::Split(concuss, ',');
      if (parts.size() < 2) throw Error("a shake of the camera reads \"{}\"", concuss);
      return ShakeCamera(foundation::ParseNumber<int32_t>(parts[0]),
                         foundation::ParseNumber<float>(parts[1]));
    }
    case CameraConfig::CAMERA_TYPE_MOVE:
      return ChangeToRotationPositionMotion(KeptAngles, moveTime, 0, targetPostion, moveTime);
    default: return;
  }
}

void CameraManager::SetScreenCamera(int32_t cameraType, Vector3 targetPostion, float moveTime) {
  ChangeCamera(cameraType, 0, 0, 0, targetPostion, moveTime, {});
}

void CameraManager::SetPlayerCamera(int32_t cameraType, float rotationX, float rotationY, float distance) {
  ChangeCamera(cameraType, rotationX, rotationY, distance, {-1, -1, -1}, 0, {});
}

void CameraManager::StretchCamera(float offset, float speed, float duration) {
  if (!mainCamera || mainCamera->accordingMode != CameraAccordingMode::AccordingMotion) return;
  if (BaseCameraMotion* const motion = mainCamera->currentCameraMotion())
    motion->Stretch(offset, speed, duration);
}

void CameraManager::FlashCamera(float alpha) {
  if (mainCamera) mainCamera->FlashCamera(alpha);
}

void CameraManager::BlackCamera(float alpha, float duration) {
  if (mainCamera) mainCamera->BlackCamera(alpha, duration);
}

void CameraManager::PlayScreenWhite(float start, float end, float duration) {
  if (mainCamera) mainCamera->PlayScreenWhite(start, end, duration);
}

void CameraManager::ShakeCamera(int32_t id, float length, int32_t count) {
  if (!canShake) return;
  const auto row = XMLManager::camera_anim()[id];
  if (!row) return LoggerHelper::Error("the table camera_anim has no shake {0}", id);
  if (!mainCamera) return;
  CameraShake& shake = mainCamera->shake;
  const auto playing = XMLManager::camera_anim()[shake.GetId()];
  shake.Record(row->__priority, id, length);
  if (row->__priority > (playing ? playing->__priority : 0)) shake.Begin(*row, length, count);
}

// What the camera sees.

void CameraManager::ChangeCameraFov(int32_t cameraFov) {
  if (mainCamera) Camera()->fieldOfView = static_cast<float>(cameraFov == 0 ? start.fov : cameraFov);
}

void CameraManager::ChangeCameraFarClipPlane(float farClipPlane, float duration) {
  this->farClipPlane = farClipPlane;
  if (mainCamera) mainCamera->ChangeRange(ViewRange::FarPlane, farClipPlane, duration);
}

void CameraManager::ChangeCameraNearClipPlane(float nearClipPlane, float duration) {
  this->nearClipPlane = nearClipPlane;
  if (mainCamera) mainCamera->ChangeRange(ViewRange::NearPlane, nearClipPlane, duration);
}

void CameraManager::ChangeFogStartDistance(float fogStartDistance, float duration) {
  if (mainCamera) mainCamera->ChangeRange(ViewRange::FogStart, fogStartDistance, duration);
}

void CameraManager::ChangeFogEndDistance(float fogEndDistance, float duration) {
  if (mainCamera) mainCamera->ChangeRange(ViewRange::FogEnd, fogEndDistance, duration);
}

void CameraManager::Show(bool isOn) {
  isShown = isOn;
  if (!mainCamera) return;
  Camera()->SetEnabled(isOn);
  if (isOn) mainCamera->GetOwner().SetActive(true);  // the camera was hidden before it came
}

void CameraManager::ShowMainCameraWithOutAI() { Show(true); }

void CameraManager::ShowMainCamera() {
  Show(true);
  EventDispatcher::TriggerEvent(CameraEvents::Instance().SHOW_MAIN_CAMERA);
}

void CameraManager::HideMainCamera() {
  Show(false);
  EventDispatcher::TriggerEvent(CameraEvents::Instance().HIDE_MAIN_CAMERA);
}
