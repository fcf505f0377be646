#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "config/codec/any_row.h"
#include "platform/data/ordered_map.h"

// A table file is the length of its index in four bytes, the index, and the rows back to back. The index is a
// list of numbers, three for each row: its key, its offset among the rows, its length.
namespace config {
struct TableIndex {
  // What the file says of a row, and so not to be trusted.
  struct Place {
    int32_t offset = 0;
    int32_t length = 0;
  };
  struct Block {
    uint32_t position;  // in the file
    int32_t length;
  };

  // Where the row of a listed key lies. Raises unless that place is among the rows of the file.
  Block Locate(int32_t key) const;

  platform::OrderedMap<int32_t, Place> places;
  int64_t rowsStart = 0;
  int64_t fileSize = 0;
};

// Raises for a damaged header or index. A file of no bytes has no rows.
TableIndex ReadTableIndex(std::string_view file);
std::string WriteTableFile(const TableType& table, const RowMap& rows);
}  // namespace config
