#pragma once

#include "proto/actdata/event_base.h"
#include "proto/actdata/vectors.h"
#include "proto/codec/record.h"

PROTO_ENUM(ACTTargetDetectorType, SPHERE_CAST_ALL = 0, OVERLAP_SPHERE = 1);
PROTO_ENUM(ACTPostEffectType, DOF = 1, GodRay = 2, HdrBloom = 3, RadialBlur = 4, ScreenWhite = 5);

// The caster plays an action, or fades over to the state of that name.
struct ACTEventAnimationFX : proto::EventOfKind<ACTEventAnimationFX, EventType::AnimationFX> {
  PROTO_RECORD(ACTEventAnimationFX);
  PROTO_FIELD(11, int32_t, ActionID);
  PROTO_FIELD(12, float, UpVelocity);
  PROTO_FIELD(13, float, KeepFloatTime);
  PROTO_FIELD(14, float, PushForce);  // forward, on the caster
  PROTO_FIELD(15, float, SlowRate, 1);
  PROTO_FIELD(16, proto::NullableText, ActionName, "");
  PROTO_FIELD(17, float, TransitionDuration, 0.2f);
};

// How targets react to the skill's hits from now on.
struct ACTEventBeHitSetting : proto::EventOfKind<ACTEventBeHitSetting, EventType::BeHitSetting> {
  PROTO_RECORD(ACTEventBeHitSetting);
  PROTO_FIELD(11, float, PushForce);
  PROTO_FIELD(12, float, RaiseForce);
  PROTO_FIELD(13, float, KeepFloatTime);
  PROTO_FIELD(14, int32_t, BeHitAction);
  PROTO_FIELD(15, int32_t, BeHitAirAction);
  PROTO_FIELD(16, float, HitTimeScale);
  PROTO_FIELD(17, float, HitTimeScaleKeep);
  PROTO_FIELD(18, float, SlowRate, 1);
  PROTO_FIELD(19, float, AirRaiseForce);
  PROTO_FIELD(20, int32_t, HitVisualEvent);  // the `EventIndex` of another event
};

// What the caster may do from now on. The defaults are the state outside any skill.
struct ACTEventStateChange : proto::EventOfKind<ACTEventStateChange, EventType::StateChange> {
  PROTO_RECORD(ACTEventStateChange);
  PROTO_FIELD(11, bool, BeHitFXLocatByCollision);
  PROTO_FIELD(12, bool, ApplyRootMotion);
  PROTO_FIELD(13, bool, AttackLockTarget);
  PROTO_FIELD(14, float, SpeedMlp, 1);
  PROTO_FIELD(15, bool, CanTurn, true);
  PROTO_FIELD(16, bool, CanMove);
  PROTO_FIELD(17, bool, IsReady);
  PROTO_FIELD(18, bool, LeftWeaponOn);
  PROTO_FIELD(19, bool, RightWeaponOn);
  PROTO_FIELD(20, proto::NullableText, SkinnedSlot);  // bones, with commas between them
  PROTO_FIELD(21, bool, ShowSkinned);
};

struct ACTEventTargetDetector : proto::EventOfKind<ACTEventTargetDetector, EventType::TargetDetector> {
  PROTO_RECORD(ACTEventTargetDetector);
  PROTO_FIELD(11, ACTTargetDetectorType, FilterType);
  PROTO_FIELD(12, ACTVector3, OffsetReal);
  PROTO_FIELD(13, ACTVector3, DiretionReal);
  PROTO_FIELD(14, float, Radius);
  PROTO_FIELD(15, float, Distance);
};

// The caster leaves afterimages.
struct ACTEventGhostShadow : proto::EventOfKind<ACTEventGhostShadow, EventType::GhostShadow> {
  PROTO_RECORD(ACTEventGhostShadow);
  PROTO_FIELD(11, float, Duration);
  PROTO_FIELD(12, float, Interval);
  PROTO_FIELD(13, float, FadeTime);
  PROTO_FIELD(14, float, MinDistance);
  PROTO_FIELD(15, ACTVector4, XrayColorReal);  // its alpha doesn't count
  PROTO_FIELD(16, float, Rim, 1.2f);
  PROTO_FIELD(17, float, Inside);
};

// The three below travel without the fields of their base: read from a file, they have index 0 and no delay.

struct ACTEventCameraAnimation : proto::EventOfKind<ACTEventCameraAnimation, EventType::CameraAnimation> {
  PROTO_RECORD(ACTEventCameraAnimation);
  PROTO_FIELD(11, proto::NullableText, Perfab_Name);
  PROTO_FIELD(12, float, Duration, 1);
  PROTO_FIELD(13, proto::NullableText, Slot);  // the caster's bone that carries the camera
};

struct ACTEventPostEffectFX : proto::EventOfKind<ACTEventPostEffectFX, EventType::PostEffectFX> {
  PROTO_RECORD(ACTEventPostEffectFX);
  PROTO_FIELD(11, ACTPostEffectType, EffectType, ACTPostEffectType::DOF);
  PROTO_FIELD(12, std::vector<float>, StartFloatArray);
  PROTO_FIELD(13, std::vector<float>, EndFloatArray);
  PROTO_FIELD(14, float, Duration);
};

// A skill has no list of these.
struct ACTEventFaceAnimationFX : proto::EventOfKind<ACTEventFaceAnimationFX, EventType::FaceAnimationFX> {
  PROTO_RECORD(ACTEventFaceAnimationFX);
  PROTO_FIELD(11, int32_t, ActionID);
};
