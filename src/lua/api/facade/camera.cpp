#include "act/actor/act_actor.h"
#include "engine/core/constants/physics_layer_define.h"
#include "engine/core/world/vorn_world.h"
#include "foundation/log/logger_helper.h"
#include "foundation/time/timer_heap.h"
#include "lua/api/facade/local_player.h"
#include "lua/api/facade/lua_facade.h"
#include "platform/input/touches.h"
#include "platform/script/binding.h"
#include "view/camera/camera_manager.h"
#include "view/camera/role_preview_camera.h"
#include "view/input/keyboard_manager.h"
#include "world/player/player_setting_manager.h"

namespace lua_api {
namespace {
using namespace platform;
using Target = Ref<Transform>;

CameraManager& GetManager() { return CameraManager::GetInstance(); }

VornMainCamera& MainCamera() {
  if (!GetManager().mainCamera) throw Error("there is no main camera");
  return *GetManager().mainCamera;
}

ACTActor& ModelOf(const EntityCreature& creature) {
  if (!creature.actor) throw Error("entity {} has no model", creature.id);
  return *creature.actor;
}

// Null if that is no creature. Raises if there is no such entity.
EntityCreature* FindCreature(uint32_t id) {
  Entity* const entity = VornWorld::GetEntity(id);
  if (!entity) throw Error("there is no entity {}", id);
  return dynamic_cast<EntityCreature*>(entity);
}

// Motions.

void ChangeToRotationTargetMotion(Target target, Vector3 localEulerAngle, float rotationDuration,
                                  float rotationAccelerateRate, float distance, float distanceDuration,
                                  bool ignoreTimeScale, bool keepTouchesScale) {
  GetManager().ChangeToRotationTargetMotion(
      target, {localEulerAngle, rotationDuration, rotationAccelerateRate, distance, distanceDuration,
               ignoreTimeScale, keepTouchesScale});
}

void RecoverCamera(Vector3 localEulerAngle, float rotationDuration, float rotationAccelerateRate,
                   float distance, float distanceDuration, bool ignoreTimeScale, bool keepTouchesScale) {
  const ACTActor& model = ModelOf(LocalPlayer());
  const Ref<ACTActor> mount = model.GetRide();
  const Target slot = (mount ? *mount : model).boneController->GetCameraSlot();
  ChangeToRotationTargetMotion(slot, localEulerAngle, rotationDuration, rotationAccelerateRate, distance,
                               distanceDuration, ignoreTimeScale, keepTouchesScale);
}

void ChangeToRotationTargetMotionForLocal(Transform& root, Target target, Vector3 localEulerAngle,
                                          float rotationDuration, float rotationAccelerateRate,
                                          float distance, float distanceDuration) {
  GetManager().ChangeToCloseUpMotion(target, {root.GetLocalEulerAngles() + localEulerAngle, rotationDuration,
                                              rotationAccelerateRate, distance, distanceDuration});
}

void FaceToNPC(uint32_t id, float distance, float height) {
  const EntityCreature* const creature = FindCreature(id);
  if (creature && creature->actor)
    GetManager().ChangeToFaceTargetMotion(creature->actor->boneController->GetCameraSlot(), {}, distance,
                                          height);
}

void FixedAngleCamera() { GetManager().ChangeToFixedAngleMotion(LocalPlayer().GetTransform()); }

void ChangeToBoneAnimationMotion(uint32_t targetId, int32_t delay) {
  if (delay < 1) return GetManager().ChangeToBoneAnimationMotion(targetId);
  TimerHeap::AddTimer(static_cast<uint32_t>(delay), 0,
                      Action<uint32_t>::Of<&CameraManager::ChangeToBoneAnimationMotion>(&GetManager()),
                      targetId);
}

void ChangeCamera(int32_t cameraType, float rotationX, float rotationY, float /*rotateTime*/, float distance,
                  Vector3 targetPostion, float moveTime, float /*speed*/, float /*odds*/,
                  std::optional<std::string_view> concuss, int32_t cameraFov) {
  GetManager().ChangeCamera(cameraType, rotationX, rotationY, distance, targetPostion, moveTime,
                            concuss.value_or(""), cameraFov);
}

void ResetCameraInfo(bool keepCurrentState, float /*distanceDuration*/) {
  GetManager().ResetCameraInfo(keepCurrentState);
}

void SwitchCameraLockTarget(uint32_t id) {
  const EntityCreature* const creature = FindCreature(id);
  const Target slot = creature ? ModelOf(*creature).boneController->GetCameraSlot() : nullptr;
  if (slot) GetManager().SwitchLockTarget(slot);
}

void SetMapCameraArgs(int32_t id) {
  try {
    GetManager().SetMapCameraArgs(id);
  } catch (const std::exception& error) {
    LoggerHelper::Error("SetMapCameraArgs Error: {0} {1}", id, error.what());
  }
}

// Properties.

void ShakeCamera(int32_t id, float length) { GetManager().ShakeCamera(id, length); }

void ChangeCameraColor(float r, float g, float b) {
  if (const Ref<Camera> camera = GetManager().Camera()) camera->background = {r, g, b};
}

void SetMainCameraMode(int32_t mode) {
  const Ref<VornMainCamera> camera = GetManager().mainCamera;
  if (!camera) return;
  const PhysicsLayerDefine& layers = PhysicsLayerDefine::Instance();
  const LayerMask people = Layers::MaskOfAll({layers.Actor, layers.Trigger, layers.Bloom});
  const LayerMask masks[] = {camera->defaultCullingMask, camera->defaultCullingMask & ~people, 0};
  if (mode >= 0 && mode < std::ssize(masks)) camera->cameraCom().layers = masks[mode];
}

SceneObject& GetMainCameraGo() { return MainCamera().GetOwner(); }
Target GetMainCameraTargetTrans() { return MainCamera().data.target; }

List GetCameraInfoBackup() {
  const CameraInfoBackup backup = GetManager().GetCameraInfoBackup();
  return {backup.localEulerAngles, backup.distance};
}

void SetEditorModification(bool flag) {
  MainCamera().editorModification = flag;
  Touches::Instance().isMultiTouch = flag;
  KeyboardManager::GetInstance();
}

// The one camera that shows a role.

struct RolePreview {
  Ref<RolePreviewCamera> camera;
};

void SetRolePreviewCamera(Transform& tran, Vector3 lockPos) {
  Ref<RolePreviewCamera>& camera = Singleton<RolePreview>().camera;
  if (camera) return;
  camera = tran.GetOwner().Add<RolePreviewCamera>();
  camera->SetLockPos(lockPos);
}

void SetRolePreviewCameraArgs(float distance, float rotationX, float height, float right) {
  const Ref<RolePreviewCamera> camera = Singleton<RolePreview>().camera;
  if (camera) camera->SetArgs(distance, rotationX, height, right);
}

// Over the whole picture.

void SetRadialBlurColorFul(bool state, float darkness) {
  MainCamera().SetRadialBlurColorFul(state, {.darkness = darkness});
}

// Closes the blur when loading begins, and opens it again. What was closed must open, even if the quality has
// fallen since.
void SetLoadingEffect(bool state) {
  constexpr RadialBlur Open{.darkness = 0, .strength = 0.1f, .sharpness = 40, .vignetteSize = 1};
  constexpr RadialBlur Closed{.darkness = 100, .strength = 0.5f, .sharpness = -100, .vignetteSize = 0};
  const Ref<VornMainCamera> camera = GetManager().mainCamera;
  if (!camera) return;
  if (!state) return camera->PlayRadialBlurColorFul(Closed, Open, 1, {}, true);
  if (PlayerSettingManager::GetInstance().curQualityLevel != 0)
    camera->PlayRadialBlurColorFul(Open, Closed, 0.5f);
}
}  // namespace

void AddCamera(FacadeRows& rows) {
  using Manager = CameraManager;
  rows.Method("ChangeToRotationTargetMotion", &ChangeToRotationTargetMotion)
      .Method("RecoverCamera", &RecoverCamera)
      .Method("ChangeToRotationPositionMotion", ToService<&Manager::ChangeToRotationPositionMotion>)
      .Method("ChangeToTargetPositionMotion", ToService<&Manager::ChangeToTargetPositionMotion>)
      .Method("ChangeToRotationTargetMotionForLocal", &ChangeToRotationTargetMotionForLocal)
      .Method("FaceToNPC", &FaceToNPC)
      .Method("FixedAngleCamera", &FixedAngleCamera)
      .Method("ChangeToBoneAnimationMotion", &ChangeToBoneAnimationMotion)
      .Method("ChangeCamera", &ChangeCamera)
      .Method("StopCurrentCameraMotion", ToService<&Manager::StopCurrentCameraMotion>)
      .Method("StopCurrentCameraAnimation", ToService<&Manager::StopCurrentCameraAnimation>)
      .Method("ResetCameraInfo", &ResetCameraInfo)
      .Method("ResetToNormal", ToService<&Manager::ResetToLastRotationTargetMotion>)
      .Method("SwitchCameraLockTarget", &SwitchCameraLockTarget)
      .Method("ResetCameraFaceTo", ToService<&Manager::ResetCameraFaceTo>)
      .Method("SetMapCameraArgs", &SetMapCameraArgs)
      .Method("SetMainCameraToPlayer", ToService<&Manager::SetMainCameraToPlayer>)
      .Method("ResetMainCameraFromPlayer", ToService<&Manager::ResetMainCameraFromPlayer>);

  rows.Method("ShakeCamera", &ShakeCamera)
      .Method("SetCameraCanShake", ToService<&Manager::SetCanShake>)
      .Method("ChangeCameraFov", ToService<&Manager::ChangeCameraFov>)
      .Method("ChangeCameraFarClipPlane", ToService<&Manager::ChangeCameraFarClipPlane>)
      .Method("ChangeCameraNearClipPlane", ToService<&Manager::ChangeCameraNearClipPlane>)
      .Method("ChangeFogStartDistance", ToService<&Manager::ChangeFogStartDistance>)
      .Method("ChangeFogEndDistance", ToService<&Manager::ChangeFogEndDistance>)
      .Method("ChangeCameraColor", &ChangeCameraColor)
      .Method("SetMainCameraMode", &SetMainCameraMode)
      .Method("ShowMainCamera", ToService<&Manager::ShowMainCamera>)
      .Method("HideMainCamera", ToService<&Manager::HideMainCamera>)
      .Method("PreloadCamera", ToService<&Manager::PreloadCamera>)
      .Method("GetMainCameraGo", &GetMainCameraGo)
      .Method("GetMainCameraTargetTrans", &GetMainCameraTargetTrans)
      .Method("GetCameraInfoBackup", &GetCameraInfoBackup)
      .Method("SetSlideActive", ToService<&Manager::SetSlideActive>)
      .Method("SetEditorModification", &SetEditorModification);

  rows.Method("SetRolePreviewCamera", &SetRolePreviewCamera)
      .Method("SetRolePreviewCameraArgs", &SetRolePreviewCameraArgs);

  // `BlackCamera` and `SetGlobalRim` do nothing.
  rows.Method("PlayScreenWhite", ToService<&Manager::PlayScreenWhite>)
      .Method("SetRadialBlurColorFul", &SetRadialBlurColorFul)
      .Method("SetLoadingEffect", &SetLoadingEffect)
      .Method("BlackCamera", [](float /*alpha*/, float /*duration*/) {})
      .Method("SetGlobalRim", [](int32_t /*flag*/) {});
}
}  // namespace lua_api
