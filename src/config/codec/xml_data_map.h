#pragma once

#include <array>
#include <cstddef>
#include <optional>

#include "config/codec/any_row.h"
#include "platform/data/wire.h"

namespace GameData {
// All config tables in one record. At first it has no maps. A key may stand without a row.
//   record[TableId::video].emplace().Add(5, row);
class XMLDataMap final {
 public:
  using Map = std::optional<config::RowMap>;

  Map& operator[](config::TableId table) { return maps[static_cast<size_t>(table)]; }
  const Map& operator[](config::TableId table) const { return maps[static_cast<size_t>(table)]; }

 private:
  std::array<Map, config::TableCount> maps;
};
}  // namespace GameData

// The record is a message with a field for each map entry, whose number is the place of its table, from 1. So
// an empty map comes back as none.
namespace config {
// Raises at a row that is filed under another table than its own. What was written by then stays.
void WriteRecord(const GameData::XMLDataMap& record, platform::wire::Writer& out);
// Adds to the record's maps, and raises at a key that is there already. What was added by then stays, but a
// new map is kept only if its first run of entries was read whole.
void ReadRecord(GameData::XMLDataMap& record, platform::wire::Reader& in);
}  // namespace config
