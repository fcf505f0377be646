#pragma once

#include "proto/messages/pb_message.h"

// The answer to a cast of the local player.
struct PbSpellSelfCastSpellResp {
  PROTO_MESSAGE(PbSpellSelfCastSpellResp);
  PROTO_REQUIRED(1, uint32_t, err_id);  // 0: the cast is accepted
  PROTO_REQUIRED(2, uint32_t, spell_id);
  PROTO_REQUIRED(3, uint32_t, target_id);
};

// The cast of another creature, from its place in the world.
struct PbSpellOtherCastSpellResp {
  PROTO_MESSAGE(PbSpellOtherCastSpellResp);
  PROTO_REQUIRED(1, uint32_t, caster_id);
  PROTO_REQUIRED(2, uint32_t, spell_id);
  PROTO_REQUIRED(3, int32_t, pos_x);  // the only one with a sign
  PROTO_REQUIRED(4, uint32_t, pos_y);
  PROTO_REQUIRED(5, uint32_t, pos_z);
  PROTO_REQUIRED(6, uint32_t, face_x);
  PROTO_REQUIRED(7, uint32_t, face_y);
  PROTO_REQUIRED(8, uint32_t, face_z);
  PROTO_REQUIRED(9, uint32_t, target_id);
};

// One action of a running cast begins. Origin and destination are offsets from the caster.
struct PbSpellAction {
  PROTO_MESSAGE(PbSpellAction);
  PROTO_FIELD(1, uint32_t, caster_id);
  PROTO_FIELD(2, uint32_t, spell_id);
  PROTO_FIELD(3, uint32_t, action_id);
  PROTO_FIELD(4, uint32_t, target_id);
  PROTO_FIELD(5, int32_t, origin_x);
  PROTO_FIELD(6, int32_t, origin_y);  // the height; the early warning takes it along the z axis
  PROTO_FIELD(7, int32_t, origin_z);
  PROTO_FIELD(8, uint32_t, origin_facex);  // of the early warning; 361: there is none
  PROTO_FIELD(9, uint32_t, origin_facey);
  PROTO_FIELD(10, uint32_t, origin_facez);
  PROTO_FIELD(11, uint32_t, can_move);  // 0: the caster stays
  PROTO_FIELD(12, int32_t, dest_x);
  PROTO_FIELD(13, int32_t, dest_y);
  PROTO_FIELD(14, int32_t, dest_z);
  PROTO_FIELD(15, uint32_t, delay_time);       // until the caster moves
  PROTO_FIELD(16, uint32_t, fire_delay_time);  // until the action fires, and its early warning ends
  PROTO_FIELD(17, int32_t, max_distance);
  PROTO_FIELD(18, int32_t, speed);         // cm/s
  PROTO_FIELD(19, int32_t, acceleration);  // cm/s²; from ±100000 on, `% 100000` is a percentage
};

// A new origin for a running action: a place in the world, not an offset.
struct PbSpellActionOrigin {
  PROTO_MESSAGE(PbSpellActionOrigin);
  PROTO_FIELD(1, uint32_t, caster_id);
  PROTO_FIELD(2, uint32_t, spell_id);
  PROTO_FIELD(3, uint32_t, action_id);
  PROTO_FIELD(4, uint32_t, origin_x);
  PROTO_FIELD(5, uint32_t, origin_y);  // along the world's z axis
  PROTO_FIELD(6, uint32_t, origin_z);
  PROTO_FIELD(7, uint32_t, origin_facex);
  PROTO_FIELD(8, uint32_t, origin_facey);
  PROTO_FIELD(9, uint32_t, origin_facez);
  PROTO_FIELD(10, uint32_t, delay_time);
};

struct PbSpellTargetResp {
  PROTO_MESSAGE(PbSpellTargetResp);
  PROTO_REQUIRED(1, uint32_t, target_id);
  PROTO_REQUIRED(2, uint32_t, err_id);
};

struct PbOtherSpellAction {
  PROTO_MESSAGE(PbOtherSpellAction);
  PROTO_FIELD(1, uint32_t, caster_id);
  PROTO_FIELD(2, uint32_t, spell_id);
  PROTO_FIELD(3, uint32_t, action_id);
  PROTO_FIELD(4, int32_t, ent_x);
  PROTO_FIELD(5, int32_t, ent_y);
  PROTO_FIELD(6, int32_t, ent_z);
  PROTO_FIELD(7, int32_t, ent_facex);
  PROTO_FIELD(8, int32_t, ent_facey);
  PROTO_FIELD(9, int32_t, ent_facez);
  PROTO_FIELD(10, proto::NullableBytes, ex_arg);
};
