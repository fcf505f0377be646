/*
 * Runs values through the codecs that TypeMapping finds by type name and compares the results in
 * both directions. Written() encodes one value into a fresh writer; decoding goes through a
 * MessageReader over given bytes. The Values table serves two tests: one reads whole bodies, the
 * other cuts them short at each length. A refused value shows as platform::Error, while an unknown
 * type name only leaves a log line.
 */
#include "net/codec/value_codecs.h"

#include <cmath>

#include "net/codec/type_mapping.h"
#include "platform/data/lua_table.h"
#include "support/game_test.h"
#include "support/hex.h"

namespace {
using namespace test;
using platform::Bytes, platform::List, platform::Value;

using ValueCodecs = GameTest;

std::string Written(std::string_view typeName, const Value& value) {
  net::MessageWriter writer;
  TypeMapping::GetVObject(typeName).Encode(value, writer);
  return std::string(writer.Bytes());
}

// bytes is what Encode writes, readBack what Decode makes of it. The two signed 64-bit rows do not
// return their value, as they are written high byte first but read low byte first: 1 becomes 1 <<
// 56. The count before a STRING or blob counts bytes, so the two characters of the first row give
// 3.
const struct {
  std::string_view typeName;
  Value value;
  std::string_view bytes;
  Value readBack;
} Values[] = {
    {"STRING", "a\u00E9", "00 03 61 C3 A9", "a\u00E9"},
    {"STRING", "", "00 00", ""},
    {"INT8", -128, "80", int8_t{-128}},
    {"UINT8", 255, "FF", uint8_t{255}},
    {"INT16", -2, "FF FE", int16_t{-2}},
    {"UINT16", 300, "01 2C", uint16_t{300}},
    {"INT32", 15000, "00 00 3A 98", 15000},
    {"UINT32", 4294967295.0, "FF FF FF FF", 4294967295u},
    {"INT64", 1, "00 00 00 00 00 00 00 01", int64_t{1} << 56},
    {"INT64_UD", -2, "FF FF FF FF FF FF FF FE", -(int64_t{1} << 56) - 1},
    {"UINT64", 258, "02 01 00 00 00 00 00 00", uint64_t{258}},
    {"FLOAT", 1, "00 00 80 3F", 1.0f},
    {"FLOAT64", 1, "00 00 00 00 00 00 F0 3F", 1.0},
    {"BOOL", true, "01", true},
    {"BLOB", platform::ToBytes("\x01\xFF"), "00 02 01 FF", platform::ToBytes("\x01\xFF")},
    {"PB_BLOB", Bytes(), "00 00", Bytes()},
};

TEST_F(ValueCodecs, WriteTheBytesOfTheServersAndKeepTheTypeInReading) {
  for (const auto& [typeName, value, hex, readBack] : Values) {
    SCOPED_TRACE(typeName);
    EXPECT_EQ(ToHex(Written(typeName, value)), hex);
    const std::string bytes = FromHex(hex);
    net::MessageReader reader(bytes);
    EXPECT_EQ(TypeMapping::GetVObject(typeName).Decode(reader), readBack);
    EXPECT_TRUE(reader.IsAtEnd());
  }
}

// The bytes that a value lacks lie right behind the body, as those of the next message do.
TEST_F(ValueCodecs, ReadNothingBehindTheBody) {
  for (const auto& [typeName, value, hex, readBack] : Values) {
    const std::string bytes = FromHex(hex);
    for (size_t length = 0; length < bytes.size(); ++length) {
      SCOPED_TRACE(fmt::format("{} bytes of {}", length, typeName));
      net::MessageReader reader(std::string_view(bytes).substr(0, length));
      EXPECT_THROW(TypeMapping::GetVObject(typeName).Decode(reader), platform::Error);
      // A counted type has read its two-byte count before it finds the body short: 00 03 61 C3 A9
      // cut to 4 bytes fails at position 2, cut to 1 byte at 0. Fixed-width types take nothing
      // when they fail.
      const bool hasCount = typeName == "STRING" || typeName.ends_with("BLOB");
      EXPECT_EQ(reader.Position(), hasCount && length >= 2 ? 2u : 0u);
    }
  }
}

TEST_F(ValueCodecs, ConvertWhatScriptsPass) {
  const std::string_view refused = "refused";
  // Halves round to the even neighbour: 2.5 gives 2, 3.5 gives 4. So 255.5 means 256, too much for
  // UINT8. Text for INT32 is trimmed but must be a whole number. Null counts as zero or false, yet
  // STRING refuses it. 9223372036854775808.0 is one more than an INT64 holds.
  const struct {
    std::string_view typeName;
    Value value;
    std::string_view bytes;
  } cases[] = {
      {"INT32", 2.5, "00 00 00 02"},
      {"INT32", 3.5, "00 00 00 04"},
      {"INT32", " -7 ", "FF FF FF F9"},
      {"INT32", true, "00 00 00 01"},
      {"INT32", nullptr, "00 00 00 00"},
      {"FLOAT", "1.0", "00 00 80 3F"},
      {"BOOL", 0.1, "01"},
      {"BOOL", " TRUE ", "01"},
      {"BOOL", "False", "00"},
      {"BOOL", nullptr, "00"},
      {"BLOB", "\xFF", "00 01 FF"},

      {"UINT8", 255.5, refused},
      {"INT8", 128, refused},
      {"UINT64", -1, refused},
      {"INT64", 9223372036854775808.0, refused},
      {"INT32", NAN, refused},
      {"FLOAT", 1e300, refused},
      {"INT32", "2.5", refused},
      {"UINT8", "300", refused},
      {"BOOL", "1", refused},
      {"INT32", List{1}, refused},
      {"STRING", 7, refused},
      {"STRING", nullptr, refused},
      {"BLOB", 7, refused},
      {"LUA_TABLE", "{}", refused},
  };
  for (const auto& [typeName, value, bytes] : cases) {
    SCOPED_TRACE(fmt::format("{} as {}", value.Describe(), typeName));
    if (bytes == refused) {
      EXPECT_THROW(Written(typeName, value), platform::Error);
    } else {
      EXPECT_EQ(ToHex(Written(typeName, value)), bytes);
    }
  }
}

TEST_F(ValueCodecs, TakeWhatTheirCountCanTell) {
  // The longest body that a two-byte count can tell, 0xFFFF.
  const std::string most(65'535, 'a');
  EXPECT_EQ(Written("STRING", most), "\xFF\xFF" + most);
  EXPECT_EQ(Written("BLOB", platform::ToBytes(most)), "\xFF\xFF" + most);
  EXPECT_THAT([&] { Written("STRING", most + 'a'); }, Raises("65536 bytes"));
  EXPECT_THAT([&] { Written("BLOB", platform::ToBytes(most + 'a')); }, Raises("65536 bytes"));
  // Each text fits the three digits that a packed text has for its length, as in s003Ann; only the
  // sum, 100 times 999, exceeds the count.
  EXPECT_THAT([&] { Written("LUA_TABLE", List(100, most.substr(0, 999))); }, Raises("bytes are too many"));
}

TEST_F(ValueCodecs, MendTextsThatAreNoUtf8) {
  // FF never occurs in UTF-8, and C3 opens a pair that 62 does not complete; each becomes one
  // U+FFFD and the b survives.
  const std::string bytes = FromHex("00 04 61 FF C3 62");
  net::MessageReader reader(bytes);
  EXPECT_EQ(VString::Instance().Decode(reader), Value("a\uFFFD\uFFFDb"));
}

TEST_F(ValueCodecs, CarryTables) {
  const List list{7, "Ann", List{true}};
  EXPECT_EQ(Written("LUA_TABLE", list), FromHex("00 17") + "{1=7,2=s003Ann,3={1=1}}");
  EXPECT_EQ(Written("LUA_TABLE", std::make_shared<platform::LuaTable>()), FromHex("00 02") + "{}");

  // What follows a text that is no table is read all the same.
  const std::string bytes = FromHex("00 0C") + "{s002hp=120}" + FromHex("00 03") + "{{{" + "\x05";
  net::MessageReader reader(bytes);
  const Value table = VLuaTable::Instance().Decode(reader);
  ASSERT_TRUE(table.GetObject());
  EXPECT_EQ((*table.GetIf<std::shared_ptr<platform::LuaTable>>())->GetLuaString(), " return {['hp']=120}");
  EXPECT_TRUE(VLuaTable::Instance().Decode(reader).IsNone());
  EXPECT_EQ(VUInt8::Instance().Decode(reader), Value(uint8_t{5}));
  TakeLog();
}

TEST_F(ValueCodecs, RefuseATableThatPacksOnlyInPart) {
  // The packer logs the null inside the list, and Encode then raises, so the caller gets no
  // shortened table.
  EXPECT_THAT([] { Written("LUA_TABLE", List{1, nullptr, 3}); }, Raises("only in part"));
  EXPECT_THAT(TakeLog(), Lines("PackLuaTable list error"));
}

TEST_F(ValueCodecs, PassOverUnknownTypes) {
  for (const std::string_view name : {"", "int32", "Bool"}) {
    EXPECT_EQ(&TypeMapping::GetVObject(name), &VEmpty::Instance());
    EXPECT_THAT(TakeLog(), Lines(fmt::format("Can not find type: {}.", name)));
  }
  // An unknown type takes no bytes in either direction, so a following value starts where this one
  // would have. Decode still returns something other than None, unlike an unreadable table.
  net::MessageWriter writer;
  VEmpty::Instance().Encode(7, writer);
  EXPECT_EQ(writer.Bytes(), "");
  EXPECT_THAT(TakeLog(), Lines("Can not find VType: V_TYPE_ERR."));

  net::MessageReader reader("\x07");
  EXPECT_FALSE(VEmpty::Instance().Decode(reader).IsNone());
  EXPECT_EQ(reader.Position(), 0u);
}
}  // namespace
