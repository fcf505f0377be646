/*
 * Splits a tab-separated text into rows, checks each against the heading and hands its cells to a
 * callback.
 */
#include "tools/content_builder/tab_table.h"

#include <algorithm>
#include <vector>

#include "foundation/text/text_utils.h"
#include "platform/core/error.h"

namespace builder {
namespace {
using foundation::Split, platform::Error;

std::vector<std::string_view> ReadCells(std::string_view line, size_t count) {
  // The letter is unsigned so that UTF-8 bytes from 0x80 up don't count as negative. A '\r' is
  // refused.
  if (std::ranges::any_of(line, [](unsigned char letter) { return letter < ' ' && letter != '\t'; })) {
    throw Error("it holds a control character");
  }
  std::vector<std::string_view> cells = Split(line, '\t');
  if (cells.size() != count) throw Error("it needs {} cells and has {}", count, cells.size());
  return cells;
}
}  // namespace

void ForEachRow(std::string_view table, std::string_view heading, const std::function<void(Cells)>& take) {
  // Only one line end goes; a second leaves an empty line that is read as a row.
  if (table.ends_with('\n')) table.remove_suffix(1);
  const std::vector<std::string_view> lines = Split(table, '\n');
  if (lines.front() != heading) throw Error("line 1: the heading must be \"{}\"", heading);

  const size_t cellCount = Split(heading, '\t').size();
  for (size_t index = 1; index < lines.size(); ++index) {
    try {
      take(ReadCells(lines[index], cellCount));
    } catch (const Error& error) {
      // Index 1 is the table's second line, hence the 1 added.
      throw Error("line {}: {}", index + 1, error.what());
    }
  }
}
}  // namespace builder
