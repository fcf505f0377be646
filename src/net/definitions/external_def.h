/*
 * Pairs fixed ids with method names for calls that come on top of the player's definition.
 * DefParser adds each pair to the client methods of that type, with one byte array as the
 * argument, and raises if the id or name is taken. Definitions number their client methods from 0,
 * so ids from 60001 up stay clear of a type with as many as 60001 methods.
 */
#pragma once

#include <cstdint>
#include <string>

#include "foundation/text/a10001.h"
#include "platform/data/ordered_map.h"

// The calls to the player's entity that no definition lists. Each carries one protobuf message.
struct ExternalDef : foundation::Names<ExternalDef> {
  // A new id needs a name below and a row in MethodsIDMap as well, since DefParser reads only the
  // map.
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

  const std::string SelfCastSpellResp = Text(11280);
  const std::string OtherCastSpellResp = Text(11281);
  const std::string SpellDamageResp = Text(11282);
  const std::string SpellActionResp = Text(11283);
  const std::string SpellActionOriginResp = Text(11284);
  const std::string SpellTargetResp = Text(11285);
  const std::string OtherSpellActionResp = Text(11286);
  const std::string SpellCdChangeResp = Text(11287);
  const std::string AddBuffResp = Text(11288);
  const std::string BuffHpChangeResp = Text(11289);
  const std::string MonsterPartDestroyResp = Text(11290);

  // Members are initialised in the order of their declaration, so the map must stay below the
  // names; above them it would copy strings that do not exist yet.
  const platform::OrderedMap<uint16_t, std::string> MethodsIDMap = {
      {FUNCID_CLIENT_CS_SELF_CAST_SPELL_RESP, SelfCastSpellResp},
      {FUNCID_CLIENT_CS_OTHER_CAST_SPELL_RESP, OtherCastSpellResp},
      {FUNCID_CLIENT_CS_SPELL_DAMAGE_RESP, SpellDamageResp},
      {FUNCID_CLIENT_CS_SPELL_ACTION_RESP, SpellActionResp},
      {FUNCID_CLIENT_CS_SPELL_ACTION_ORIGIN_RESP, SpellActionOriginResp},
      {FUNCID_CLIENT_CS_SPELL_TARGET_RESP, SpellTargetResp},
      {FUNCID_CLIENT_CS_OTHER_SPELL_ACTION_RESP, OtherSpellActionResp},
      {FUNCID_CLIENT_CS_SPELL_CD_CHANGE_RESP, SpellCdChangeResp},
      {FUNCID_CLIENT_CS_ADD_BUFF_RESP, AddBuffResp},
      {FUNCID_CLIENT_CS_ON_BUFF_HP_CHANGE, BuffHpChangeResp},
      {FUNCID_CLIENT_CS_ON_MONSTER_PART_DESTROY, MonsterPartDestroyResp},
  };
};
