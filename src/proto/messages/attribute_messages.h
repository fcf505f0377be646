#pragma once

#include "proto/messages/pb_message.h"

// What the fields mean is up to the scripts. A name may come as bytes or as a text; neither fills the other.

struct PbAttri {
  PROTO_MESSAGE(PbAttri);
  PROTO_REQUIRED(1, uint32_t, atrri_id);
  PROTO_REQUIRED(2, int32_t, attri_value);
};

struct PbAttriList {
  PROTO_MESSAGE(PbAttriList);
  PROTO_FIELD(1, std::vector<PbAttri>, attriList);
};

struct PbCombatAttri {
  PROTO_MESSAGE(PbCombatAttri);
  PROTO_FIELD(1, proto::NullableBytes, name_bytes);
  PROTO_FIELD(2, uint32_t, attri_type);
  PROTO_FIELD(3, uint32_t, attri_value);
  PROTO_FIELD(4, uint32_t, map_camp_id);
  PROTO_FIELD(7, std::string, name);
};

struct PbCombatAttriList {
  PROTO_MESSAGE(PbCombatAttriList);
  PROTO_FIELD(1, std::vector<PbCombatAttri>, combatAttriList);
};
