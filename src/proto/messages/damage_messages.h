#pragma once

#include "proto/messages/pb_message.h"

// What an action did to one target. Offset and destination count from `ent_x` to `ent_z` of the whole.
struct PbSpellDamageUnit {
  PROTO_MESSAGE(PbSpellDamageUnit);
  PROTO_REQUIRED(1, uint32_t, target_id);
  PROTO_FIELD(2, int64_t, damage);
  // Bits: 1 hit, 2 critical, 4 deadly, 16 heal, 32 parry, 64 invincible, 128 unyielding. None: a miss.
  PROTO_FIELD(3, uint32_t, events);
  PROTO_FIELD(4, int32_t, offset_x);
  PROTO_FIELD(5, int32_t, offset_y);
  PROTO_FIELD(6, int32_t, offset_z);
  PROTO_FIELD(7, uint32_t, can_move);  // 1 moves the target, 2 lifts it
  PROTO_FIELD(8, int32_t, dest_x);
  PROTO_FIELD(9, int32_t, dest_y);
  PROTO_FIELD(10, int32_t, dest_z);
  PROTO_FIELD(11, uint32_t, delay_time);  // until the target moves
  PROTO_FIELD(12, int32_t, max_distance);
  PROTO_FIELD(13, int32_t, speed);         // cm/s
  PROTO_FIELD(14, int32_t, acceleration);  // cm/s²; from ±100000 on, `% 100000` is a percentage
  PROTO_FIELD(15, int32_t, userdata);      // on top of the damage
  PROTO_FIELD(16, int32_t, userdata2);     // the part of the damage that was absorbed
};

// The judgement of one action. `ent_x` to `ent_z` are a place in the world, the origin an offset from there.
struct PbSpellDamageInfo {
  PROTO_MESSAGE(PbSpellDamageInfo);
  PROTO_REQUIRED(1, uint32_t, caster_id);
  PROTO_REQUIRED(2, uint32_t, spell_id);
  PROTO_REQUIRED(3, uint32_t, action_id);
  PROTO_FIELD(4, std::vector<PbSpellDamageUnit>, damages);
  PROTO_FIELD(5, int32_t, ent_x);
  PROTO_FIELD(6, int32_t, ent_y);
  PROTO_FIELD(7, int32_t, ent_z);
  PROTO_FIELD(8, uint32_t, face_x);
  PROTO_FIELD(9, uint32_t, face_y);
  PROTO_FIELD(10, uint32_t, face_z);
  PROTO_FIELD(11, int32_t, origin_x);
  PROTO_FIELD(12, int32_t, origin_y);
  PROTO_FIELD(13, int32_t, origin_z);
};

struct PbSpellCdUnit {
  PROTO_MESSAGE(PbSpellCdUnit);
  PROTO_REQUIRED(1, uint32_t, type);  // 1: `spell_id` is a skill; 0: a group of skills
  PROTO_FIELD(2, uint32_t, spell_id);
  PROTO_FIELD(3, int32_t, change_cd);  // ms; below 0 shortens
};

// Changes to the cool-downs of the local player, in their order.
struct PbCdChangeSpells {
  PROTO_MESSAGE(PbCdChangeSpells);
  PROTO_FIELD(1, std::vector<PbSpellCdUnit>, cd_change_spells);
};
