#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "config/codec/rows.h"
#include "config/tables/game_data_table.h"
#include "platform/data/ordered_map.h"
#include "platform/math/color.h"

// Colours, font styles and the chat's emojis. None of these logs a missing row. What is kept here stays
// through every reload and override. Main thread only.

class color_helper {
 public:
  // Null for a missing row; the other two raise.
  static config::RowPtr<GameData::color> GetColorData(int32_t colorId);
  // Opaque, whatever the row says. It is kept.
  static platform::Color GetColor(int32_t colorId);
  // The colour as "FF8000". Empty for the id 0.
  static std::string GetColorString(int32_t colorId);
};

class style_helper {
 public:
  // A row of font_style, or null.
  static config::RowPtr<GameData::font_style> GetStyle(int32_t styleId);
};

// Each operation walks the table chat_emoji_animation once, and keeps the result if it is whole.
class chatemoji_helper {
 public:
  static const std::vector<std::string>& GetEmojiFirstSpriteNameList();
  // The sprite indices by those names. Raises if two rows have the same name.
  static const platform::OrderedMap<std::string, std::vector<int32_t>>& GetSpriteIndexListDict();
};
