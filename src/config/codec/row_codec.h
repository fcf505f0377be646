#pragma once

#include "config/codec/any_row.h"
#include "platform/data/wire.h"

// A row is a message with a field for each cell that is neither 0 nor absent. Both operations raise for a row
// of another table.
namespace config {
void WriteRow(const TableType& table, const AnyRow& row, platform::wire::Writer& out);
// Reads into the given row, where what the message leaves out stays as it is; without a row, into a new one.
AnyRow ReadRow(const TableType& table, AnyRow row, platform::wire::Reader& in);
}  // namespace config
