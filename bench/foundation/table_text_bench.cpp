/*
 * Times parsing a generated table text against LuaJIT loading the same rows, which the parsed
 * table itself writes back as a chunk.
 */
#include <fmt/core.h>

#include <lua.hpp>

#include "foundation/table_text/cs_lua_table_utils.h"
#include "support/comparison.h"

namespace {
constexpr size_t TextLength = 60'000;

// Half of its values are 64-bit, and half of those lie beyond 2^53.
std::string TableText() {
  std::string text;
  // Row 1 has the id 2^53 + 1 = 9007199254740993, which no double holds. The shift would overflow
  // from row 1024 on, but at some 90 characters a row the text ends near row 650.
  for (int64_t row = 1; text.size() < TextLength; ++row) {
    text += fmt::format("{}{}={{s002id=L{},s004time=L{},s004name=s008item{:04},s005count={}}}",
                        row == 1 ? '{' : ',', row, (row << 53) + 1, 1'700'000'000'000 + row, row, row % 99);
  }
  return text + '}';
}

void Convert(benchmark::State& state) {
  const std::string text = TableText();
  for (auto _ : state) benchmark::DoNotOptimize(CSLuaTableUtils::ParseLuaTable(text));
}

void Compile(benchmark::State& state) {
  const std::string chunk = CSLuaTableUtils::ParseLuaTable(TableText())->GetLuaString();
  lua_State* lua = luaL_newstate();
  for (auto _ : state) {
    // A failed load leaves its message where the chunk would be, so one pop levels the stack
    // either way.
    if (luaL_loadbuffer(lua, chunk.data(), chunk.size(), "table") != 0) state.SkipWithError("no chunk");
    lua_pop(lua, 1);
  }
  lua_close(lua);
}

const bench::Row TableChunk({.name = "table_chunk",
                             .measured = Convert,
                             .atMost = 1,
                             .baseline = Compile,
                             .baselineText = "LuaJIT compiling that chunk"});
}  // namespace
