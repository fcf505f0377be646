/*
 * Checks the turning of a table text into a Lua chunk that rebuilds the table. Numbers marked with
 * L go into numbered variables assigned ahead of the return statement, texts become quoted
 * literals, and other words are copied as they stand once accepted. Some tests compare the chunk
 * itself, others run it in a Lua state and ask about the result. A refused text gives no chunk at
 * all.
 */
#include "foundation/table_text/cs_lua_table_utils.h"

#include "foundation/table_text/lua_literal.h"
#include "foundation/table_text/table_samples.h"
#include "foundation/text/text_utils.h"
#include "platform/script/lua_state.h"
#include "support/game_test.h"

namespace test {
namespace {
using foundation::AsBytes;

class TableChunk : public GameTest {
 protected:
  // Empty for a failure.
  static std::string ChunkOf(std::string_view text) {
    const auto table = CSLuaTableUtils::ParseLuaTable(text);
    return table ? table->GetLuaString() : "";
  }

  // `question` is an expression about the table `t`.
  static std::string Ask(std::string_view text, std::string_view question) {
    // The chunk ends in a return, so it is wrapped in a function whose result becomes `t`.
    return platform::LuaState().RunChunk<std::string>(
        fmt::format("local t = (function() {} end)() return tostring({})", ChunkOf(text), question));
  }
};

TEST_F(TableChunk, IsExactToTheByte) {
  // Up to 2^53 in size, an L number is written as it is. Beyond that, where a double loses digits,
  // a value becomes an int64 and a key becomes a string. Later assignments stand in front of
  // earlier ones. The length of a text counts bytes, and a tab is escaped with three digits so
  // that the 1 after it is not taken into the escape.
  const std::pair<std::string, std::string> cases[] = {
      {"{s004name=s006O'Hara,s002hp=120,1=s000,s003pos={1=1.5E-05,2={}},s002id=L4294967296,L-15=L5}",
       "__i64_3=5;__i64_2=-15;__i64_1=4294967296; return {['name']='O\\'Hara',['hp']=120,[1]='',"
       "['pos']={[1]=1.5E-05,[2]={}},['id']=__i64_1,[__i64_2]=__i64_3}"},
      {"{1=L-9007199254740992,L09007199254740993=L-9007199254740993}",
       "__i64_3=int64.new('-9007199254740993');__i64_2='9007199254740993';__i64_1=-9007199254740992;"
       " return {[1]=__i64_1,[__i64_2]=__i64_3}"},
      {"{1=s009\\\n\r\t1\x7F好}", " return {[1]='\\\\\\n\\r\\0091\\127好'}"},
      {"{True=nil,-0x1F=false,_a1=-2e+3}", " return {[True]=nil,[-0x1F]=false,[_a1]=-2e+3}"},
      {"{}rest", " return {}"},
      {" 你好 ", "return {}"},
      {" {1=2}", ""},
  };
  for (const auto& [text, chunk] : cases) EXPECT_EQ(ChunkOf(text), chunk) << text;

  const auto table = CSLuaTableUtils::ParseLuaTable(AsBytes("{1=2}rest"));
  EXPECT_EQ(table->sourceLuaString, "{1=2}rest");
  // The entries exist only in the chunk; the table itself stays empty.
  EXPECT_EQ(table->Count(), 0);
  EXPECT_EQ(CSLuaTableUtils::ParseLuaTable(AsBytes("ab"))->GetLuaString(), "return {}");
}

TEST_F(TableChunk, GivesLuaExactNumbersAndBytes) {
  EXPECT_EQ(Ask("{1=L18446744073709551615}", "t[1]"), "18446744073709551615");
  EXPECT_EQ(Ask("{L-9223372036854775808=7}", "t['-9223372036854775808']"), "7");
  EXPECT_EQ(Ask("{L9007199254740992=7}", "t[2^53]"), "7");

  std::string bytes;
  // The digit after each byte would be swallowed by an escape with fewer than three digits.
  for (int byte = 0; byte < 256; ++byte) bytes += {static_cast<char>(byte), '1'};
  EXPECT_EQ(platform::LuaState().RunChunk<std::string>("return " + foundation::LuaLiteral(bytes)), bytes);
}

// A message holds 65,535 bytes, and Lua has limits on constants, registers and nesting.
TEST_F(TableChunk, CompilesForTheFullestAndDeepestMessage) {
  // 9,360 entries of 7 bytes make 65,525 with the rest, just under the limit. Their 18,720 numbers
  // could not be locals, of which Lua allows 200 in a function.
  EXPECT_EQ(Ask("{" + Repeated("L10=L1,", 9360) + "1=2}", "t[10]"), "1");
  EXPECT_EQ(Ask(Nested(100, "L9007199254740993"), "next(t)"), "9007199254740993");
}

TEST_F(TableChunk, LetsNoCodeIn) {
  // Accepted words are copied unquoted, so each of these must be refused both as a value and as a
  // key. `--1` would start a Lua comment, and the last two numbers lie one step outside the 64-bit
  // ranges.
  for (const char* code : {"f()",
                           "f'x'",
                           "a.b",
                           "a b",
                           "1+1",
                           "1-1",
                           "-x",
                           "--1",
                           "1--",
                           "-",
                           "1..2",
                           "#a",
                           "[[",
                           "1]",
                           "1;",
                           "1LL",
                           "1ULL",
                           "1i",
                           "0b1",
                           "0x1p4",
                           "0x1.8",
                           "0x",
                           "1e",
                           "1e9999999",
                           "function",
                           "not",
                           "goto",
                           "好",
                           "L1;f()",
                           "L--1",
                           "L+11",
                           "L1.5",
                           "L",
                           "L18446744073709551616",
                           "L-9223372036854775809"}) {
    SCOPED_TRACE(code);
    EXPECT_EQ(ChunkOf(fmt::format("{{1={}}}", code)), "");
    EXPECT_EQ(ChunkOf(fmt::format("{{{}=1}}", code)), "");
    EXPECT_THAT(TakeLog(),
                Lines("Decode Lua Table Value Error: 3 123,49,61,", "Decode Lua Table Key Error: "));
  }
}

TEST_F(TableChunk, FailsAsAWholeWithOneLine) {
  const std::pair<std::string, std::string> cases[] = {
      {"{1={L5=1}}", "Key Error: 5 "},
      {"{s000=1}", "Key Error: 1 "},
      {"{=1}", "Key Error: 1 "},
      {"{1={2=sabc}}", "Parse LuaTable error: 123,"},
      {"{1=s001ab", "cut off"},
      {Nested(101), "deeper than 100"},
      {std::string(100000, '{'), "Key Error"},
  };
  for (const auto& [text, line] : cases) {
    EXPECT_EQ(ChunkOf(text), "") << line;
    EXPECT_THAT(TakeLog(), Lines(line));
  }

  // The text in the table of L77 is itself `}}`, so counting braces would find the wrong end.
  const std::string whole = "{s002id=L42,L77={1=s002}},2={}},3=4}";
  ASSERT_NE(ChunkOf(whole), "");
  for (size_t length = 3; length < whole.size(); ++length) {
    EXPECT_EQ(ChunkOf(whole.substr(0, length)), "") << length;
    EXPECT_THAT(TakeLog(), Lines("Lua")) << length;
  }
}

TEST_F(TableChunk, GrowsByOneKey) {
  CSLuaTableUtils::Chunk chunk;
  size_t index = 1;
  EXPECT_TRUE(CSLuaTableUtils::DecodeKey(AsBytes("{L42=1}"), index, chunk));
  // The index has moved past L42 and stands on the equals sign.
  EXPECT_EQ(index, 4u);
  EXPECT_EQ(chunk.ToString(), "__i64_1=42; return [__i64_1]");
}
}  // namespace
}  // namespace test
