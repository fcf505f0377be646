#include "config/codec/row_codec.h"

namespace config {
namespace {
using foundation::NullableText;
using platform::wire::Reader, platform::wire::Writer;

void WriteCell(int number, int32_t cell, Writer& out) {
  if (cell != 0) out.Int32(number, cell);
}
void WriteCell(int number, float cell, Writer& out) {
  if (cell != 0) out.Float(number, cell);
}
void WriteCell(int number, const NullableText& cell, Writer& out) {
  if (cell.HasValue()) out.Bytes(number, cell);
}

void ReadCell(int32_t& cell, Reader& in) { cell = in.Int32(); }
void ReadCell(float& cell, Reader& in) { cell = in.Float(); }
void ReadCell(NullableText& cell, Reader& in) { cell = in.Bytes(); }
}  // namespace

void WriteRow(const TableType& table, const AnyRow& row, Writer& out) {
  row.Expect(table.id);
  for (const Column& column : table.columns) {
    row.VisitCell(column, [&](const auto& cell) { WriteCell(column.number, cell, out); });
  }
}

AnyRow ReadRow(const TableType& table, AnyRow row, Reader& in) {
  if (!row) row = AnyRow::New(table);
  row.Expect(table.id);

  const Column* const first = table.columns.data();
  const Column* const last = first + table.columns.size();
  const Column* column = first;
  while (const int number = in.Next()) {
    if (column == last || column->number > number) column = first;
    while (column != last && column->number < number) ++column;
    if (column == last || column->number != number) {
      in.Skip();
    } else {
      row.VisitCell(*column++, [&](auto& cell) { ReadCell(cell, in); });
    }
  }
  return row;
}
}  // namespace config
