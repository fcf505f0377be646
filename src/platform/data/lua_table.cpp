#include "platform/data/lua_table.h"

#include <algorithm>

namespace platform {
void LuaTable::Add(std::string_view key, bool isString, Value value) {
  if (!entries.Add(key, std::move(value))) throw Error("the table has the key \"{}\" already", key);
  if (!isString) integerKeys.emplace(key);
}

bool LuaTable::Remove(std::string_view key) {
  const std::string own(key);  // `key` may lie in the entry
  integerKeys.erase(own);
  return entries.Remove(own);
}

void LuaTable::Clear() {
  entries.Clear();
  integerKeys.clear();
}

bool LuaTable::ContainsValue(const Value& value) const {
  return std::ranges::any_of(entries, [&](const auto& entry) { return entry.second == value; });
}

const Value& LuaTable::operator[](std::string_view key) const {
  if (const Value* value = TryGetValue(key)) return *value;
  throw Error("the table has no key \"{}\"", key);
}

std::shared_ptr<LuaTable> LuaTable::GetLuaTable(std::string_view key) const {
  const Value* value = TryGetValue(key);
  return value ? value->To<std::shared_ptr<LuaTable>>().value_or(nullptr) : nullptr;
}

bool LuaTable::TryGetLuaTable(std::string_view key, std::shared_ptr<LuaTable>& table) const {
  table = GetLuaTable(key);
  return table != nullptr;
}
}  // namespace platform
