/*
 * Writes and reads a map entry as a key and a nested row message, leaving the cells to the row
 * codec.
 */
#include "config/codec/map_entry.h"

#include "config/codec/row_codec.h"

namespace config {
namespace {
constexpr int KeyField = 1;
constexpr int RowField = 2;
}  // namespace

void WriteEntry(const AnyEntry& entry, platform::wire::Writer& out) {
  out.Int32(KeyField, entry.key);
  if (entry.row) out.Message(RowField, [&] { WriteRow(GetTable(entry.table), entry.row, out); });
}

AnyEntry ReadEntry(AnyEntry entry, platform::wire::Reader& in) {
  while (const int field = in.Next()) {
    switch (field) {
      case KeyField: entry.key = in.Int32(); break;
      // The table comes from the entry, not the message, and a repeated row field fills the same
      // row further.
      case RowField: in.Message([&] { entry.row = ReadRow(GetTable(entry.table), entry.row, in); }); break;
      default: in.Skip();
    }
  }
  return entry;
}
}  // namespace config
