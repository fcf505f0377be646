#pragma once

#include <string>

#include "platform/math/vector.h"
#include "proto/actdata/asset_path.h"
#include "proto/actdata/sound_events.h"
#include "proto/actdata/vectors.h"
#include "proto/codec/record.h"

PROTO_ENUM(ACTPlaySoundType, Order = 0, Random = 1);

struct ACTBeHitBox {
  PROTO_RECORD(ACTBeHitBox);
  PROTO_FIELD(1, proto::NullableText, Slot);
  PROTO_FIELD(19, ACTVector3, BoxSizeReal);  // metres

  platform::Vector3 BoxSize{};
};

struct ACTActorMaterial {
  PROTO_RECORD(ACTActorMaterial);
  PROTO_FIELD(1, proto::NullableText, MaterialPath);
  PROTO_FIELD(2, proto::NullableText, meshSlot);  // the bone that takes it
  PROTO_FIELD(3, proto::NullableText, meshPath);  // if set, only where the bone has this mesh

  proto::AssetRef Material{}, Mesh{};
};

// What an `ACTEventChangeMaterial` names by its `MaterialID`.
struct ACTActorMaterials {
  PROTO_RECORD(ACTActorMaterials);
  PROTO_FIELD(1, int32_t, ID);
  PROTO_FIELD(2, std::vector<ACTActorMaterial>, MaterialList);
};

// How one kind of character looks, sounds and takes hits.
struct ACTDataActor final {
  PROTO_RECORD(ACTDataActor);
  PROTO_FIELD(1, int32_t, ID);
  PROTO_FIELD(2, proto::NullableText, ModelName);
  PROTO_FIELD(3, proto::NullableText, ModelPath);
  PROTO_FIELD(4, float, DePushForce);  // taken off the forces of a hit
  PROTO_FIELD(5, float, DeRaiseForce);
  PROTO_FIELD(6, float, WalkSpeed, 2);
  PROTO_FIELD(7, float, RunSpeed, 5);
  PROTO_FIELD(8, int32_t, BornEventsID);
  PROTO_FIELD(9, int32_t, DieEventsID);
  PROTO_FIELD(10, float, ModelDisposeTime, 1);
  PROTO_FIELD(11, float, ModelScale, 1);
  PROTO_FIELD(12, float, CapsuleRadius, 0.25f);
  PROTO_FIELD(13, float, BeHitRadius, 0.25f);
  PROTO_FIELD(14, int32_t, TypeID, 9999);
  PROTO_FIELD(15, int32_t, PlayRate, 100);  // per cent of the hits that make a sound
  PROTO_FIELD(16, ACTPlaySoundType, PlaySoundType);
  PROTO_FIELD(17, std::optional<ACTBeHitSound>, bornSound);
  PROTO_FIELD(18, std::optional<ACTBeHitSound>, deadSound);
  PROTO_FIELD(19, int32_t, FootPlayRate, 100);  // per cent of the steps
  PROTO_FIELD(20, std::vector<ACTBeHitBox>, BeHitBoxList);
  PROTO_FIELD(21, std::vector<ACTBeHitSound>, BeHitSoundList);
  PROTO_FIELD(22, std::vector<ACTBeHitSound>, FootSoundList);  // on ground, water and sand
  PROTO_FIELD(23, std::vector<std::string>, FootTransList);    // the bones of the feet
  PROTO_FIELD(24, std::vector<ACTActorMaterials>, MaterialsList);
  PROTO_FIELD(25, std::vector<int32_t>, FootFxList);
  PROTO_FIELD(26, int32_t, RiderShape);
  PROTO_FIELD(27, std::vector<float>, RideScale);
  PROTO_FIELD(28, int32_t, RideType);

  proto::AssetRef Model{};

  // For the resource pool. Without a `ModelPath` it logs an error and gives the empty text.
  std::string GetModelAssetPath() const;
};
