#pragma once

#include <initializer_list>
#include <string>
#include <string_view>

// Rows for the config tables. Without these a `GameTest` reads the sample tables, as loose files.
//   SetRows("color", {"<id>7</id><r>255</r>", "<id>8</id><g>128</g>"});
namespace test {
// Each text is the cells of one row, the id first.
using RowTexts = std::initializer_list<std::string_view>;

// The XML of a table with these rows, or with none.
std::string TableXml(RowTexts rows);
// From now on the table has just these rows.
void SetRows(std::string_view table, RowTexts rows);
// From now on the table has these rows, too, or in place of its own.
void AddRows(std::string_view table, RowTexts rows);
}  // namespace test
