#pragma once

#include <memory>
#include <optional>
#include <string_view>
#include <vector>

#include "platform/data/lua_table.h"
#include "platform/types/conversion.h"

namespace foundation {
// Owns the objects that a reading makes, since the result only names them. Records need no owner.
//   MadeObjects made;
//   const auto hero = CommonUtils::ParseLuaTable<Ref<Hero>>(table, &made);
using MadeObjects = std::vector<std::unique_ptr<platform::Object>>;
}  // namespace foundation

// Lists, maps, records and objects from a `LuaTable` or from table text. Leaves convert by `GetValue`, and a
// map's keys are texts or `int32_t`. A string key names a member; an entry that names none is logged and
// skipped. The answer is false if the result, or any part of it, could not be made. Main thread only.
namespace CommonUtils {
// An integer key names a member through the type's "s_dicProp", a constant or a class-wide property that maps
// numbers to names. Raises for a leaf or a key that does not fit its type.
bool ParseLuaTable(const platform::LuaTable& luaTable, const platform::Shape& type, platform::Value& result,
                   foundation::MadeObjects* made = nullptr);

// The type must be a map, unless the text is "{}". The integer key n is the n-th member, counting those of
// the bases first. Faults of the text are logged, not raised. An empty string counts as a fault, and leaves
// its member as it is.
bool ParseLuaTable(std::string_view inputString, const platform::Shape& type, platform::Value& result,
                   foundation::MadeObjects* made = nullptr);

namespace detail {
void LogMisfit(const platform::Shape& type);
}

// Reads either source. Nothing where the answer would be false.
template <class T, class Source>
std::optional<T> ParseLuaTable(const Source& source, foundation::MadeObjects* made = nullptr) {
  const platform::Shape& type = platform::Conversion<T>::shape;
  platform::Value value;
  if (!ParseLuaTable(source, type, value, made)) return std::nullopt;
  std::optional<T> result = platform::FromValue<T>(value);
  if (!result) detail::LogMisfit(type);
  return result;
}
}  // namespace CommonUtils
