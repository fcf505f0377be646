#pragma once

#include "proto/messages/pb_message.h"

struct PbAddBuff {
  PROTO_MESSAGE(PbAddBuff);
  PROTO_REQUIRED(1, uint32_t, target_id);
  PROTO_REQUIRED(2, uint32_t, buff_id);
  PROTO_REQUIRED(3, uint32_t, is_add);      // 1 adds the buff, all else removes it
  PROTO_REQUIRED(4, int32_t, remain_tick);  // ms; 0: no time is given
};

struct PbBuffHpChange {
  PROTO_MESSAGE(PbBuffHpChange);
  PROTO_REQUIRED(1, uint32_t, target_id);
  PROTO_REQUIRED(2, int64_t, hp_change);  // above 0 heals
  PROTO_FIELD(3, int32_t, userdata);      // 0 plain, 1 absorbed, 2 unyielding, 3 backfire
};

struct PbBuff {
  PROTO_MESSAGE(PbBuff);
  PROTO_REQUIRED(1, uint32_t, buff_id);
  PROTO_REQUIRED(2, uint32_t, remain_tick);  // ms; 0: the buff's configured time
};

// All the buffs of a creature.
struct PbBuffList {
  PROTO_MESSAGE(PbBuffList);
  PROTO_FIELD(1, std::vector<PbBuff>, buffList);
};
