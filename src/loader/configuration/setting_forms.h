#pragma once

#include <cstdint>
#include <string_view>

#include "foundation/system/system_config.h"
#include "foundation/text/number_text.h"

// The forms in which a text from a cfg or a system-config file becomes a field of `SystemConfig`. A value
// that is missing comes as the empty text.
namespace loader::forms {
using Form = void (*)(std::string_view value);

template <auto Field> void Text(std::string_view value) { SystemConfig::Instance().*Field = value; }

template <auto Field> void TextIfAny(std::string_view value) {
  if (!value.empty()) Text<Field>(value);
}

template <auto Field> void Integer(std::string_view value) {
  SystemConfig::Instance().*Field = foundation::TryParseNumber<int64_t>(value).value_or(0);
}

template <auto Field> void Flag(std::string_view value) { SystemConfig::Instance().*Field = value == "1"; }

template <auto Field> void FlagThatStays(std::string_view value) {
  if (!(SystemConfig::Instance().*Field)) Flag<Field>(value);
}
}  // namespace loader::forms
