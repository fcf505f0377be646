/*
 * Builds table rows from short text for the codec tests. RowOf looks up each named column, and the
 * type of its cell picks the SetCell overload that parses the value.
 */
#pragma once

#include <algorithm>
#include <sstream>
#include <string>
#include <string_view>

#include "config/codec/any_row.h"
#include "platform/core/error.h"

namespace test {
inline void SetCell(int32_t& cell, const std::string& text) { cell = std::stoi(text); }
inline void SetCell(float& cell, const std::string& text) { cell = std::stof(text); }
inline void SetCell(foundation::NullableText& cell, const std::string& text) { cell = text; }

// The row of "id=3 atrri=ab". Unlike XML, this can give an empty text ("atrri=") and a NaN.
inline config::AnyRow RowOf(std::string_view tableName, const std::string& cells) {
  const config::TableType& table = config::GetTable(tableName);
  const auto row = config::AnyRow::New(table);
  std::istringstream in(cells);
  // Words end at white space, so a value can't contain a space.
  for (std::string word; in >> word;) {
    const std::string name = word.substr(0, word.find('='));
    const auto column = std::ranges::find(table.columns, name, &config::Column::name);
    if (column == table.columns.end()) throw platform::Error("{} has no column {}", tableName, name);
    // Skips the name and the '='. For "atrri=" that leaves an empty text, which is set and thus
    // differs from a cell not named at all.
    row.VisitCell(*column, [&](auto& cell) { SetCell(cell, word.substr(name.size() + 1)); });
  }
  return row;
}
}  // namespace test
