#pragma once

#include <cstdint>
#include <string_view>
#include <type_traits>

#include "config/tables/game_data_table.h"

namespace config {
// What is said of an id that a table lacks.
struct MissingRow {
  enum Rule { Silent, Logged, LoggedInEditor };

  void Report(int32_t id) const;

  Rule rule;
  std::string_view format = {};  // of an error line; it takes the id
};

// How a look-up class comes by its rows. Every fetch asks the table's getter, and so sees a reload.
//   constexpr RowFetch Traps(XMLManager::trap, {MissingRow::Logged, "there is no trap {0}"});
template <TableRow Row> struct RowFetch {
  constexpr RowFetch(GameDataTable<Row> (*getTable)(), MissingRow missing)
      : getTable(getTable), missing(missing) {}

  // All three report a missing row. Then `Find` gives null, `CellOr` the fallback, and `Require` raises.
  RowPtr<Row> Find(int32_t id) const {
    RowPtr<Row> row = getTable()[id];
    if (!row) missing.Report(id);
    return row;
  }
  template <class Cell>
  Cell CellOr(int32_t id, Cell Row::*column, std::type_identity_t<Cell> fallback) const {
    const RowPtr<Row> row = Find(id);
    return row ? *row.*column : fallback;
  }
  RowPtr<Row> Require(int32_t id) const {
    if (RowPtr<Row> row = Find(id)) return row;
    return getTable().Require(id);
  }

  GameDataTable<Row> (*getTable)();
  MissingRow missing;
};
}  // namespace config
