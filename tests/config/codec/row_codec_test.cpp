/*
 * Pins down the wire form of a single row. Rows are made from text, written and compared as hex,
 * then read back. Further tests read into a row that already has values, stop at damaged bytes,
 * and mix up tables. They rely on AnyRow being a handle: what ReadRow changes is visible through
 * the row that was passed in.
 */
#include "config/codec/row_codec.h"

#include <gmock/gmock.h>

#include "config/codec/cells.h"
#include "config/codec/rows.h"
#include "support/hex.h"
#include "support/world_test.h"

using namespace config;
using namespace test;

namespace {
std::string Written(const AnyRow& row) {
  platform::wire::Writer out;
  WriteRow(row.GetTable(), row, out);
  return ToHex(out.GetBytes());
}

// Without a row to fill, the reader makes a new one of the given table.
AnyRow Read(std::string_view table, std::string_view hex, const AnyRow& into = {}) {
  const std::string bytes = FromHex(hex);
  platform::wire::Reader in(bytes);
  return ReadRow(GetTable(table), into, in);
}

TEST(ConfigRow, TravelsAsKnownBytes) {
  // Cells equal to zero are left out, -0.0 included, but a NaN equals nothing and is written. An
  // empty text is written with length 0, a missing one isn't. A negative number is extended to 64
  // bits and takes ten bytes. 300 becomes AC 02, as 0x2C + 2 * 128 = 300.
  const struct {
    const char* table;
    const char* cells;
    const char* bytes;
  } cases[] = {
      {"wings_value", "id=0", ""},
      {"achieve_type", "id=1 type=2 group_name=300", "08 01 10 02 28 AC 02"},
      {"sound", "loop=-1", "10 FF FF FF FF FF FF FF FF FF 01"},
      {"activity_level", "id=3", "08 03"},
      {"activity_level", "id=3 atrri=", "08 03 1A 00"},
      {"activity_level", "id=3 atrri=a狼", "08 03 1A 04 61 E7 8B BC"},
      {"camera_anim", "id=1 xSwing=1.5 priority=3", "08 01 15 00 00 C0 3F 88 01 03"},
      {"camera_anim", "xSwing=-0.0", ""},
      {"camera_anim", "xSwing=nan", "15 00 00 C0 7F"},
      // The numbers of these have gaps.
      {"guard_goddess", "id=1 commit_dialog=", "08 01 52 00"},
      {"function_open", "icon=5 reward=A", "88 01 05 F2 01 01 41"},
      {"spell", "id=1 can_attack_range=3", "08 01 A8 09 03"},
  };
  for (const auto& [table, cells, bytes] : cases) {
    SCOPED_TRACE(fmt::format("{}: {}", table, cells));
    EXPECT_EQ(Written(RowOf(table, cells)), bytes);
    EXPECT_EQ(Written(Read(table, bytes)), bytes);
  }
}

TEST(ConfigRow, HasItsCellsInTheFieldsOfItsStruct) {
  const auto sound = Read("sound", "08 05 1A 01 61 35 00 00 80 3F").As<GameData::sound>();
  EXPECT_EQ(sound->__id, 5);
  // The message has no field for the loop, so it stays at zero.
  EXPECT_EQ(sound->__loop, 0);
  EXPECT_EQ(sound->__path, "a");
  EXPECT_EQ(sound->__volume, 1);
  EXPECT_EQ(Written(sound), "08 05 1A 01 61 35 00 00 80 3F");
}

TEST(ConfigRow, ChangesOnlyWhereTheMessageSays) {
  // A zero in the message does overwrite, and of a repeated field the last wins. 0D carries the id
  // as four fixed bytes, which is accepted too. The 08 07 inside the group 1B to 1C must not reach
  // the id, nor may 257, which would be 1 if cut to a byte.
  const struct {
    const char* bytes;
    const char* cells;
  } cases[] = {
      {"", "id=4 reward=q desc=6"},
      {"08 00 22 00", "id=0 reward= desc=6"},
      {"28 09 10 05 28 08", "id=4 angel=5 reward=q desc=8"},
      {"0D 07 00 00 00", "id=7 reward=q desc=6"},
      // No column has the number 3, 8 or 257.
      {"18 07 1B 08 07 1C 10 05", "id=4 angel=5 reward=q desc=6"},
      {"42 01 61 88 10 07 10 05", "id=4 angel=5 reward=q desc=6"},
  };
  for (const auto& [bytes, cells] : cases) {
    const AnyRow row = RowOf("angel_mission", "id=4 reward=q desc=6");
    EXPECT_EQ(Read("angel_mission", bytes, row), row);
    EXPECT_EQ(Written(row), Written(RowOf("angel_mission", cells))) << bytes;
  }
}

TEST(ConfigRow, KeepsWhatWasReadBeforeAFault) {
  // A number for a text, a text for a number, half a text, the number 0.
  for (const std::string fault : {"18 05", "12 00", "1A 02 61", "00"}) {
    const AnyRow row = RowOf("activity_level", "id=1 atrri=b");
    EXPECT_THROW(Read("activity_level", "08 07 " + fault, row), platform::wire::Error) << fault;
    // The id was already 7 when the fault came, and the text b is left from before.
    EXPECT_EQ(Written(row), "08 07 1A 01 62") << fault;
  }
}

TEST(ConfigRow, IsNeverTakenForOneOfAnotherTable) {
  const TableType& video = GetTable(TableId::video);
  const AnyRow sound = RowOf("sound", "id=1");
  platform::wire::Writer out;
  EXPECT_THAT([&] { WriteRow(video, {}, out); }, Raises("no row"));
  EXPECT_THAT([&] { WriteRow(video, sound, out); }, Raises("Unexpected sub-type: GameData.sound"));
  // Both refusals come before the first byte is written.
  EXPECT_EQ(out.GetBytes(), "");
  EXPECT_THAT([&] { Read("video", "08 02", sound); }, Raises("Unexpected sub-type: GameData.sound"));
  EXPECT_THAT([&] { sound.As<GameData::video>(); }, Raises("Unexpected sub-type: GameData.sound"));
}
}  // namespace
