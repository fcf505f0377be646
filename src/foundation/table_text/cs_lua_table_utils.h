#pragma once

#include <cstddef>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "platform/data/lua_table.h"

// Turns table text into a Lua chunk that returns the table, and can do nothing else but read globals.
//
//   {s002hp=120,s002id=L4294967296}   becomes   __i64_1=4294967296; return {['hp']=120,['id']=__i64_1}
//
// Beyond a magnitude of 2^53 an "L" value is an `int64` value, and an "L" key its decimal text. Every table's
// own chunk numbers its variables from 1, so a chunk of several tables is built with `Chunk::Append`.
class CSLuaTableUtils {
 public:
  static constexpr std::string_view __i64 = "__i64_";
  static constexpr std::string_view INT64_NEW = "__i64_{0}={1};";

  // A chunk that is being built.
  struct Chunk {
    // Appends a table that was parsed here. Its variables get the next numbers.
    void Append(const platform::LuaTable& table);

    // What must stand before the constructor.
    std::string Assignments() const;
    std::string ToString() const;

    std::vector<std::string> assignments;  // in the order of the input
    std::string constructor;
  };

  // A table without entries, whose `GetLuaString` is the chunk. Null on failure, which is logged unless the
  // input does not even begin with "{", or `isSilent`. An input of up to two characters, or bytes, gives a
  // new table.
  static std::shared_ptr<platform::LuaTable> ParseLuaTable(std::string_view inputString);
  static std::shared_ptr<platform::LuaTable> ParseLuaTable(std::span<const std::byte> inputString,
                                                           bool isSilent = false);

  // Appends the key at `index` and moves past it. Raises for a count that is no number or reaches beyond the
  // end.
  static bool DecodeKey(std::span<const std::byte> inputString, size_t& index, Chunk& chunk);
};
