/*
 * Checks the serializer that picks a type by an integer key: a row of some table, a map entry of
 * one, or the whole record of maps. The first tests fix the keys and the handling of wrong or
 * empty values; those for MapEntry and XMLDataMap then pin down the bytes. Values travel as
 * AnyMessage, and most checks compare hex from Written. Reading into a given value changes the
 * rows and maps it shares with the caller.
 */
#include "config/codec/xml_serializer.h"

#include <gmock/gmock.h>

#include <climits>
#include <vector>

#include "config/codec/cells.h"
#include "config/codec/rows.h"
#include "support/hex.h"
#include "support/mutator.h"
#include "support/world_test.h"

using namespace config;
using namespace test;
using GameData::XMLDataMap, GameData::XMLSerializer;
using platform::wire::Reader, platform::wire::Writer;

namespace {
using RecordPtr = std::shared_ptr<XMLDataMap>;

constexpr int ChargeEntryKey = XMLSerializer::EntryKey(TableId::angel_charge);

std::string Written(const AnyMessage& value) { return ToHex(XMLSerializer::Serialize(value)); }

// std::get throws if the key produced another kind of value, so a wrong dispatch fails the test.
template <class Result> Result Read(int key, std::string_view hex, const AnyMessage& into = {}) {
  return std::get<Result>(XMLSerializer::Deserialize(key, into, FromHex(hex)));
}
// Given a record, this adds to it and returns the same one; otherwise it starts a new one.
RecordPtr ReadRecord(std::string_view hex, const RecordPtr& into = {}) {
  return Read<RecordPtr>(XMLSerializer::RecordKey, hex, into);
}

// "achieve_type: 1 2; video:" is a map with two keys and an empty one.
std::string KeysOf(const XMLDataMap& record) {
  std::string text;
  for (const TableType& table : Tables) {
    // A table without a map is skipped, while a map without rows still shows its name.
    if (!record[table.id]) continue;
    text += fmt::format("{}{}:", text.empty() ? "" : "; ", table.name);
    // Keys come in the order in which they were added, not sorted.
    for (const auto& [key, row] : *record[table.id]) text += fmt::format(" {}", key);
  }
  return text;
}

// The record sits at 510 among the rows but has no map entry of its own. So an entry's key is the
// row's plus 513 before the record (11 gives 524) and plus 512 after it (511 gives 1023). Const
// makes no difference.
TEST(XMLSerializer, KeysAreFixed) {
  using namespace GameData;
  EXPECT_EQ(XMLSerializer::GetKeyImpl<achieve_type>(), 0);
  EXPECT_EQ(XMLSerializer::GetKeyImpl<zezi>(), 11);
  EXPECT_EQ(XMLSerializer::GetKeyImpl<BTsingle_charge>(), 44);
  EXPECT_EQ(XMLSerializer::GetKeyImpl<first_charge2>(), 172);
  EXPECT_EQ(XMLSerializer::GetKeyImpl<world_map>(), 509);
  EXPECT_EQ(XMLSerializer::GetKeyImpl<XMLDataMap>(), 510);
  EXPECT_EQ(XMLSerializer::GetKeyImpl<zero_price>(), 511);
  EXPECT_EQ(XMLSerializer::GetKeyImpl<zero_price_copy>(), 512);
  EXPECT_EQ(XMLSerializer::GetKeyImpl<MapEntry<achieve_type>>(), 513);
  EXPECT_EQ(XMLSerializer::GetKeyImpl<MapEntry<world_map>>(), 1022);
  EXPECT_EQ(XMLSerializer::GetKeyImpl<MapEntry<zero_price>>(), 1023);
  EXPECT_EQ(XMLSerializer::GetKeyImpl<MapEntry<zero_price_copy>>(), 1024);
  EXPECT_EQ(XMLSerializer::GetKeyImpl<std::vector<int32_t>>(), -1);
  EXPECT_EQ(XMLSerializer::GetKeyImpl<const zezi>(), 11);
  EXPECT_EQ(XMLSerializer::GetKeyImpl<const MapEntry<zezi>>(), 524);
}

TEST(XMLSerializer, EveryKeyReachesItsOwnTable) {
  for (const TableType& table : Tables) {
    SCOPED_TRACE(table.name);
    const auto row = Read<AnyRow>(XMLSerializer::RowKey(table.id), "08 07");
    EXPECT_EQ(row.GetTable().id, table.id);
    EXPECT_EQ(Written(row), "08 07");

    // Field 1 is the key 5; field 2 is the row, two bytes long.
    const auto entry = Read<AnyEntry>(XMLSerializer::EntryKey(table.id), "08 05 12 02 08 07");
    EXPECT_EQ(entry.row.GetTable().id, table.id);
    EXPECT_EQ(Written(entry), "08 05 12 02 08 07");

    const auto record = std::make_shared<XMLDataMap>();
    (*record)[table.id].emplace().Add(5, row);
    EXPECT_EQ(KeysOf(*ReadRecord(Written(record))), fmt::format("{}: 5", table.name));
  }
}

TEST(XMLSerializer, AKeyOfNoTypeTouchesNothing) {
  const AnyRow row = RowOf("achieve_type", "id=1");
  const std::string bytes = FromHex("08 07");
  Writer out;
  Reader in(bytes);
  // 1024 is the last key in use, so 1025 is the first beyond the range.
  for (const int key : {INT_MIN, -1, 1025, INT_MAX}) {
    XMLSerializer::Serialize(key, row, out);
    EXPECT_TRUE(std::holds_alternative<std::monostate>(XMLSerializer::Deserialize(key, row, in)));
  }
  EXPECT_EQ(out.GetBytes(), "");
  // The reader still stands at the first header, 08, which is field 1.
  EXPECT_EQ(in.Next(), 1);
}

TEST(XMLSerializer, RefusesAValueOfAnotherTypeBeforeItTouchesAnything) {
  // An entry without a row still knows its table, so it can be refused by type as well. The errors
  // name the given type first and the expected one second.
  const struct {
    int key;
    AnyMessage value;
    const char* error;
  } cases[] = {
      {0, RowOf("achievement", "id=1"), "GameData.achievement for GameData.achieve_type"},
      {511, RowOf("zero_price_copy", "id=1"), "GameData.zero_price_copy for GameData.zero_price"},
      {510, RowOf("zero_price", "id=1"), "GameData.zero_price for GameData.XMLDataMap"},
      {0, AnyEntry{TableId::achieve_type}, "a map entry of GameData.achieve_type for GameData.achieve_type"},
      {513, RowOf("achieve_type", "id=1"), "GameData.achieve_type for a map entry of GameData.achieve_type"},
      {513, MapEntry<GameData::achievement>(),
       "of GameData.achievement for a map entry of GameData.achieve_type"},
      {1024, std::make_shared<XMLDataMap>(),
       "GameData.XMLDataMap for a map entry of GameData.zero_price_copy"},
  };
  // One writer and one reader serve all cases, so a single byte written or consumed in any of them
  // shows at the end.
  const std::string bytes = FromHex("08 07");
  Writer out;
  Reader in(bytes);
  for (const auto& each : cases) {
    EXPECT_THAT([&] { XMLSerializer::Serialize(each.key, each.value, out); }, Raises(each.error));
    EXPECT_THAT([&] { XMLSerializer::Deserialize(each.key, each.value, in); }, Raises(each.error));
  }
  EXPECT_EQ(out.GetBytes(), "");
  EXPECT_EQ(in.Next(), 1);
}

TEST(XMLSerializer, NoneCannotBeWrittenButReadInto) {
  Writer out;
  // An empty message, a row handle without a row and a null record count alike as no value,
  // whatever the key. Reading no bytes into them gives a new value of the type that the key names.
  for (const AnyMessage& none : {AnyMessage(), AnyMessage(AnyRow()), AnyMessage(RecordPtr())}) {
    for (const int key : {0, 510, 513}) {
      EXPECT_THAT([&] { XMLSerializer::Serialize(key, none, out); }, Raises("no value"));
      EXPECT_EQ(XMLSerializer::GetKeyImpl(XMLSerializer::Deserialize(key, none, "")), key);
    }
  }
  EXPECT_EQ(out.GetBytes(), "");
}

TEST(XMLSerializer, FillsAGivenRow) {
  const AnyRow row = RowOf("achieve_type", "id=9 type=2");
  EXPECT_EQ(Read<AnyRow>(0, "08 05", row), row);
  // The id 9 is replaced, and the type, which the bytes don't mention, stays 2.
  EXPECT_EQ(Written(row), "08 05 10 02");
}

TEST(MapEntry, TravelsAsKnownBytes) {
  // Unlike a zero cell of a row, a zero key is written. An entry without a row has no field 2,
  // whereas an empty row gives 12 00.
  const struct {
    int32_t key;
    AnyRow row;
    const char* bytes;
  } cases[] = {
      {0, {}, "08 00"},
      {INT_MIN, {}, "08 80 80 80 80 F8 FF FF FF FF 01"},
      {1, RowOf("angel_charge", ""), "08 01 12 00"},
      {3, RowOf("angel_charge", "id=5 reward=a"), "08 03 12 05 08 05 1A 01 61"},
  };
  for (const auto& [key, row, bytes] : cases) {
    EXPECT_EQ(Written(AnyEntry{TableId::angel_charge, key, row}), bytes);
    EXPECT_EQ(Written(Read<AnyEntry>(ChargeEntryKey, bytes)), bytes);
  }
}

TEST(MapEntry, TakesItsFieldsInAnyOrderAndNumber) {
  // Field 3 is skipped together with its two bytes, so the 09 in it doesn't become the key. A
  // second row is merged into the first: the id changes from 5 to 6 and the reward stays.
  const struct {
    const char* bytes;
    const char* sameAs;
  } cases[] = {
      {"", "08 00"},
      {"12 00 08 07", "08 07 12 00"},
      {"08 01 1A 02 08 09 08 02", "08 02"},
      {"12 05 08 05 1A 01 61 12 02 08 06", "08 00 12 05 08 06 1A 01 61"},
  };
  for (const auto& [bytes, sameAs] : cases) EXPECT_EQ(Written(Read<AnyEntry>(ChargeEntryKey, bytes)), sameAs);
}

TEST(MapEntry, StartsFromAGivenOneAndFillsItsRow) {
  const auto row = std::make_shared<GameData::angel_charge>();
  row->__id = 4;
  const AnyMessage given = MapEntry<GameData::angel_charge>{5, row};
  EXPECT_EQ(Written(Read<AnyEntry>(ChargeEntryKey, "08 09", given)), "08 09 12 02 08 04");
  // The key is 5 again, so the read before changed its own copy of the entry and not the given
  // one. The row is shared, though, and receives the charge.
  EXPECT_EQ(Written(Read<AnyEntry>(ChargeEntryKey, "12 02 10 07", given)), "08 05 12 04 08 04 10 07");
  EXPECT_EQ(row->__charge, 7);
}

// A table's field number is its key plus one: achievement, key 1, starts with 12, and
// zero_price_copy, key 512, with 82 20, as 2 + 32 * 128 = 512 * 8 + 2. The maps are filled in
// another order to show that the tables decide. The empty video map leaves no bytes, so it is gone
// after reading.
TEST(XMLDataMap, TravelsInTableOrderAsKnownBytes) {
  const auto record = std::make_shared<XMLDataMap>();
  (*record)[TableId::zero_price_copy] = RowMap{{0, {}}};
  (*record)[TableId::video].emplace();
  (*record)[TableId::aiwander] = RowMap{{1, {}}};
  (*record)[TableId::achievement] = RowMap{{5, RowOf("achievement", "")}, {3, RowOf("achievement", "id=4")}};
  const std::string bytes = "12 04 08 05 12 00 12 06 08 03 12 02 08 04 82 01 02 08 01 82 20 02 08 00";
  EXPECT_EQ(Written(record), bytes);

  const RecordPtr read = ReadRecord(bytes);
  EXPECT_EQ(KeysOf(*read), "achievement: 5 3; aiwander: 1; zero_price_copy: 0");
  EXPECT_EQ(Written(read), bytes);
}

// The map takes the foreign row without complaint; the check comes when the record is written.
TEST(XMLDataMap, RefusesARowFiledUnderAnotherTable) {
  const auto record = std::make_shared<XMLDataMap>();
  (*record)[TableId::video] = RowMap{{1, RowOf("sound", "id=1")}};
  EXPECT_THAT([&] { Written(record); }, Raises("Unexpected sub-type: GameData.sound"));
}

// A run is a row of neighbouring entries of one table. A new map joins the record once its first
// run has ended, so a fault within that run drops it whole. A map that is already there is filled
// directly and keeps what came before the fault: after 5, then 6, then 5 again in a second run, it
// holds 5 and 6.
TEST(XMLDataMap, GrowsByWhatIsReadButDropsANewMapWhoseRunFails) {
  // Field 513 belongs to no table and is skipped. An empty entry has key 0, and an entry may also
  // come as a group, 0B to 0C.
  const struct {
    const char* what;
    const char* bytes;
    const char* keys;
    const char* error = nullptr;
  } cases[] = {
      {"field 513", "8A 20 02 08 01", "achieve_type: 1"},
      {"an empty entry, a group", "0A 00 0B 08 02 0C", "achieve_type: 1 0 2"},
      {"two runs", "12 02 08 01 0A 02 08 02 12 02 08 03", "achieve_type: 1 2; achievement: 1 3"},
      {"a key of the given map", "0A 02 08 02 0A 02 08 01", "achieve_type: 1 2", "key 1 of achieve_type"},
      {"a key twice in the first run", "12 02 08 05 12 02 08 05", "achieve_type: 1", "key 5 of achievement"},
      {"a key twice in the second run", "12 02 08 05 0A 00 12 02 08 06 12 02 08 05",
       "achieve_type: 1 0; achievement: 5 6", "key 5 of achievement"},
      {"a number in a run", "12 02 08 05 10 01", "achieve_type: 1", "wire type"},
      {"a fault after a run", "12 02 08 05 00", "achieve_type: 1; achievement: 5", "header"},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(each.what);
    // Each case starts afresh with a record that holds key 1 of achieve_type.
    const RecordPtr record = ReadRecord("0A 02 08 01");
    if (each.error) {
      EXPECT_THAT([&] { ReadRecord(each.bytes, record); }, Raises(each.error));
    } else {
      EXPECT_EQ(ReadRecord(each.bytes, record), record);
    }
    EXPECT_EQ(KeysOf(*record), each.keys);
  }
}

TEST(XMLDataMap, DamagedBytesGiveARecordOrAnError) {
  const auto record = std::make_shared<XMLDataMap>();
  (*record)[TableId::sound] = RowMap{{1, RowOf("sound", "id=1 loop=-1 path=a volume=0.5")}, {-2, {}}};
  (*record)[TableId::spell] = RowMap{{3, RowOf("spell", "id=3 cd=1000,2000,3000,4000 can_attack_range=300")}};
  const std::string sample = XMLSerializer::Serialize(record);

  Mutator mutator(1);
  for (int round = 0; round < MutationRounds(); ++round) {
    AnyMessage read;
    try {
      read = XMLSerializer::Deserialize(XMLSerializer::RecordKey, {}, mutator.Mutate(sample));
    } catch (const platform::Error&) {
      // Refusing the damaged bytes is a good outcome; an exception of another type escapes and
      // fails the test.
      continue;
    }
    // Damaged bytes may be accepted without being in the form the writer uses, so they aren't
    // compared with the input. What was written from them once must come out the same after
    // another reading.
    ASSERT_EQ(Written(ReadRecord(Written(read))), Written(read));
  }
}
}  // namespace
