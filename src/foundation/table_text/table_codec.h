#pragma once

#include <cstddef>
#include <memory>
#include <span>
#include <string>
#include <string_view>

#include "platform/data/lua_table.h"

// A `LuaTable` as the text in which it travels, and back. table_scanner.h shows the form. Main thread only.
namespace CommonUtils {
// Raises for what would not arrive as it is: a text above 999 bytes, an entry without a value, a bare key or
// value that holds the format's own signs, more than 100 levels. An empty string key and a number that is not
// finite are written, although no reader gets them back.
std::string PackLuaTable(const platform::LuaTable& luaTable);
// No table is written as an empty one.
std::string PackLuaTable(const std::shared_ptr<platform::LuaTable>& luaTable);
// "s003Ann". Above 999 bytes it warns and raises.
std::string EncodeString(std::string_view value);

// Null on failure. All values but tables come back as texts. A nested table with a fault is logged and left
// out; a text that is cut off or nests too deep fails as a whole.
std::shared_ptr<platform::LuaTable> ParseLuaTable(std::string_view inputString);
std::shared_ptr<platform::LuaTable> ParseLuaTable(std::span<const std::byte> inputString);

// Single steps of the reader, which move `index` past what they take. Where there is no key, `DecodeKey` logs
// that and gives the empty string key or the integer key "-1". It raises for a count that is no number or
// reaches beyond the end.
bool DecodeKey(std::string_view inputString, size_t& index, std::string& key, bool& isString);
bool DecodeKey(std::span<const std::byte> inputString, size_t& index, std::string& key, bool& isString);
bool WaitChar(std::string_view inputString, char c, size_t& index);
bool WaitChar(std::span<const std::byte> inputString, char c, size_t& index);
}  // namespace CommonUtils
