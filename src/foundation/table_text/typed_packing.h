#pragma once

#include <memory>

#include "platform/data/lua_table.h"
#include "platform/types/conversion.h"

// Lists, maps, records and objects as a `LuaTable`. typed_reading.h is the way back. Main thread only.
//
//   list             its items under the integer keys 1, 2, 3 ...
//   map              integer keys if its key type is `int32_t`, else string keys
//   record, object   the members that its own rows in the type registry list, under 1, 2, 3 ...
//   LuaTable         itself; a copy, if it is not given as a share
//   script's table   as `FromScript` makes it
//
// Numbers, texts and booleans go in as they are, but a boolean in a list or a map is 1 or 0. A member of an
// enumeration is its number. All else becomes a nested table.
namespace CommonUtils {
// Numbers, texts and booleans.
bool IsBaseType(const platform::Shape& type);

// A failure is logged and ends the table in which it lies; `result` keeps all the rest, and the answer is
// false. Raises for a `target` of another kind, and for more than 100 levels.
bool PackLuaTable(const platform::Value& target, const platform::Shape& type,
                  std::shared_ptr<platform::LuaTable>& result);

// Packs a plain `Value`, too, whose maps have string keys.
template <class T> bool PackLuaTable(const T& target, std::shared_ptr<platform::LuaTable>& result) {
  return PackLuaTable(platform::ToValue(target), platform::Conversion<T>::shape, result);
}
}  // namespace CommonUtils
