/*
 * Builds the run-time description of the config tables from one table list, which is expanded
 * repeatedly under different macros. One pass makes the columns of each table and their lookup by
 * number, and the next gathers them into `Tables` in the order of `TableId`, so that an id is an
 * index. A second array of pointers is sorted by name, which allows a binary search without
 * disturbing that order.
 */
#include "config/codec/schema.h"

#include <algorithm>
#include <functional>
#include <iterator>

#include "config/codec/rows.h"
#include "platform/core/error.h"

namespace config {
namespace {
// Numbers 1, 2, 4 give the places NoPlace, 0, 1, NoPlace, 2. `LastNumber` must be the highest
// number, or the writes would leave the array.
template <size_t LastNumber> constexpr auto PlacesByNumber(std::span<const Column> columns) {
  std::array<uint8_t, LastNumber + 1> places;
  places.fill(TableType::NoPlace);
  for (uint8_t place = 0; const Column& column : columns) places[column.number] = place++;
  return places;
}

#define COLUMN(number, name, type) {#name, offsetof(Row, __##name), number, ColumnType::type},
#define I(number, name) COLUMN(number, name, Int)
#define F(number, name) COLUMN(number, name, Float)
#define S(number, name) COLUMN(number, name, Text)
#define T(table, ...)                                                              \
  namespace of_##table {                                                           \
    using Row = GameData::table;                                                   \
    constexpr Column Columns[] = {__VA_ARGS__};                                    \
    constexpr auto Places = PlacesByNumber<std::rbegin(Columns)->number>(Columns); \
  }
#include "config/each_table.inc"
#undef COLUMN
}  // namespace

constexpr std::array<TableType, TableCount> Tables = {{
#define TABLE(table, hasGetter) \
  {TableId::table, hasGetter, sizeof(GameData::table), #table, of_##table::Columns, of_##table::Places},
#define T(table, ...) TABLE(table, false)
#define G(table, ...) TABLE(table, true)
#include "config/each_table.inc"
#undef TABLE
}};

namespace {
constexpr bool IsSound(const TableType& table) {
  const Column& first = table.columns.front();
  // Finds the first neighbours that don't rise, so both 1, 3, 3 and 1, 3, 2 stop the build.
  const auto disorder = std::ranges::adjacent_find(table.columns, std::greater_equal(), &Column::number);
  return first.name == "id" && first.type == ColumnType::Int && disorder == table.columns.end();
}
static_assert(std::ranges::all_of(Tables, IsSound));

constexpr auto TablesByName = [] {
  std::array<const TableType*, TableCount> tables;
  for (size_t place = 0; place < TableCount; ++place) tables[place] = &Tables[place];
  std::ranges::sort(tables, {}, &TableType::name);
  return tables;
}();
}  // namespace

const TableType& GetTable(std::string_view name) {
  // The search gives the first name that isn't less than the one sought, which may be another name
  // or the end.
  const auto found = std::ranges::lower_bound(TablesByName, name, {}, &TableType::name);
  if (found == TablesByName.end() || (*found)->name != name)
    throw platform::Error("there is no config table {}", name);
  return **found;
}
}  // namespace config
