#pragma once

#include "platform/math/vector.h"
#include "proto/actdata/asset_path.h"
#include "proto/actdata/event_base.h"
#include "proto/actdata/vectors.h"
#include "proto/actdata/visual_fx.h"
#include "proto/codec/record.h"

PROTO_ENUM(ACTTriggerFXType, OnGround = 0, OnAir = 1);
PROTO_ENUM(ACTCalcTargetLocation, Auto = 0, Custom = 1);
PROTO_ENUM(ACTVFXConflictType, NotConflict = 0, Conflict = 1);

// An effect on the caster.
struct ACTEventVisualFX : proto::EventOfKind<ACTEventVisualFX, EventType::VisualFX> {
  PROTO_RECORD(ACTEventVisualFX);
  PROTO_FIELD(11, proto::NullableText, Perfabs_H_Name);  // asset paths for high, medium and low quality
  PROTO_FIELD(12, proto::NullableText, Perfabs_M_Name);
  PROTO_FIELD(13, proto::NullableText, Perfabs_L_Name);
  PROTO_FIELD(16, float, Duration, 1);
  PROTO_FIELD(17, bool, IsLoop);  // a trigger stays armed after it has fired
  PROTO_FIELD(18, ACTVFXLocationType, LocationType);
  PROTO_FIELD(19, ACTVector3, LocationReal);
  PROTO_FIELD(20, proto::NullableText, Slot);  // bones, with commas between them: an effect on each
  PROTO_FIELD(21, ACTVector3, RocationReal);   // Euler angles in degrees
  PROTO_FIELD(22, proto::NullableText, SkinSlot, "body");
  PROTO_FIELD(23, float, DisappearDelay);
  PROTO_FIELD(24, float, AppearDelay);

  proto::AssetRef Perfabs_H, Perfabs_M, Perfabs_L;
  platform::Vector3 Location, Rocation;
  platform::Vector3 Scale = platform::Vector3::One;
  ACTVFXConflictType IsReplace = ACTVFXConflictType::NotConflict;
};

// An effect on the target of a hit.
struct ACTEventBeHitVisualFX
    : proto::EventOfKind<ACTEventBeHitVisualFX, EventType::BeHitVisualFX, ACTEventVisualFX> {
  PROTO_RECORD(ACTEventBeHitVisualFX);
};

// An effect on the caster, when he lands or leaves the ground.
struct ACTEventTriggerVisualFX
    : proto::EventOfKind<ACTEventTriggerVisualFX, EventType::TriggerVisualFX, ACTEventVisualFX> {
  PROTO_RECORD(ACTEventTriggerVisualFX);
  PROTO_FIELD(41, ACTTriggerFXType, TriggerFXType);
  PROTO_FIELD(42, float, PlayDelay);  // after the trigger
};

// An effect that flies from the caster to a target.
struct ACTTracer {
  PROTO_RECORD(ACTTracer);
  PROTO_FIELD(11, int32_t, VisualFXID);
  PROTO_FIELD(12, float, Speed, 1);
  PROTO_FIELD(13, ACTVector3, LocationReal);  // offset of the start; its y also raises the aim

  platform::Vector3 Location{};
};

struct ACTEventTracerVisualFX : proto::EventOfKind<ACTEventTracerVisualFX, EventType::TracerVisualFX> {
  PROTO_RECORD(ACTEventTracerVisualFX);
  PROTO_FIELD(11, std::vector<ACTTracer>, TracerList);
};

// An effect that flies to a place.
struct ACTBullet {
  PROTO_RECORD(ACTBullet);
  PROTO_FIELD(11, int32_t, VisualFXID);
  PROTO_FIELD(12, float, Speed, 1);
  PROTO_FIELD(13, ACTVector3, LocationReal);
  PROTO_FIELD(14, float, Acceleration);

  platform::Vector3 Location{};
};

struct ACTEventBulletVisualFX : proto::EventOfKind<ACTEventBulletVisualFX, EventType::BulletVisualFX> {
  PROTO_RECORD(ACTEventBulletVisualFX);
  PROTO_FIELD(11, std::vector<ACTBullet>, BulletList);
  PROTO_FIELD(12, ACTVector3, TargetPositionReal);
  PROTO_FIELD(13, int32_t, HitVisualEvent);  // the `EventIndex` of the effect at the arrival; below 1: none
  PROTO_FIELD(14, ACTCalcTargetLocation, targetLocation);
  PROTO_FIELD(15, ACTVector3, RandomOffsetReal);
  PROTO_FIELD(16, float, FlyDelay);
  PROTO_FIELD(17, bool, FaceToTarget);

  platform::Vector3 TargetPosition, RandomOffset;  // zero, whatever the file says

 protected:
  void BeginAsClone() override {}  // the clone needs `SkillID` to find its `HitVisualEvent`
};

// A beam between caster and target.
struct ACTLaser {
  PROTO_RECORD(ACTLaser);
  PROTO_FIELD(11, int32_t, VisualFXID);
  PROTO_FIELD(12, int32_t, startFXID);  // the effects at its two ends; 0: none
  PROTO_FIELD(13, int32_t, endFXID);
  PROTO_FIELD(14, ACTVector3, LocationReal);
  PROTO_FIELD(15, ACTVector3, targetLocationReal);

  platform::Vector3 Location{}, targetLocation{};
};

struct ACTEventLaserVisualFX : proto::EventOfKind<ACTEventLaserVisualFX, EventType::LaserVisualFX> {
  PROTO_RECORD(ACTEventLaserVisualFX);
  PROTO_FIELD(11, ACTVector3, startPositionReal);
  PROTO_FIELD(12, ACTVector3, endPositionReal);
  PROTO_FIELD(13, std::vector<ACTLaser>, LaserList);
  PROTO_FIELD(14, proto::NullableText, startSlotName);
  PROTO_FIELD(15, proto::NullableText, endSlotName);
  PROTO_FIELD(16, ACTVFXLocationType, LocationType);
  PROTO_FIELD(17, ACTVFXConflictType, IsReplace);
  PROTO_FIELD(18, float, Duration);

  platform::Vector3 startPosition, endPosition;
};
