#include "config/codec/any_row.h"

#include <new>

#include "platform/core/error.h"

namespace config {
// Cell by cell, since a `make_shared` for each of the tables would take 20 seconds to compile.
AnyRow AnyRow::New(const TableType& table) {
  void* const cells = ::operator new(table.rowSize);
  for (const Column& column : table.columns) {
    VisitCellAt(cells, column, [](auto& cell) { std::construct_at(&cell); });
  }
  AnyRow row;
  row.table = table.id;
  row.cells = std::shared_ptr<void>(cells, [columns = table.columns](void* cells) {
    for (const Column& column : columns) {
      VisitCellAt(cells, column, [](auto& cell) { std::destroy_at(&cell); });
    }
    ::operator delete(cells);
  });
  return row;
}

void AnyRow::RaiseUnexpected(TableId expected) const {
  if (!cells)
    throw platform::Error("there is no row where one of {} is needed", config::GetTable(expected).name);
  throw platform::Error("Unexpected sub-type: GameData.{}", GetTable().name);
}
}  // namespace config
