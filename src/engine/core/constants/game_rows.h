#pragma once

#include <cstdint>

#include "foundation/text/nullable_text.h"
#include "platform/core/hook.h"

namespace engine {
struct ChineseRow {
  foundation::NullableText __content;
};

struct FontStyleRow {
  foundation::NullableText __color;  // absent for no colour
  int32_t __size = 0;                // 0 for none
  int32_t __bold = 0;
};

struct ColorRow {
  int32_t __r = 0, __g = 0, __b = 0, __a = 0;  // 0 to 255
};

// Finds rows of the config tables chinese, font_style and color: null for an id that the table lacks. A row
// is good until its table is loaded again.
struct GameRows {
  static inline platform::Hook<const ChineseRow*(int32_t id)> FindChinese{"XMLManager.chinese"};
  static inline platform::Hook<const FontStyleRow*(int32_t id)> FindFontStyle{"XMLManager.font_style"};
  static inline platform::Hook<const ColorRow*(int32_t id)> FindColor{"XMLManager.color"};
};
}  // namespace engine
