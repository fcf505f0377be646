/*
 * Declares the timeline event that carries a list of weapon states, each of them a weapon's id
 * together with two flags.
 */
#pragma once

#include "proto/actdata/event_base.h"
#include "proto/codec/record.h"

struct ACTWeaponState {
  PROTO_RECORD(ACTWeaponState);
  PROTO_FIELD(1, int32_t, WeaponID);
  PROTO_FIELD(2, bool, IsTrigger);
  PROTO_FIELD(3, bool, TrailEmit);  // whether the weapon draws its trail
};

struct ACTEventWeaponState : proto::EventOfKind<ACTEventWeaponState, EventType::WeaponState> {
  PROTO_RECORD(ACTEventWeaponState);
  PROTO_FIELD(11, std::vector<ACTWeaponState>, WeaponStateList);
};
