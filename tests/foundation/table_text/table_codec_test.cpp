/*
 * Checks packing a table into text and parsing it back, and the two-byte length put in front of a
 * message. A text is written as s, three digits of byte length and the bytes, so it may hold
 * separators; bare values come back as texts, since their kind is not kept. Packing refuses what
 * would be read differently, while parsing keeps what it can of damaged input.
 */
#include "foundation/table_text/table_codec.h"

#include "foundation/table_text/length_head.h"
#include "foundation/table_text/table_samples.h"
#include "foundation/text/text_utils.h"
#include "support/game_test.h"

namespace test {
namespace {
using namespace CommonUtils;
using namespace platform;
using namespace std::string_literals;
using foundation::AsBytes;
using TableCodec = GameTest;

std::string PackOne(std::string_view key, bool isString, Value value) {
  LuaTable table;
  table.Add(key, isString, std::move(value));
  return PackLuaTable(table);
}

TEST_F(TableCodec, WritesEachKindAndReadsLeavesBackAsTexts) {
  const auto position = std::make_shared<LuaTable>();
  position->Add(1, 1.5f);
  position->Add(2, -2);
  LuaTable table;
  table.Add("名字", ",}={");
  table.Add("7", true);
  // The float key 7.5 is written as the integer key 8.
  table.Add(7.5f, "");
  table.Add("pos", position);
  table.Add(UINT64_MAX, 0.00001);
  table.Add("none", std::make_shared<LuaTable>());

  const std::string text = PackLuaTable(table);
  EXPECT_EQ(
      text,
      "{s006名字=s004,}={,s0017=True,8=s000,s003pos={1=1.5,2=-2},18446744073709551615=1E-05,s004none={}}");
  EXPECT_EQ(PackLuaTable(ParseLuaTable(AsBytes(text))),
            "{s006名字=s004,}={,s0017=s004True,8=s000,s003pos={1=s0031.5,2=s002-2},"
            "18446744073709551615=s0051E-05,s004none={}}");
  EXPECT_EQ(PackLuaTable(nullptr), "{}");
}

TEST_F(TableCodec, WritesNothingThatWouldArriveAsSomethingElse) {
  const std::string longest(999, 'x');
  // Three digits of length allow 999 bytes at most.
  EXPECT_EQ((*ParseLuaTable(PackOne(longest, true, longest)))[longest], Value(longest));

  EXPECT_THAT([&] { PackOne("1", false, longest + "x"); }, Raises("1000 bytes"));
  EXPECT_THAT([&] { PackOne(longest + "x", true, 1); }, Raises("1000 bytes"));
  EXPECT_THAT(TakeLog(), Lines("PackLuaTable EncodeString overflow: xxx", "overflow"));
  EXPECT_THAT([] { PackOne("hp", true, {}); }, Raises("\"hp\" has no value"));
  // Written bare, this key would give {1=2,3=4}, which reads as two entries.
  EXPECT_THAT([] { PackOne("1=2,3", false, 4); }, Raises("cannot stand bare"));
  EXPECT_THAT([] { PackOne("1", false, Vector3()); }, Raises("cannot stand bare"));

  const auto loop = std::make_shared<LuaTable>();
  loop->Add(1, loop);
  EXPECT_THAT([&] { PackLuaTable(loop); }, Raises("deeper than 100"));
  // The table holds a shared pointer to itself, so without this it would never be freed.
  loop->Clear();
}

TEST_F(TableCodec, ReadsWhatItCanOfADamagedText) {
  // In {1={2=5,2=6,3=7}} the repeated key ends the inner table, which is dropped; reading goes on
  // in the outer one, so 3=7 lands there. A repeated key at the top level fails the whole text. In
  // {=5} the missing key becomes -1, but an entry without a value, as in {1=5,2=}, is left out.
  const struct {
    std::string text;
    std::string read;  // written again; empty for a failure
    std::string line = {};
  } cases[] = {
      {" {} ", "{}"},
      {"{1=2} ", "{1=s0012}"},
      {" {1=2}", ""},
      {"{1=2", ""},
      {"{s001a=s001b}{}", "{s001a=s001b}"},
      {"{L77=L5}", "{L77=s002L5}"},
      {"{s001as-01}", "{s001a=s000}"},
      {"{=5}", "{-1=s0015}", "Decode Lua Table Key Error: 1 {=5}"},
      {"{s000=5}", "{s000=s000}", "Decode Lua Table Key Error: 1 "},
      {"{1=5,2=}", "{1=s0015}", "Decode Lua Table Value Error: 7 "},
      {"{1=5,1=6}", "", "Parse LuaTable error: {1=5,1=6}"},
      {"{1={2=5,2=6,3=7}}", "{3=s0017}", "has the key \"2\" already"},
      {"{1=sabc}", "", "Parse LuaTable error: "},
      {"{1={2={3=4}}", "", "cut off"},
      {"{1={2=s009ab}}", "", "cut off"},
      {"{1={2=s001ab}", "", "cut off"},
      {Nested(100), Nested(100)},
      {Nested(101), "", "deeper than 100"},
  };
  for (const auto& [text, read, line] : cases) {
    SCOPED_TRACE(text);
    const auto table = ParseLuaTable(text);
    EXPECT_EQ(table ? PackLuaTable(table) : "", read);
    EXPECT_THAT(TakeLog(), LineOrNone(line));
  }
}

TEST_F(TableCodec, AHostileTextCostsFewLinesAndIsShownOnce) {
  const std::string text = "{" + Repeated("1={=1,=1,", 5000) + "}";
  ParseLuaTable(text);
  const std::vector<std::string> lines = TakeLog();
  // The text has 10,000 missing keys, two in each repeat, but at most 11 lines may come of it.
  ASSERT_THAT(lines.size(), testing::AllOf(testing::Gt(1u), testing::Le(11u)));
  EXPECT_NE(lines.front().find(text), text.npos);
  EXPECT_LT(lines.back().size(), text.size());
}

TEST_F(TableCodec, StepsThroughAText) {
  constexpr std::string_view Text = "s002a==12=";
  // The index is 6 after the key `a=`, 7 after the equals sign and 9 after 12. A failed call
  // leaves it where it was, so the next WaitChar can still read the last sign.
  size_t index = 0;
  std::string key;
  bool isString = false;
  EXPECT_TRUE(DecodeKey(Text, index, key, isString) && isString && key == "a=");
  EXPECT_FALSE(WaitChar(Text, ',', index));
  EXPECT_TRUE(WaitChar(Text, '=', index));
  EXPECT_TRUE(DecodeKey(Text, index, key, isString) && !isString && key == "12");
  EXPECT_FALSE(DecodeKey(AsBytes(Text), index, key, isString));
  EXPECT_THAT(TakeLog(), Lines("Key Error: 9 115,48,48,50,"));
  EXPECT_TRUE(WaitChar(AsBytes(Text), '=', index));
  EXPECT_FALSE(WaitChar(Text, '=', index));
  EXPECT_EQ(index, Text.size());
}

TEST(LengthHead, HasItsLowByteFirstAndNeverLies) {
  const std::string bytes(300, 'x');
  // 300 is 0x012C, so 2C comes before 01.
  EXPECT_EQ(FillLengthHead(bytes), "\x2C\x01" + bytes);
  EXPECT_EQ(FillLengthHead("xyz", 2), "\x02\0xy"s);
  EXPECT_THAT([] { FillLengthHead("xyz", 4); }, Raises("length 4"));
  // 65,535 is the most that two bytes can hold.
  EXPECT_THAT([] { FillLengthHead(std::string(65536, 'x')); }, Raises("too many"));
}
}  // namespace
}  // namespace test
