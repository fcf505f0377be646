#pragma once

#include "platform/math/color.h"
#include "platform/math/vector.h"
#include "proto/actdata/event_base.h"
#include "proto/actdata/vectors.h"
#include "proto/codec/record.h"

PROTO_ENUM(ACTMaterialAnimationType, Float = 0, Color = 1);

// One property of a material moves from its start to its end.
struct ACTMaterialAnimation {
  PROTO_RECORD(ACTMaterialAnimation);
  PROTO_FIELD(12, proto::NullableText, ValueName);
  PROTO_FIELD(13, float, StartValue);
  PROTO_FIELD(14, float, EndValue);
  PROTO_FIELD(15, float, Duration, 0.3f);
  PROTO_FIELD(16, ACTMaterialAnimationType, ValueType);
  PROTO_FIELD(17, ACTVector4, StartColorReal);
  PROTO_FIELD(18, ACTVector4, EndColorReal);

  platform::Color StartColor = platform::Color::Clear, EndColor = platform::Color::Clear;
};

// The caster changes its materials.
struct ACTEventChangeMaterial : proto::EventOfKind<ACTEventChangeMaterial, EventType::ChangeMaterial> {
  PROTO_RECORD(ACTEventChangeMaterial);
  PROTO_FIELD(11, int32_t, MaterialID);  // one of the actor's `MaterialsList`; 0: its own again
  PROTO_FIELD(12, std::vector<ACTMaterialAnimation>, MaterialAnimationList);

  platform::Vector2 scrollPos;  // an editor's
};

// The target of a hit changes its materials.
struct ACTEventBeHitChangeMaterial
    : proto::EventOfKind<ACTEventBeHitChangeMaterial, EventType::BeHitChangeMaterial,
                         ACTEventChangeMaterial> {
  PROTO_RECORD(ACTEventBeHitChangeMaterial);
  PROTO_FIELD(21, float, DelayTriggerTime);  // after the hit
};
