/*
 * Reads the index of a table file, finds single rows by it, and writes whole files.
 * `ReadTableIndex` checks the header and the shape of the index, while the place of a row is
 * checked only when `Locate` is asked for it, so a bad place costs that row and not the table.
 * Writing encodes the rows first, because the index in front of them needs their offsets and
 * lengths.
 */
#include "config/tables/table_file.h"

#include <cstring>
#include <utility>
#include <vector>

#include "config/codec/row_codec.h"
#include "platform/core/error.h"
#include "proto/codec/int_list.h"

namespace config {
namespace {
using platform::Error;

using IndexLength = int32_t;
constexpr size_t HeaderSize = sizeof(IndexLength);
constexpr size_t NumbersPerRow = 3;

int32_t CheckedLength(size_t length) {
  if (!std::in_range<int32_t>(length)) throw Error("{} bytes are too many for a table file", length);
  return static_cast<int32_t>(length);
}
}  // namespace

TableIndex::Block TableIndex::Locate(int32_t key) const {
  const Place* place = places.Find(key);
  if (!place) throw Error("the index does not list it");
  // Offsets count from the first row: with an index of 20 bytes `rowsStart` is 4 + 20 = 24, and
  // offset 10 is byte 34 of the file. The sum has 64 bits, so damaged numbers cannot overflow
  // before the check below.
  const int64_t position = rowsStart + place->offset;
  if (place->offset < 0 || place->length < 0 || position + place->length > fileSize) {
    throw Error("the file has {} bytes of rows, and no {} at {}", fileSize - rowsStart, place->length,
                place->offset);
  }
  if (!std::in_range<uint32_t>(position)) throw Error("it lies beyond the first 4 GB of the file");
  return {static_cast<uint32_t>(position), place->length};
}

TableIndex ReadTableIndex(std::string_view file) {
  if (file.empty()) return {};
  if (file.size() < HeaderSize) throw Error("the file ends inside its header");
  IndexLength length;
  std::memcpy(&length, file.data(), HeaderSize);
  // The size was checked above, so the subtraction cannot wrap round.
  if (length < 0 || std::cmp_greater(length, file.size() - HeaderSize))
    throw Error("a file of {} bytes cannot hold an index of {}", file.size(), length);

  const std::vector<int32_t> numbers = proto::DecodeInts(file.substr(HeaderSize, length));
  if (numbers.size() % NumbersPerRow) throw Error("the index lacks the place of its last row");
  TableIndex index{.places = {}, .rowsStart = int64_t{HeaderSize} + length, .fileSize = std::ssize(file)};
  for (size_t at = 0; at < numbers.size(); at += NumbersPerRow) {
    index.places.Set(numbers[at], {numbers[at + 1], numbers[at + 2]});
  }
  return index;
}

std::string WriteTableFile(const TableType& table, const RowMap& rows) {
  platform::wire::Writer out;
  std::vector<int32_t> numbers;
  for (const auto& [key, row] : rows) {
    // What is written so far is the offset of the next row: after rows of 7 and 5 bytes, the third
    // gets 12.
    const int32_t offset = CheckedLength(out.GetBytes().size());
    WriteRow(table, row, out);
    numbers.insert(numbers.end(), {key, offset, CheckedLength(out.GetBytes().size()) - offset});
  }

  const std::string index = proto::EncodeInts(numbers);
  const IndexLength length = CheckedLength(index.size());
  std::string file(HeaderSize, '\0');
  std::memcpy(file.data(), &length, HeaderSize);
  file.append(index).append(out.GetBytes());
  return file;
}
}  // namespace config
