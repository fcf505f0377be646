/*
 * Covers the helpers between network bytes, texts and Lua. ParseProto reads a message by a static
 * or a run-time type, with the two bytes "{}" as a special case that is logged and gives nothing.
 * Two functions convert between bytes and UTF-8 text. ProtoTableToLuaTable copies a LuaTable,
 * level by level, into tables that the scripts' CSCALL_CREATE_TABLE makes, so its tests first
 * define that function.
 */
#include "proto/codec/game_proto_utils.h"

#include "platform/data/lua_table.h"
#include "platform/script/lua_state.h"
#include "proto/codec/record_text.h"
#include "proto/messages/buff_messages.h"
#include "support/allocations.h"
#include "support/game_test.h"
#include "support/hex.h"

namespace proto {
namespace {
using platform::LuaState, platform::LuaTable, platform::LuaTableRef, platform::Value;
using test::FromHex, test::Lines, test::Raises;

using GameProtoUtilsTest = test::GameTest;

TEST_F(GameProtoUtilsTest, ParsesByAClassKnownAtCompileTimeOrAtRunTime) {
  // Only the exact text "{}" is special. In the third case 7B opens group 15, 7D with four zero
  // bytes is a float in it and 7C closes it, after which buff_id is read as usual.
  const std::pair<std::string, std::string> cases[] = {
      {FromHex("08 AC 02 10 F4 03"), "{buff_id: 300, remain_tick: 500}"},
      {"", "{}"},
      {"{}" + FromHex("00 00 00 00 7C 08 07"), "{buff_id: 7}"},  // an unknown group with a float in it
  };
  for (const auto& [bytes, text] : cases) {
    EXPECT_EQ(ToText(GameProtoUtils::ParseProto<PbBuff>(bytes)), text);
    EXPECT_EQ(ToText(GameProtoUtils::ParseProto(bytes, typeid(PbBuff)).As<PbBuff>()), text);
    // Comes after both reads, and the next case shows that parsing works again after it.
    GameProtoUtils::CloseStream();
  }
}

TEST_F(GameProtoUtilsTest, TwoBracesAreNoMessage) {
  EXPECT_FALSE(GameProtoUtils::ParseProto<PbBuff>("{}"));
  EXPECT_FALSE(GameProtoUtils::ParseProto("{}", typeid(PbBuff)));

  const auto line = testing::HasSubstr(" [ERROR]: ParseProto Wrong! {}\n  at ");
  EXPECT_THAT(TakeLog(), testing::ElementsAre(line, line));
}

TEST_F(GameProtoUtilsTest, AFaultReachesTheCallerAndLeavesNothingBehind) {
  EXPECT_THAT([] { GameProtoUtils::ParseProto<PbBuff>(FromHex("08 07 10 F4")); },
              Raises("PbBuff, field remain_tick"));
  EXPECT_THROW(GameProtoUtils::ParseProto("", typeid(LuaTable)), Error);

  // The failed parse above had already read buff_id 7. It must not turn up here, so nothing of
  // that message may be reused.
  EXPECT_EQ(ToText(GameProtoUtils::ParseProto<PbBuff>(FromHex("10 01"))), "{remain_tick: 1}");
}

TEST_F(GameProtoUtilsTest, AMessageOfNumbersAllocatesNothing) {
  const std::string bytes = FromHex("08 09 10 AC 02 18 01 20 F4 03");
  std::optional<PbAddBuff> message;
  const auto parse = [&] { message = GameProtoUtils::ParseProto<PbAddBuff>(bytes); };
  // The first call may allocate for one-time setup, so it runs before the counting.
  parse();

  EXPECT_EQ(test::CountAllocations(parse), 0u);
  EXPECT_EQ(message.value().remain_tick, 500);
}

TEST_F(GameProtoUtilsTest, BytesThatAreNoUtf8BecomeReplacementCharacters) {
  // Each byte that cannot start a character gives its own U+FFFD, as in C0 AF, while a character
  // cut off at the end gives one. A zero byte is valid and does not end the text.
  const std::pair<std::string, std::string> cases[] = {
      {"", ""},
      {"61 00 E5 89 91 F0 9F 97 A1", std::string("a") + '\0' + "剑\U0001F5E1"},
      {"61 FF 62", "a\uFFFDb"},
      {"C0 AF", "\uFFFD\uFFFD"},
      {"61 E5", "a\uFFFD"},
  };
  for (const auto& [hex, text] : cases) EXPECT_EQ(GameProtoUtils::ParseByteArrToString(FromHex(hex)), text);
}

TEST_F(GameProtoUtilsTest, OnlyAnAbsentTextHasNoBytes) {
  EXPECT_EQ(GameProtoUtils::ParseStringToByteArr("a剑"), FromHex("61 E5 89 91"));
  EXPECT_EQ(GameProtoUtils::ParseStringToByteArr(""), "");
  EXPECT_THAT([] { GameProtoUtils::ParseStringToByteArr(nullptr); }, Raises("no text"));
}

class ProtoTableTest : public test::WorldTest {
 protected:
  // The scripts' tables tell what is stored in them, and in what order.
  ProtoTableTest() {
    // The returned table itself stays empty, so __newindex fires at every assignment and records
    // it in order. Texts are shown in quotes, which tells the key "1" from the number 1.
    lua.RunChunk(R"(
      local function show(value) return type(value) == 'string' and '"' .. value .. '"' or tostring(value) end
      function CSCALL_CREATE_TABLE()
        local items = {}
        return setmetatable({}, {
          __newindex = function(_, key, value) table.insert(items, show(key) .. ' = ' .. show(value)) end,
          __tostring = function() return '{' .. table.concat(items, ', ') .. '}' end})
      end)");
  }

  LuaTableRef Convert() { return GameProtoUtils::ProtoTableToLuaTable(lua, *table); }

  LuaState lua;
  std::shared_ptr<LuaTable> table = std::make_shared<LuaTable>();
};

TEST_F(ProtoTableTest, AllKeysBecomeTextsAndInnerTablesTheScriptsOwn) {
  const auto inner = std::make_shared<LuaTable>();
  inner->Add(2, true);
  table->Add("name", "sword");
  table->Add(1, 2.5);
  table->Add("nothing", Value());
  table->Add("a", inner);
  // The same table in two places is no cycle: it is converted twice. The null entry before it
  // leaves no trace in the result.
  table->Add("again", inner);

  EXPECT_EQ(lua.Call<std::string>("tostring", Convert()),
            R"({"name" = "sword", "1" = 2.5, "a" = {"2" = true}, "again" = {"2" = true}})");
}

TEST_F(ProtoTableTest, RefusesMoreThanAHundredLevels) {
  // Moves the present table one level down, into a new outer one.
  const auto wrap = [&] {
    const auto inner = std::exchange(table, std::make_shared<LuaTable>());
    table->Add("inner", inner);
  };
  // 99 wraps around the first table make exactly 100 levels, which still pass; the next wrap makes
  // 101.
  for (int levels = 1; levels < 100; ++levels) wrap();
  EXPECT_TRUE(Convert());

  wrap();
  EXPECT_THAT([&] { Convert(); }, Raises("nested too deeply"));
}

TEST_F(ProtoTableTest, RefusesATableThatHoldsItself) {
  table->Add("self", table);
  EXPECT_THAT([&] { Convert(); }, Raises("holds itself"));

  // Breaks the cycle of shared pointers, which would otherwise keep the table alive, and shows
  // that the failed attempt left no mark on it.
  table->Clear();
  EXPECT_TRUE(Convert());
}

TEST_F(ProtoTableTest, WithoutTheScriptsFunctionOnlyAnEntryRaises) {
  lua.RunChunk("CSCALL_CREATE_TABLE = nil");
  // An empty table has nothing to store, so the missing function gives an empty reference; an
  // entry turns that into an error. Both attempts are logged.
  EXPECT_FALSE(Convert());

  table->Add("a", 1);
  EXPECT_THAT([&] { Convert(); }, Raises("CSCALL_CREATE_TABLE gave no table"));
  EXPECT_THAT(TakeLog(), Lines("CSCALL_CREATE_TABLE", "CSCALL_CREATE_TABLE"));
}
}  // namespace
}  // namespace proto
