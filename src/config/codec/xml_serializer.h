#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>

#include "config/codec/any_row.h"
#include "config/codec/map_entry.h"
#include "config/codec/xml_data_map.h"
#include "platform/data/wire.h"

namespace config {
// A row, a map entry or the record, or none. A null row and a null record are none, too.
using AnyMessage = std::variant<std::monostate, AnyRow, AnyEntry, std::shared_ptr<GameData::XMLDataMap>>;
}  // namespace config

namespace GameData {
// Gives each type of the config codec a key, and writes and reads by that key. First come the rows in table
// order, with the record between two of them, then the map entries in table order. The class has no state.
class XMLSerializer {
 public:
  static constexpr int NoKey = -1;
  static constexpr int RecordKey = 510;
  static constexpr int FirstEntryKey = config::TableCount + 1;
  static constexpr int KeyCount = FirstEntryKey + config::TableCount;

  static constexpr int RowKey(config::TableId table) {
    const int place = static_cast<int>(table);
    return place < RecordKey ? place : place + 1;
  }
  static constexpr int EntryKey(config::TableId table) { return FirstEntryKey + static_cast<int>(table); }

  // `NoKey` for all but a row, a `MapEntry` and `XMLDataMap`.
  template <class Type> static constexpr int GetKeyImpl() {
    return KeyOf(std::type_identity<std::remove_cvref_t<Type>>());
  }
  // The key of the type that the value has now; `NoKey` for no message.
  static int GetKeyImpl(const config::AnyMessage& value);

  // Under a key that no type has, these two touch nothing, and the second gives none. Under any other they
  // first raise for a value of another type.

  // Raises for none.
  static void Serialize(int key, const config::AnyMessage& value, platform::wire::Writer& out);
  // A given row or record is filled and comes back, and a given entry is the start of a new one.
  static config::AnyMessage Deserialize(int key, const config::AnyMessage& value, platform::wire::Reader& in);

  // These two are for a message that stands alone, whose type tells the key. No message has no bytes.
  static std::string Serialize(const config::AnyMessage& value);
  static config::AnyMessage Deserialize(int key, const config::AnyMessage& value, std::string_view bytes);

 private:
  template <class Other> static constexpr int KeyOf(std::type_identity<Other>) { return NoKey; }
  template <config::TableRow Row> static constexpr int KeyOf(std::type_identity<Row>) {
    return RowKey(Row::Table);
  }
  template <class Row> static constexpr int KeyOf(std::type_identity<config::MapEntry<Row>>) {
    return EntryKey(Row::Table);
  }
  static constexpr int KeyOf(std::type_identity<XMLDataMap>) { return RecordKey; }
};
}  // namespace GameData
