#pragma once

#include "platform/math/vector.h"
#include "proto/actdata/asset_path.h"
#include "proto/actdata/vectors.h"
#include "proto/codec/record.h"

// clang-format off
PROTO_ENUM(ACTVFXLocationType,
           SELF_LOCAL = 0,
           SELF_SLOT = 1,
           SELF_WORLD = 2,
           SLOT_WORLD = 3,
           CUSTOM_WORLD = 4,
           SELF_LOCAL_ONLY_POS = 5,
           SELF_SLOT_ONLY_POS = 6,
           SELF_LOCAL_SLOT = 7,
           BEHIT_WORLD = 8,
           BEHIT_LOCAL = 9,
           SELF_LOCAL_ONLY_POS_WORLD_FACE = 10);
// clang-format on

// An effect that tracers, bullets, lasers and the game play by its id. From 21 to 23 its numbers are not
// those of `ACTEventVisualFX`.
struct ACTDataVisualFX final {
  PROTO_RECORD(ACTDataVisualFX);
  PROTO_FIELD(9, int32_t, TypeID, 9999);
  PROTO_FIELD(10, int32_t, ID);
  PROTO_FIELD(11, proto::NullableText, Perfabs_H_Name);  // asset paths for high, medium and low quality
  PROTO_FIELD(12, proto::NullableText, Perfabs_M_Name);
  PROTO_FIELD(13, proto::NullableText, Perfabs_L_Name);
  PROTO_FIELD(16, float, Duration, -1);  // seconds, where the caller names none
  PROTO_FIELD(17, bool, IsLoop, true);
  PROTO_FIELD(18, ACTVFXLocationType, LocationType);
  PROTO_FIELD(19, ACTVector3, LocationReal);
  PROTO_FIELD(20, proto::NullableText, Slot);
  PROTO_FIELD(21, proto::NullableText, SkinSlot, "body");
  PROTO_FIELD(22, float, DisappearDelay);
  PROTO_FIELD(23, ACTVector3, RandomScaleReal);  // how far each axis may stray from 1
  PROTO_FIELD(24, float, AppearDelay);

  proto::AssetRef Perfabs_H{}, Perfabs_M{}, Perfabs_L{};
  platform::Vector3 Location{}, RandomScale{};
};
