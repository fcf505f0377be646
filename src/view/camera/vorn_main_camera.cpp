#include "view/camera/vorn_main_camera.h"

#include <algorithm>
#include <cmath>

#include "act/system/act_system_driver.h"
#include "foundation/system/engine_prop_utils.h"
#include "foundation/system/system_config.h"
#include "foundation/text/number_text.h"
#include "platform/core/clock.h"
#include "platform/render/scene_look.h"
#include "platform/scene/scene_object.h"
#include "view/camera/camera_actions.h"
#include "view/camera/camera_manager.h"
#include "view/camera/motions/bone_animation_motion.h"
#include "view/camera/motions/close_up_motion.h"
#include "view/camera/motions/fixed_motions.h"
#include "view/camera/motions/rotation_pk_target_motion.h"
#include "view/camera/motions/rotation_position_motion.h"
#include "view/camera/motions/rotation_target_motion.h"
#include "view/camera/motions/target_position_motion.h"
#include "view/camera/motions/two_target_motion.h"
#include "view/camera/motions/two_target_plus_motion.h"

using namespace platform;

namespace {
template <class Motion> std::unique_ptr<BaseCameraMotion> Make(VornMainCamera& mainCamera) {
  return std::make_unique<Motion>(mainCamera);
}

constexpr struct {
  CameraMotionType type;
  std::unique_ptr<BaseCameraMotion> (*make)(VornMainCamera& mainCamera);
} Motions[] = {
    {CameraMotionType::ROTATION_TARGET, Make<RotationTargetMotion>},
    {CameraMotionType::ROTATION_POSITION, Make<RotationPositionMotion>},
    {CameraMotionType::TARGET_POSITION, Make<TargetPositionMotion>},
    {CameraMotionType::TWO_TARGET, Make<TwoTargetMotion>},
    {CameraMotionType::LOOK_AT_FORWARD, Make<LookAtTargetForwardMotion>},
    {CameraMotionType::ROTATION_PK_TARGET, Make<RotationPKTargetMotion>},
    {CameraMotionType::TWO_TARGET_PLUS, Make<TwoTargetPlusMotion>},
    {CameraMotionType::DRAG_SKILL, Make<DragSkillMotion>},
    {CameraMotionType::FACE_TARGRT, Make<FaceToTargetMotion>},
    {CameraMotionType::FIXED_ANGLE, Make<FixedAngleMotion>},
    {CameraMotionType::CLOSE_UP, Make<CloseUpMotion>},
    {CameraMotionType::BONE_ANIMATION, Make<BoneAnimationMotion>},
};

template <class T> void SetIfGiven(T& field, const std::optional<T>& value) {
  if (value) field = *value;
}

// The cfg's "BloomEnabled" switches the bloom on, and is its soft knee, too.
void SetUpPostEffects(Camera& camera) {
  PostEffectHandlerBase* const effects = PostEffectHandlerBase::Find();
  if (!effects) return;
  const std::string bloom = SystemConfig::GetValueInCfg("BloomEnabled");
  const float softKnee = bloom.empty() ? 0.05f : foundation::TryParseNumber<float>(bloom).value_or(0);
  effects->InitAll(camera);
  effects->SetBloomEnabled(camera, !bloom.empty());
  effects->SetBloomThreshold(camera, 2);
  effects->SetBloomMaxBrightness(camera, 2);
  effects->SetBloomSoftKnee(camera, softKnee);
  effects->SetBloomRadius(camera, 5.5f);
  effects->SetBloomIntensity(camera, 1);
}
}  // namespace

VornMainCamera::~VornMainCamera() = default;

void VornMainCamera::OnCreated() {
  camera = GetOwner().Get<Camera>();
  defaultCullingMask = camera->layers;
  for (const auto& [type, make] : Motions) {
    // A motion whose parameters are damaged must not cost the others.
    RunLogged("a motion of the camera", [&] { motions[static_cast<size_t>(type)] = make(*this); });
  }
  if (const Ref<ACTSystemDriver> actions = ACTSystemDriver::GetInstance())
    actions->CameraTransform = GetTransform();
}

void VornMainCamera::OnFirstFrame() {
  editorModification = SystemConfig::Instance().FreeControlCamera;
  GetOwner().Add<RotateCamera>();
  GetOwner().Add<MoveCamera>();
  GetOwner().Add<CameraLookAt>();
  SetUpPostEffects(*camera);
}

void VornMainCamera::OnDestroyed() {
  if (!isQuitting) CameraManager::GetInstance().OnCameraLost();
}

void VornMainCamera::OnLateFrame() {
  StepRanges();
  if (!data.target) return;
  if (accordingMode != CameraAccordingMode::AccordingMotion) {
    if (!shake.IsPlaying()) GetTransform().SetLocalPosition(Vector3::Zero);
  } else if (motion) {
    if (easeBackEnd && Clock::RealTime() >= *easeBackEnd) RestartWithin(0);
    motion->OnUpdate();
  }
  if (shake.IsPlaying()) shake.Step(GetTransform());
}

BaseCameraMotion& VornMainCamera::GetMotion(CameraMotionType type) const {
  const auto number = static_cast<size_t>(type);
  if (number >= motions.size() || !motions[number]) throw Error("there is no camera motion {}", number);
  return *motions[number];
}

CameraMotionType VornMainCamera::currentMotionType() const {
  return motion ? motion->GetCameraType() : CameraMotionType::ROTATION_TARGET;
}

void VornMainCamera::StopCurrentCameraMotion() {
  if (motion) motion->Stop();
}

void VornMainCamera::RestartMotion() {
  if (!motion) return;
  motion->Start();
  if (GetOwner().GetParent()) GetTransform().SetLocalPlacement({});
}

void VornMainCamera::EaseBack() {
  constexpr float Seconds = 1;
  RestartWithin(Seconds);
  easeBackEnd = Clock::RealTime() + Seconds;
}

void VornMainCamera::RestartWithin(float seconds) {
  easeBackEnd.reset();
  data.distanceDuration = data.rotationDuration = data.positionDuration = seconds;
  if (motion) motion->GoOn();
}

void VornMainCamera::ChangeMotion(CameraMotionType type, const CameraChange& change) {
  motion = &GetMotion(type);
  easeBackEnd.reset();
  Follow(change);
  SetIfGiven(data.lockTarget, change.lockTarget);
  if (change.angles) data.targetRotation = ReadAngles(change);
  if (change.pitch) data.targetRotation = {*change.pitch, 0, 0};
  SetIfGiven(data.rotationDuration, change.rotationDuration);
  SetIfGiven(data.rotationAccelerateRate, change.rotationAccelerateRate);
  SetIfGiven(data.rotationMinSpeed, change.rotationMinSpeed);
  if (change.distance) {
    SetDistance(*change.distance);
    data.targetDistance = *change.distance;
  }
  SetIfGiven(data.distanceDuration, change.distanceDuration);
  SetIfGiven(data.faceHeight, change.faceHeight);
  SetIfGiven(data.targetPosition, change.position);
  SetIfGiven(data.positionDuration, change.positionDuration);
  SetIfGiven(data.targetId, change.targetId);
  SetIfGiven(motion->ignoreTimeScale, change.ignoreTimeScale);
  SetIfGiven(motion->keepTouchesScale, change.keepTouchesScale);
  RestartMotion();
}

void VornMainCamera::Follow(const CameraChange& change) {
  if (change.target) data.target = change.target;
  if (change.position) {
    data.focusPoint = Vector3::Zero;
  } else if (change.target && data.focusPoint == Vector3::Zero) {
    data.focusPoint = change.target->GetPosition();
  }
}

VornMainCamera::Vector3 VornMainCamera::ReadAngles(const CameraChange& change) {
  const Vector3 present = GetTransform().GetLocalEulerAngles();
  if (*change.angles == CURRENT_ROTATION) return present;
  const Vector3 angles = *change.angles + (change.increment ? present : Vector3::Zero);
  SetRotationX(angles.x);
  SetRotationY(angles.y);
  SetRotationZ(angles.z);
  return angles;
}

void VornMainCamera::SetDistance(float value) {
  distance = value;
  RestartIfEdited(data.targetDistance, value);
}

void VornMainCamera::SetRotationX(float value) {
  rotationX = value;
  RestartIfEdited(data.targetRotation.x, value);
}

void VornMainCamera::SetRotationY(float value) {
  rotationY = value;
  RestartIfEdited(data.targetRotation.y, value);
}

void VornMainCamera::SetRotationZ(float value) {
  data.targetRotation.z = value;
  RestartIfEdited(data.targetRotation.z, value);
}

void VornMainCamera::RestartIfEdited(float& field, float value) {
  if (!editorModification || !motion) return;
  field = value;
  RestartMotion();
}

float& VornMainCamera::ValueOf(ViewRange range) const {
  switch (range) {
    case ViewRange::FarPlane: return camera->farPlane;
    case ViewRange::NearPlane: return camera->nearPlane;
    case ViewRange::FogStart: return SceneLook::Instance().fogStart;
    default: return SceneLook::Instance().fogEnd;
  }
}

void VornMainCamera::ChangeRange(ViewRange range, float goal, float duration) {
  float& value = ValueOf(range);
  const bool takesTime = duration > 0;
  const float speed = takesTime ? std::abs(goal - value) / duration : 0;
  glides[static_cast<size_t>(range)] = {goal, speed, takesTime};
  if (!takesTime) value = goal;
}

void VornMainCamera::StepRanges() {
  for (size_t i = 0; i < glides.size(); ++i) {
    auto& [goal, speed, isOn] = glides[i];
    if (!isOn) continue;
    float& value = ValueOf(static_cast<ViewRange>(i));
    const float step = speed * EnginePropUtils::Instance().deltaTime;
    value += std::clamp(goal - value, -step, step);
    isOn = value != goal;
  }
}

// Over the picture.

void VornMainCamera::FlashCamera(float alpha) {
  PostEffectHandlerBase* const effects = PostEffectHandlerBase::Find();
  if (!effects) return;
  effects->SetScreenWhiteAlpha(*camera, alpha);
  effects->SetScreenWhiteColor(*camera, Color::White);
  effects->SetScreenWhiteEnabled(*camera, alpha > 0);
}

void VornMainCamera::PlayScreenWhite(float start, float end, float duration) {
  PostEffectHandlerBase* const effects = PostEffectHandlerBase::Find();
  if (!effects) return;
  effects->SetScreenWhiteColor(*camera, Color::White);  // the overlay may be black since a fade
  effects->PlayScreenWhite(*camera, start, end, duration, Action<>::Of<&VornMainCamera::ClearOverlay>(this),
                           true);
}

void VornMainCamera::BlackCamera(float alpha, float duration) {
  PostEffectHandlerBase* const effects = PostEffectHandlerBase::Find();
  if (!effects) return;
  const ScreenWhiteParameter end{Color::Black, alpha};
  effects->SetScreenWhiteColor(*camera, Color::Black);
  effects->SetScreenWhiteEnabled(*camera, true);
  effects->PlayScreenWhite(*camera, nullptr, &end, duration,
                           Action<>::Of<&VornMainCamera::ClearOverlay>(this), false);
}

void VornMainCamera::ClearOverlay() {
  PostEffectHandlerBase::Instance()->SetScreenWhiteEnabled(*camera, false);
  PostEffectHandlerBase::Instance()->SetScreenWhiteAlpha(*camera, 0);  // where the next fade begins
}

void VornMainCamera::SetRadialBlurColorFul(bool state, const RadialBlur& blur) {
  PostEffectHandlerBase* const effects = PostEffectHandlerBase::Find();
  if (!effects) return;
  effects->SetRadialBlurEnabled(*camera, state);
  effects->SetRadialBlurDarkness(*camera, blur.darkness);
  effects->SetRadialBlurStrength(*camera, blur.strength);
  effects->SetRadialBlurSharpness(*camera, blur.sharpness);
  effects->SetRadialBlurVignetteSize(*camera, blur.vignetteSize);
}

void VornMainCamera::PlayRadialBlurColorFul(const RadialBlur& start, const RadialBlur& end, float duration,
                                            const Action<>& finish, bool disableOnPlayFinish) {
  PostEffectHandlerBase* const effects = PostEffectHandlerBase::Find();
  if (!effects || (disableOnPlayFinish && !effects->GetRadialBlurEnabled(*camera))) return;
  effects->PlayRadialBlur(*camera, start, end, duration, finish, disableOnPlayFinish);
}
