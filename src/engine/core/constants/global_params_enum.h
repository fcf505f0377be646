#pragma once

#include <cstdint>

// Rows of the config table of global parameters.
struct GlobalParamsEnum {
  static constexpr int32_t GEM_SCORE_TO_DIAMOND_FACTOR = 18;
  static constexpr int32_t NEW_SLOT_LEVEL = 20;
  static constexpr int32_t CHAT_MSG_MAX_CHAR_COUNT = 33;
  static constexpr int32_t FRIEND_BLESSING_LIMIT = 42;
  static constexpr int32_t FRIEND_BLESSED_LIMIT = 43;
  static constexpr int32_t FRIEND_INTIMATE_ITEM_LIMIT = 44;
  static constexpr int32_t RUNE_LOCATION_CD = 50;
  static constexpr int32_t RUNE_LOCATION_DAILY_TIME = 51;
  static constexpr int32_t RUNE_LOCATION_ICON = 52;
  static constexpr int32_t RUNE_LOCATION_NAME = 53;
  static constexpr int32_t RUNE_LOCATION_COLOR = 54;
  static constexpr int32_t RUNE_AUTO_SWALLOW_LEVEL_LIMIT = 55;
  static constexpr int32_t INTIMATE_LIMIT = 67;
  static constexpr int32_t FRIEND_LIMIT = 68;
  static constexpr int32_t ITEM_TYPE_TO_CHINESE_NAME = 72;
  static constexpr int32_t PROFICIENT_LEVEL = 75;
  static constexpr int32_t SPELL_SLOT_OPEN_LEVEL = 78;
  static constexpr int32_t ENERGY_BUY_ONCE_NUM = 106;
  static constexpr int32_t INVITE_CD = 113;
  static constexpr int32_t PRIVATE_CHAT_PLAYER_MAX_COUNT = 120;
  static constexpr int32_t PREVIEW_ATTACK_RANGE_ARGS = 134;
  static constexpr int32_t NOT_SHOW_EQUIP_ID = 156;
  static constexpr int32_t CHAT_NOTICE_TIME = 161;
  static constexpr int32_t SYSTEM_PUSH_TIME_INTERVAL = 162;
  static constexpr int32_t TEAM_TASK_DAY_MAX_REWARD = 180;
};
