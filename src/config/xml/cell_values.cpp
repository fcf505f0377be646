/*
 * Splits the map cells for the targets in the header and writes their failures to the decoder's
 * log helper, which must be set before any cell is read.
 */
#include "config/xml/cell_values.h"

#include "config/lookups/map_complaints.h"
#include "foundation/text/one_line.h"
#include "foundation/text/text_utils.h"

namespace config::detail {
namespace {
using foundation::MapGrammar, foundation::OneLine;

void LogSkippedEntry(std::string_view complaint) {
  XMLDataDecoder::Instance().s_logHelper->LogError(complaint);
}

constexpr MapGrammar PlainMap = {':', ',', OfMap, LogSkippedEntry};
// Entries end at a semicolon here, which leaves the comma to the lists: "a:1,2;b:3" gives a with
// "1,2" and b with "3", and `ReadTextLists` then splits the "1,2".
constexpr MapGrammar MapOfLists = {':', ';', OfMapList, LogSkippedEntry};
}  // namespace

CellEntries ParseMap(std::string_view strMap) { return SplitMap(strMap, PlainMap); }

TextLists ReadTextLists(std::string_view strMap) {
  TextLists lists;
  for (const auto& [key, list] : SplitMap(strMap, MapOfLists)) {
    const std::vector<std::string_view> items = foundation::Split(list, ',');
    foundation::AddNew(lists, *XMLDataDecoder::GetValue<std::string>(key),
                       std::vector<std::string>(items.begin(), items.end()));
  }
  return lists;
}

void LogFormatError(const platform::Error& error, std::string_view typeName, std::string_view value) {
  ILogHelper& log = *XMLDataDecoder::Instance().s_logHelper;
  // Both texts can hold line breaks from the cell, and each must stay one line of the log.
  log.Log(OneLine(error.what()));
  log.Log(fmt::format("[Format error] Type:{}  => {}", typeName, OneLine(value)));
}
}  // namespace config::detail
