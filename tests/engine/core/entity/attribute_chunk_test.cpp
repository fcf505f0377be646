/*
 * Writes attributes into a Lua chunk with AttributeChunk, runs the chunk in a real Lua state and
 * compares the table it returns with what went in. This shows that values keep their type and
 * precision, and that neither names nor texts are taken for code.
 */
#include "engine/core/entity/attribute_chunk.h"

#include <limits>

#include "platform/script/lua_state.h"
#include "support/game_test.h"

namespace test {
namespace {
using namespace std::literals;
using platform::LuaTableRef, platform::Value;

class ArrivalChunk : public GameTest {
 protected:
  LuaTableRef Run(std::initializer_list<std::pair<std::string, Value>> attributes) {
    AttributeChunk chunk;
    for (const auto& [name, value] : attributes) chunk.Add(name, value);
    return lua.RunChunk<LuaTableRef>(chunk.Finish());
  }

  platform::LuaState lua;
};

// Holds quote marks, brackets, a comment, line breaks and a zero byte, which could end a Lua
// string early if they were written as they are. The sv suffix keeps the part after the zero.
constexpr std::string_view Hostile = "'} os.time() --[[\\'\\n\"]]\r\n\t\0\x7F return {1LL} 好"sv;

TEST_F(ArrivalChunk, BringsEachValueAsItWasSent) {
  // The second half of the condition is for NaN, the only value that differs from itself.
  lua.RunChunk("function Same(a, b) return type(a) == type(b) and (a == b or a ~= a and b ~= b) end");
  constexpr double Infinity = std::numeric_limits<double>::infinity();
  // The integers lie at the ends of their types and around 2^53, which is 9007199254740992. A Lua
  // number is a double and cannot hold 9007199254740993, so such a value has to arrive in a wider
  // form.
  const Value values[] = {nullptr,
                          true,
                          false,
                          int8_t{-128},
                          uint8_t{255},
                          int16_t{-32768},
                          uint16_t{65535},
                          int32_t{-2147483647 - 1},
                          uint32_t{4294967295},
                          int64_t{7},
                          int64_t{-9007199254740992},
                          int64_t{-9007199254740993},
                          std::numeric_limits<int64_t>::min(),
                          uint64_t{9007199254740993},
                          std::numeric_limits<uint64_t>::max(),
                          0.1f,
                          std::numeric_limits<float>::max(),
                          0.1,
                          5e-324,
                          std::numeric_limits<double>::max(),
                          Infinity,
                          -Infinity,
                          std::numeric_limits<double>::quiet_NaN(),
                          "",
                          Hostile,
                          platform::ToBytes(Hostile)};
  for (const Value& value : values) {
    EXPECT_TRUE(lua.Call<bool>("Same", value, Run({{"it", value}}).Get("it"))) << value.Describe();
  }
}

TEST_F(ArrivalChunk, NeverRunsAName) {
  // Keywords, digits and the empty name are no identifiers in Lua, and the last two would call f
  // if they were pasted in as code. The value has to be found under exactly the name given.
  for (const std::string name : {"hp", "end", "nil", "true", "血", "1", "", "a=f(),b", "x'] = f(), ['y"}) {
    EXPECT_EQ(Run({{name, 5}}).Get<int>(name), 5) << name;
  }
}

TEST_F(ArrivalChunk, KeepsTheWideNumbersOfItsTablesApart) {
  const auto table = [](std::string_view text) { return CSLuaTableUtils::ParseLuaTable(text); };
  // Wide numbers occur as a value, as a key and deep inside a table, while L5 fits an ordinary
  // number. The text in b is 15 characters of what looks like code and must stay text. The text in
  // e does not parse and becomes nil.
  lua.Globals().Set("t", Run({{"a", table("{1=L9007199254740993,2=L5}")},
                              {"b", table("{1=s015return __i64_1;}")},
                              {"c", table("{L9007199254740995={1=L6},2=L9007199254740997}")},
                              {"d", table("{}")},
                              {"e", table("{1=broken(")}}));
  TakeLog();
  // table.concat takes only strings and numbers, so the wide values and the nils go through
  // tostring. The wide key is looked up as a string.
  EXPECT_EQ(lua.RunChunk<std::string>(R"(
    return table.concat({tostring(t.a[1]), t.a[2], t.b[1], t.c['9007199254740995'][1], tostring(t.c[2]),
                         tostring(next(t.d)), tostring(t.e)}, ' '))"),
            "9007199254740993 5 return __i64_1; 6 9007199254740997 nil nil");
}
}  // namespace
}  // namespace test
