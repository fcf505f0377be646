#pragma once

#include <cstdint>
#include <memory>
#include <ranges>
#include <set>
#include <string>
#include <string_view>

#include "platform/core/object.h"
#include "platform/data/value.h"

namespace platform {
// The table that travels between server, client and scripts: entries in the order of adding, each under a key
// text that is either a string key or an integer key. Apart from the entries it holds Lua source, which a
// converter sets; neither follows the other. It is shared, with scripts too. Main thread only.
class LuaTable final : public Object {
 public:
  // Each raises for a key that is there already, and leaves the table as it was.
  void Add(std::string_view key, bool isString, Value value);
  void Add(std::string_view key, Value value) { Add(key, true, std::move(value)); }
  template <std::integral Integer> void Add(Integer key, Value value) {
    Add(std::to_string(key), false, std::move(value));
  }
  // Under the nearest 32-bit integer, halves to even. Raises beyond that range.
  void Add(float key, Value value) { Add(Value(key).As<int32_t>(), std::move(value)); }
  // A key that is there keeps its place and kind; a new one is a string key.
  void Set(std::string_view key, Value value) { entries.Set(key, std::move(value)); }

  bool Remove(std::string_view key);
  // Both texts stay.
  void Clear();

  int32_t Count() const { return static_cast<int32_t>(entries.Count()); }
  bool ContainsKey(std::string_view key) const { return entries.Contains(key); }
  bool ContainsValue(const Value& value) const;
  // True also for a key that is not there.
  bool IsKeyString(std::string_view key) const { return !integerKeys.contains(key); }
  bool IsLuaTable(std::string_view key) const { return GetLuaTable(key) != nullptr; }

  // Raises for a missing key.
  const Value& operator[](std::string_view key) const;
  // Null for a missing key.
  const Value* TryGetValue(std::string_view key) const { return entries.Find(key); }
  // Null unless the key is there and its value is a table.
  std::shared_ptr<LuaTable> GetLuaTable(std::string_view key) const;
  bool TryGetLuaTable(std::string_view key, std::shared_ptr<LuaTable>& table) const;

  auto Keys() const { return std::views::keys(entries); }
  auto Values() const { return std::views::values(entries); }
  auto begin() const { return entries.begin(); }
  auto end() const { return entries.end(); }

  const std::string& GetLuaString() const { return luaString; }
  const std::string& ToString() const { return luaString; }
  void SetLuaString(std::string source) { luaString = std::move(source); }

  std::string sourceLuaString;  // the wire text from which the Lua source was made

 private:
  Map entries;
  std::set<std::string, std::less<>> integerKeys;
  std::string luaString = "return {}";
};
}  // namespace platform
