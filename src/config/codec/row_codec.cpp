/*
 * Turns a row of whatever table into a message and back by walking the columns that its
 * `TableType` describes. Writing first gathers the columns with filled cells, then writes those in
 * column order. Reading finds the column for each field number and overwrites that cell in place.
 */
#include "config/codec/row_codec.h"

#include <array>
#include <span>

namespace config {
namespace {
using foundation::NullableText;
using platform::wire::Reader, platform::wire::Writer;

bool IsFilled(int32_t cell) { return cell != 0; }
// A negative zero equals 0 and is left out, while a NaN differs from 0 and is written.
bool IsFilled(float cell) { return cell != 0; }
bool IsFilled(const NullableText& cell) { return cell.HasValue(); }

void WriteCell(int number, int32_t cell, Writer& out) { out.Int32(number, cell); }
void WriteCell(int number, float cell, Writer& out) { out.Float(number, cell); }
void WriteCell(int number, const NullableText& cell, Writer& out) { out.Bytes(number, cell); }

void ReadCell(int32_t& cell, Reader& in) { cell = in.Int32(); }
void ReadCell(float& cell, Reader& in) { cell = in.Float(); }
void ReadCell(NullableText& cell, Reader& in) { cell = in.Bytes(); }
}  // namespace

void WriteRow(const TableType& table, const AnyRow& row, Writer& out) {
  row.Expect(table.id);

  // Picked first and without a branch, since no processor can foresee which cells are filled.
  std::array<const Column*, MaxColumnCount> filled;
  size_t count = 0;
  for (const Column& column : table.columns) {
    // The next column overwrites this slot unless the cell raises the count: cells 7, 0, 5 give
    // counts 1, 1, 2 and leave the first and third columns.
    filled[count] = &column;
    row.VisitCell(column, [&](const auto& cell) { count += IsFilled(cell); });
  }
  for (const Column* column : std::span(filled).first(count)) {
    row.VisitCell(*column, [&](const auto& cell) { WriteCell(column->number, cell, out); });
  }
}

AnyRow ReadRow(const TableType& table, AnyRow row, Reader& in) {
  if (!row) row = AnyRow::New(table);
  row.Expect(table.id);

  while (const int number = in.Next()) {
    if (const Column* column = table.FindColumn(number)) {
      row.VisitCell(*column, [&](auto& cell) { ReadCell(cell, in); });
    } else {
      in.Skip();
    }
  }
  return row;
}
}  // namespace config
