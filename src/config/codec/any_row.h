#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <type_traits>
#include <utility>

#include "config/codec/schema.h"
#include "foundation/text/nullable_text.h"
#include "platform/data/ordered_map.h"

namespace config {
// A row of whatever table, or none. It knows its table, so nobody can take it for a row of another. Copies
// share the row.
class AnyRow {
 public:
  AnyRow() = default;
  template <TableRow Row>
  requires(!std::is_const_v<Row>) AnyRow(std::shared_ptr<Row> row)
      : cells(std::move(row)), table(Row::Table) {}
  // A new row, with zeros and absent texts.
  static AnyRow New(const TableType& table);

  explicit operator bool() const { return cells != nullptr; }
  bool operator==(const AnyRow& other) const { return cells == other.cells; }
  const TableType& GetTable() const { return config::GetTable(table); }

  // Both raise unless there is a row, and it is one of that table.
  void Expect(TableId expected) const {
    if (!cells || table != expected) RaiseUnexpected(expected);
  }
  template <TableRow Row> std::shared_ptr<Row> As() const {
    Expect(Row::Table);
    return std::static_pointer_cast<Row>(cells);
  }

  // Calls `visit` with the cell in a column of the row's table: an `int32_t&`, a `float&` or a
  // `NullableText&`.
  template <class Visit> void VisitCell(const Column& column, Visit&& visit) const {
    VisitCellAt(cells.get(), column, visit);
  }

 private:
  template <class Visit> static void VisitCellAt(void* row, const Column& column, Visit&& visit) {
    void* const cell = static_cast<std::byte*>(row) + column.offset;
    switch (column.type) {
      case ColumnType::Int: return visit(*static_cast<int32_t*>(cell));
      case ColumnType::Float: return visit(*static_cast<float*>(cell));
      case ColumnType::Text: return visit(*static_cast<foundation::NullableText*>(cell));
    }
  }
  [[noreturn]] void RaiseUnexpected(TableId expected) const;

  std::shared_ptr<void> cells;
  TableId table = {};
};

using RowMap = platform::OrderedMap<int32_t, AnyRow>;
}  // namespace config
