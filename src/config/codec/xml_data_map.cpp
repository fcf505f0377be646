/*
 * Writes and reads the record as a flat series of map entries, where the field number alone tells
 * the table. Reading takes neighbouring entries of one table as a run, and the number that ends a
 * run goes back to the outer loop, which starts the next run with it.
 */
#include "config/codec/xml_data_map.h"

#include <utility>

#include "config/codec/map_entry.h"
#include "platform/core/error.h"

namespace config {
namespace {
using GameData::XMLDataMap;
using platform::wire::Reader, platform::wire::Writer;

// Shifted by one because 0 is how the reader tells the end of a message.
constexpr int FieldOf(TableId table) { return static_cast<int>(table) + 1; }
constexpr TableId TableOf(int field) { return static_cast<TableId>(field - 1); }

void AddEntry(TableId table, RowMap& rows, Reader& in) {
  AnyEntry entry{table};
  in.Message([&] { entry = ReadEntry(entry, in); });
  if (!rows.Add(entry.key, std::move(entry.row)))
    throw platform::Error("the record has the key {} of {} already", entry.key, GetTable(table).name);
}

// Reads the entries of one table that stand together, and gives the number of the field after them.
int ReadRun(TableId table, XMLDataMap::Map& rows, Reader& in) {
  const bool isNew = !rows;
  if (isNew) rows.emplace();
  while (true) {
    try {
      AddEntry(table, *rows, in);
    } catch (...) {
      if (isNew) rows.reset();
      throw;
    }
    // The 0 at the end of the message matches no table, so it ends the run too.
    if (const int field = in.Next(); field != FieldOf(table)) return field;
  }
}
}  // namespace

void WriteRecord(const XMLDataMap& record, Writer& out) {
  for (const TableType& table : Tables) {
    if (!record[table.id]) continue;
    for (const auto& [key, row] : *record[table.id]) {
      const AnyEntry entry{table.id, key, row};
      out.Message(FieldOf(table.id), [&] { WriteEntry(entry, out); });
    }
  }
}

void ReadRecord(XMLDataMap& record, Reader& in) {
  for (int field = in.Next(); field;) {
    // With three tables, fields 1 to 3 hold entries, and 4 is the first to be skipped.
    if (field < FieldOf(TableId::End)) {
      field = ReadRun(TableOf(field), record[TableOf(field)], in);
    } else {
      in.Skip();
      field = in.Next();
    }
  }
}
}  // namespace config
