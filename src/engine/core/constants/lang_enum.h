#pragma once

#include <cstdint>

// Rows of the config table chinese that the code names.
struct LangEnum {
  static constexpr int32_t ITEM_QUALITY_GREEN = 26;
  static constexpr int32_t ITEM_QUALITY_BLUE = 27;
  static constexpr int32_t ITEM_QUALITY_PURPLE = 5036;
  static constexpr int32_t ITEM_QUALITY_ORANGE = 5037;
  static constexpr int32_t ITEM_QUALITY_GOLDEN = 5038;
};
