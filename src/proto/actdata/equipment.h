/*
 * Defines the records that say how equipment looks on a character. Each `PROTO_FIELD` gives a
 * number, a type, a name and sometimes a default; the number identifies the field in the data, so
 * it has to stay with its field. An `ACTDataEquipment` nests its sets of particles, its flows and
 * its face frames as lists, and its getters pick from the first two by `ID`. The `AssetRef`
 * members lie outside the fields and have room for what is loaded from the paths beside them.
 */
#pragma once

#include <string>

#include "proto/actdata/asset_path.h"
#include "proto/actdata/vectors.h"
#include "proto/codec/record.h"

// The values are part of the data and mustn't shift. Neither this enum nor the next has a name for
// zero, so the fields that use them state a default.
PROTO_ENUM(ACTEquipmentType, Cloth = 1, Weapon = 11, Wing = 21, Head = 31, Hair = 41, DeputyWeapon = 51,
           Manteau = 61, Effect = 71, Guard = 81);
PROTO_ENUM(FaceAnimType, NoAnimation = 1, OneFrame = 11, MultiFrames = 21, Loop = 31);

// One prefab and the slot it belongs to. A set of particles lists several of these, so each can
// sit in a different place.
struct ACTDataParticlePrefab {
  PROTO_RECORD(ACTDataParticlePrefab);
  PROTO_FIELD(1, proto::NullableText, Slot);
  PROTO_FIELD(2, proto::NullableText, PrefabPath);

  proto::AssetRef Prefab{};
};

// One set of particles that a piece of equipment can wear.
struct ACTDataEquipParticle {
  PROTO_RECORD(ACTDataEquipParticle);
  // What `GetEquipParticleData` compares. The first match wins, so a second set with the same `ID`
  // in one list is never found by it.
  PROTO_FIELD(1, int32_t, ID);
  PROTO_FIELD(2, std::vector<ACTDataParticlePrefab>, PrefabList);
};

// A material with light that flows over it.
struct ACTDataEquipFlow {
  PROTO_RECORD(ACTDataEquipFlow);
  // The key for `GetEquipFlowData`, unique only as far as the data makes it so.
  PROTO_FIELD(1, int32_t, ID);
  PROTO_FIELD(2, proto::NullableText, MaterialPath);
  PROTO_FIELD(3, proto::NullableText, SlotPath);
  PROTO_FIELD(4, ACTVector2, flowSpeedReal);
  PROTO_FIELD(5, ACTVector4, flowColorReal);
  PROTO_FIELD(6, proto::NullableText, flowTexPath);
  PROTO_FIELD(7, proto::NullableText, flashCubeTexPath);
  PROTO_FIELD(8, ACTVector4, flashColorReal);
  PROTO_FIELD(9, float, flashStrength);
  PROTO_FIELD(10, float, roundTime);
  // `flashColor2Real`, `flashStrength2` and `roundTime2` below are the counterparts of
  // `flashColorReal`, `flashStrength` and `roundTime`.
  PROTO_FIELD(11, bool, useLayer2);
  PROTO_FIELD(12, ACTVector4, flashColor2Real);
  PROTO_FIELD(13, float, flashStrength2);
  PROTO_FIELD(14, float, cycleTime);
  PROTO_FIELD(15, float, startTime2);
  PROTO_FIELD(16, float, roundTime2);

  // One place for each of the four paths above; all are empty after a read.
  proto::AssetRef Material{}, SlotGO{}, flowTex{}, flashCubeTex{};
};

// One frame of a face's animation.
struct ACTDataEquipFaceAnimation {
  PROTO_RECORD(ACTDataEquipFaceAnimation);
  PROTO_FIELD(1, int32_t, TickCount);
  PROTO_FIELD(2, proto::NullableText, MaterialPath);
  PROTO_FIELD(3, proto::NullableText, AudioPath);

  proto::AssetRef Material{}, Auido{};
};

// How a piece of equipment looks on a character. A path that ends in `_L` is for low quality.
struct ACTDataEquipment final {
  PROTO_RECORD(ACTDataEquipment);
  PROTO_FIELD(1, int32_t, ID);
  // Without a value in the data a piece counts as `Cloth`.
  PROTO_FIELD(2, ACTEquipmentType, EquipType, ACTEquipmentType::Cloth);
  PROTO_FIELD(3, proto::NullableText, Slot);  // the bone on which it hangs in battle
  PROTO_FIELD(4, proto::NullableText, CitySlot);
  PROTO_FIELD(5, proto::NullableText, PrefabPath);
  PROTO_FIELD(6, proto::NullableText, Slot2);  // the same for a second object
  PROTO_FIELD(7, proto::NullableText, CitySlot2);
  PROTO_FIELD(8, proto::NullableText, PrefabPath2);
  PROTO_FIELD(10, proto::NullableText, MeshPath);
  PROTO_FIELD(11, proto::NullableText, MaterialPath);
  PROTO_FIELD(12, proto::NullableText, MaterialHQPath);
  PROTO_FIELD(14, int32_t, TypeID, 9999);
  PROTO_FIELD(15, std::vector<ACTDataEquipParticle>, ParticleList);
  PROTO_FIELD(16, std::vector<ACTDataEquipFlow>, FlowList);
  PROTO_FIELD(17, proto::NullableText, PhysicalClothPath);
  PROTO_FIELD(18, std::vector<ACTDataEquipFaceAnimation>, FaceAnimations);
  // Data without this field means no animation, whatever `FaceAnimations` holds.
  PROTO_FIELD(19, FaceAnimType, FaceAnimationType, FaceAnimType::NoAnimation);
  // Mesh, material and both prefabs have a variant for low quality. `MaterialHQPath` goes the
  // other way, and `PhysicalClothPath` has no variant.
  PROTO_FIELD(20, proto::NullableText, MeshPath_L);
  PROTO_FIELD(21, proto::NullableText, MaterialPath_L);
  PROTO_FIELD(25, proto::NullableText, PrefabPath_L);
  PROTO_FIELD(28, proto::NullableText, PrefabPath2_L);

  // Ten places for the ten asset paths above, the variants included. The slots have none, as they
  // name bones and not assets.
  proto::AssetRef Prefab{}, Prefab_L{}, Prefab2{}, Prefab2_L{}, Mesh{}, Mesh_L{};
  proto::AssetRef Material{}, Material_L{}, MaterialHQ{}, PhysicalCloth{};

  // The first set of particles with that `ID`, or null.
  const ACTDataEquipParticle* GetEquipParticleData(int32_t id) const;
  // The first flow with that `ID`, or null. It points into `FlowList`, so it must not be kept
  // beyond a change of that list.
  const ACTDataEquipFlow* GetEquipFlowData(int32_t id) const;
  // For the resource pool.
  std::string GetModelAssetPath() const { return proto::DropResourcesPrefix(PrefabPath); }
};

// Has one material and one particle system but two slot paths, left and right. It is a record of
// its own, with its own `ID`, and not a part of `ACTDataEquipment`.
struct ACTDataEquipmentFX final {
  PROTO_RECORD(ACTDataEquipmentFX);
  PROTO_FIELD(1, int32_t, ID);
  PROTO_FIELD(2, proto::NullableText, MaterialPath);
  PROTO_FIELD(3, proto::NullableText, ParticleSysPath);
  PROTO_FIELD(4, proto::NullableText, EquipSlotLeftPath);
  PROTO_FIELD(5, proto::NullableText, EquipSlotRightPath);
  PROTO_FIELD(6, int32_t, TypeID, 9999);

  proto::AssetRef Material{}, ParticleSys{}, EquipSlotLeft{}, EquipSlotRight{};
};
