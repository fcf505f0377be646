#pragma once

#include <array>
#include <concepts>
#include <cstddef>
#include <cstdint>
#include <span>
#include <string_view>

// What is known of the config tables at run time.
namespace config {
// In table order, which is not the order of the names.
enum class TableId : uint16_t {
#define T(table, ...) table,
#include "config/each_table.inc"
  End
};

inline constexpr auto TableCount = static_cast<size_t>(TableId::End);

// A `TableRow` is one of the structs of rows.h.
template <class Row>
concept TableRow = std::same_as<decltype(Row::Table), const TableId>;

enum class ColumnType : uint8_t { Int, Float, Text };

struct Column {
  std::string_view name;  // of the field, without its "__"
  uint16_t offset;        // in the row
  uint8_t number;         // of the protobuf field
  ColumnType type;
};

inline constexpr size_t MaxColumnCount = UINT8_MAX;  // since no two share a number

struct TableType {
  static constexpr uint8_t NoPlace = UINT8_MAX;

  // Null if no column has that number.
  const Column* FindColumn(size_t number) const {
    return number < places.size() && places[number] != NoPlace ? &columns[places[number]] : nullptr;
  }

  TableId id;
  bool hasGetter;
  uint16_t rowSize;
  std::string_view name;
  std::span<const Column> columns;  // "id" first, and with rising numbers
  std::span<const uint8_t> places;  // among the columns, by number
};

extern const std::array<TableType, TableCount> Tables;

inline const TableType& GetTable(TableId id) { return Tables[static_cast<size_t>(id)]; }
// Letter case counts. Raises if no table has that name.
const TableType& GetTable(std::string_view name);
}  // namespace config
