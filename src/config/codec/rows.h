#pragma once

#include <cstdint>
#include <string_view>

#include "config/codec/schema.h"
#include "foundation/text/nullable_text.h"

// A struct for each config table: `GameData::monster` is a row of the table monster, and `__lv` its column
// lv.
namespace GameData {
#define I(number, name) int32_t __##name = 0;
#define F(number, name) float __##name = 0;
#define S(number, name) foundation::NullableText __##name = {};
#define T(table, ...)                                                \
  struct table final {                                               \
    static constexpr config::TableId Table = config::TableId::table; \
    static constexpr std::string_view FileName = #table ".xml";      \
    __VA_ARGS__                                                      \
  };
#include "config/each_table.inc"
}  // namespace GameData
