#pragma once

#include <cstdint>
#include <memory>

#include "config/codec/any_row.h"
#include "platform/data/wire.h"

// A map entry is a message of a key and, if there is one, a row. Nobody compares that key with the row's id.
namespace config {
// An entry of whatever table. It belongs to that table even without a row.
struct AnyEntry {
  TableId table;
  int32_t key = 0;
  AnyRow row = {};
};

template <TableRow Row> struct MapEntry {
  operator AnyEntry() const { return {Row::Table, key, row}; }

  int32_t key = 0;
  std::shared_ptr<Row> row = {};
};

// Raises for a row of another table, when the key has been written.
void WriteEntry(const AnyEntry& entry, platform::wire::Writer& out);
// What the message leaves out stays as in the given entry. If the entry has a row, this very row is filled.
AnyEntry ReadEntry(AnyEntry entry, platform::wire::Reader& in);
}  // namespace config
