/*
 * Plain data for messages about items, prices, formulas and alchemy, with the codec's part
 * supplied by the macros. Entries are structs of their own, held in a vector by a wrapper message
 * or, for `PbItem`, by `PbWorldBossInfo`. The number in a field macro identifies the field on the
 * wire, so a new number changes the format, while a new order of lines breaks initializers that
 * name the fields.
 */
#pragma once

#include "proto/messages/pb_message.h"

// Items, prices and rewards. What the fields mean is up to the scripts. A name may come as bytes or as a
// text; neither fills the other.

struct PbItem {
  PROTO_MESSAGE(PbItem);
  PROTO_REQUIRED(1, uint32_t, item_id);
  PROTO_REQUIRED(2, uint32_t, item_count);
};

struct PbPriceInfo {
  PROTO_MESSAGE(PbPriceInfo);
  PROTO_REQUIRED(1, uint32_t, price_id);
  PROTO_FIELD(2, uint32_t, buy_count);
};

struct PbPriceList {
  PROTO_MESSAGE(PbPriceList);
  PROTO_FIELD(1, std::vector<PbPriceInfo>, price_info);
};

struct PbMfgFormulaInfo {
  PROTO_MESSAGE(PbMfgFormulaInfo);
  PROTO_REQUIRED(1, uint32_t, formula_id);
  PROTO_FIELD(2, uint32_t, cd);
};

struct PbMfgFormulaInfoList {
  PROTO_MESSAGE(PbMfgFormulaInfoList);
  PROTO_FIELD(1, std::vector<PbMfgFormulaInfo>, mfgFormulaInfoList);
};

struct PbTriggerCountInfo {
  PROTO_MESSAGE(PbTriggerCountInfo);
  PROTO_REQUIRED(1, uint32_t, id);
  PROTO_FIELD(2, uint32_t, count);
};

struct PbTriggerCountList {
  PROTO_MESSAGE(PbTriggerCountList);
  PROTO_FIELD(1, std::vector<PbTriggerCountInfo>, trigger_count_info);
};

// The fields with `mvp_` and those without are separate sets, each with its own two forms of the
// name: 1 and 20, 6 and 21. A field that comes with a number from 12 to 19 is unknown here and
// ends up in `extensionObject`.
struct PbWorldBossInfo {
  PROTO_MESSAGE(PbWorldBossInfo);
  PROTO_FIELD(1, proto::NullableBytes, mvp_name_bytes);
  PROTO_FIELD(2, uint32_t, mvp_level);
  PROTO_FIELD(3, uint32_t, mvp_vocation);
  PROTO_FIELD(4, uint32_t, mvp_damage);
  PROTO_FIELD(5, std::vector<PbItem>, mvp_item_list);
  PROTO_FIELD(6, proto::NullableBytes, name_bytes);
  PROTO_FIELD(7, uint32_t, level);
  PROTO_FIELD(8, uint32_t, vocation);
  PROTO_FIELD(9, std::vector<PbItem>, item_list);
  PROTO_FIELD(10, std::vector<PbItem>, my_item_list);
  PROTO_FIELD(11, uint32_t, monster_id);
  PROTO_FIELD(20, std::string, mvp_name);
  PROTO_FIELD(21, std::string, name);
};

struct PbAlchemyInvite {
  PROTO_MESSAGE(PbAlchemyInvite);
  // 64 bits wide, unlike the `uint32_t` ids above: a copy into 32 bits would drop the upper half.
  PROTO_REQUIRED(1, uint64_t, dbid);
  PROTO_REQUIRED(2, uint32_t, pos);
};

struct PbAlchemyAssist {
  PROTO_MESSAGE(PbAlchemyAssist);
  PROTO_REQUIRED(1, uint64_t, dbid);
  PROTO_FIELD(2, proto::NullableBytes, name_bytes);
  PROTO_REQUIRED(3, uint32_t, vocation);
  PROTO_REQUIRED(4, uint32_t, level);
  PROTO_REQUIRED(5, uint32_t, pos);
  PROTO_FIELD(7, std::string, name);
};

struct PbAlchemyAssistList {
  PROTO_MESSAGE(PbAlchemyAssistList);
  PROTO_FIELD(1, std::vector<PbAlchemyAssist>, alchemyAssistList);
};

struct PbAlchemyAssistCnt {
  PROTO_MESSAGE(PbAlchemyAssistCnt);
  PROTO_REQUIRED(1, uint32_t, cnt);
};
