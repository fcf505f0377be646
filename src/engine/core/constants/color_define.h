#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "platform/math/color.h"

// The rows of the config table color. A colour that was found once is kept, whatever becomes of its row. The
// first use reads the names from the table chinese. Main thread only.
class ColorDefine {
 public:
  // White for an id that the table lacks.
  static platform::Color GetColorById(int32_t colorId);
  // As a colour tag has it: "#FF8000". White for an id that the table lacks.
  static std::string GetColorHexToken(int32_t colorId);
  // Puts the content into a colour tag.
  static std::string GetColorHtmlString(int32_t colorId, std::string_view content);
  // Only the colours from green to dark golden have a name. Raises for the others.
  static std::string GetColorName(int32_t colorId);

  // Items have the qualities 1 to 6. Any other is logged and has the colour id 0; `GetNewQualityColor`
  // raises.
  static int32_t GetNewQualityColorId(int32_t quality);
  static platform::Color GetNewQualityColor(int32_t quality);
  static std::string GetQualityWithColorHtmlString(int32_t quality, std::string_view content);

  static constexpr int32_t COLOR_ID_WHITE = 1;
  static constexpr int32_t COLOR_ID_GREEN = 2;
  static constexpr int32_t COLOR_ID_BLUE = 3;
  static constexpr int32_t COLOR_ID_PURPLE = 4;
  static constexpr int32_t COLOR_ID_ORANGE = 5;
  static constexpr int32_t COLOR_ID_DARK_GOLDEN = 6;
  static constexpr int32_t COLOR_ID_RED = 7;
  static constexpr int32_t COLOR_ID_GOLDEN = 8;
  static constexpr int32_t COLOR_ID_DARK_BLUE = 9;
  static constexpr int32_t COLOR_ID_SKY_BLUE = 10;
  static constexpr int32_t COLOR_ID_PINK = 11;
  static constexpr int32_t COLOR_ID_GRAY = 12;
  static constexpr int32_t COLOR_ID_CHAT_ALL = 13;
  static constexpr int32_t COLOR_ID_CHAT_WORLD = 14;
  static constexpr int32_t COLOR_ID_CHAT_NEARBY = 15;
  static constexpr int32_t COLOR_ID_CHAT_TEAM = 16;
  static constexpr int32_t COLOR_ID_CHAT_GUILD = 17;
  static constexpr int32_t COLOR_ID_CHAT_PRIVATE = 18;
  static constexpr int32_t COLOR_ID_CHAT_HELP = 19;
  static constexpr int32_t COLOR_ID_CHAT_RUMOR = 20;
  static constexpr int32_t COLOR_NUMBER_GREEN = 22;
  static constexpr int32_t COLOR_NUMBER_BLUE = 23;
  static constexpr int32_t PLAYER_AVATAR_INFO_COLOR = 30;
  static constexpr int32_t ENTITY_AVATAR_INFO_COLOR = 31;
  static constexpr int32_t ENTITY_NPC_INFO_COLOR = 32;
  static constexpr int32_t COLOR_ID_NEW_GREEN = 33;
  static constexpr int32_t COLOR_ID_NEW_BLUE = 34;
  static constexpr int32_t COLOR_ID_NEW_PURPLE = 35;
  static constexpr int32_t COLOR_ID_NEW_ORANGE = 36;
  static constexpr int32_t COLOR_ID_NEW_DARK_GOLDEN = 37;
  static constexpr int32_t COLOR_ID_GUILD_NAME = 48;
  static constexpr int32_t COLOR_ID_SUIT_MEET = 49;
  static constexpr int32_t COLOR_ID_SUIT_NOT_MEET = 50;
  static constexpr int32_t COLOR_ID_TEXT_GOLDEN = 57;
};
