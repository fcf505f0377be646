/*
 * Wraps row texts in the XML of a table and hands it to `XMLManager`, as a replacement or as an
 * override.
 */
#include "support/tables.h"

#include <fmt/format.h>

#include "config/tables/xml_manager.h"

namespace test {
std::string TableXml(RowTexts rows) {
  // The joint closes one row and opens the next. An empty list still gives one row, without cells.
  return fmt::format("<root><row>{}</row></root>", fmt::join(rows, "</row><row>"));
}

void SetRows(std::string_view table, RowTexts rows) { XMLManager::Reload(table, TableXml(rows)); }

void AddRows(std::string_view table, RowTexts rows) { XMLManager::OverrideData(table, TableXml(rows)); }
}  // namespace test
