#pragma once

#include <cstdint>
#include <string>

#include "foundation/text/a10001.h"
#include "platform/data/ordered_map.h"

// The calls to the player's entity that no definition lists. Each carries one protobuf message.
struct ExternalDef : foundation::Names<ExternalDef> {
  static constexpr uint16_t FUNCID_CLIENT_CS_SELF_CAST_SPELL_RESP = 60001;
  static constexpr uint16_t FUNCID_CLIENT_CS_OTHER_CAST_SPELL_RESP = 60002;
  static constexpr uint16_t FUNCID_CLIENT_CS_SPELL_DAMAGE_RESP = 60003;
  static constexpr uint16_t FUNCID_CLIENT_CS_SPELL_ACTION_RESP = 60004;
  static constexpr uint16_t FUNCID_CLIENT_CS_SPELL_ACTION_ORIGIN_RESP = 60005;
  static constexpr uint16_t FUNCID_CLIENT_CS_SPELL_TARGET_RESP = 60006;
  static constexpr uint16_t FUNCID_CLIENT_CS_OTHER_SPELL_ACTION_RESP = 60007;
  static constexpr uint16_t FUNCID_CLIENT_CS_SPELL_CD_CHANGE_RESP = 60008;
  static constexpr uint16_t FUNCID_CLIENT_CS_ADD_BUFF_RESP = 60009;
  static constexpr uint16_t FUNCID_CLIENT_CS_ON_BUFF_HP_CHANGE = 60010;
  static constexpr uint16_t FUNCID_CLIENT_CS_ON_MONSTER_PART_DESTROY = 60011;

  const platform::OrderedMap<uint16_t, std::string> MethodsIDMap = {
      {FUNCID_CLIENT_CS_SELF_CAST_SPELL_RESP, Text(11280)},
      {FUNCID_CLIENT_CS_OTHER_CAST_SPELL_RESP, Text(11281)},
      {FUNCID_CLIENT_CS_SPELL_DAMAGE_RESP, Text(11282)},
      {FUNCID_CLIENT_CS_SPELL_ACTION_RESP, Text(11283)},
      {FUNCID_CLIENT_CS_SPELL_ACTION_ORIGIN_RESP, Text(11284)},
      {FUNCID_CLIENT_CS_SPELL_TARGET_RESP, Text(11285)},
      {FUNCID_CLIENT_CS_OTHER_SPELL_ACTION_RESP, Text(11286)},
      {FUNCID_CLIENT_CS_SPELL_CD_CHANGE_RESP, Text(11287)},
      {FUNCID_CLIENT_CS_ADD_BUFF_RESP, Text(11288)},
      {FUNCID_CLIENT_CS_ON_BUFF_HP_CHANGE, Text(11289)},
      {FUNCID_CLIENT_CS_ON_MONSTER_PART_DESTROY, Text(11290)},
  };
};
