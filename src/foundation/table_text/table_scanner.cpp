/*
 * Reads table text by moving one position over a view of the input, which must outlive the scanner
 * and the views it gives out. `ReadTable` handles braces, commas, depth and faults and calls back
 * for the entries. The callback uses the smaller steps for keys, strings and bare words, or
 * `ReadTable` again for a nested table.
 */
#include "foundation/table_text/table_scanner.h"

#include <algorithm>
#include <utility>

#include "foundation/log/logger_helper.h"
#include "foundation/text/number_text.h"
#include "foundation/text/packing.h"
#include "foundation/text/text_utils.h"

namespace foundation {
namespace {
// The first line about a text shows all of it, the others only so many bytes.
constexpr size_t ReminderLength = 200;
}  // namespace

TableScanner::TableScanner(std::span<const std::byte> bytes, size_t position)
    : text(AsText(bytes)), isBytes(true), position(position) {}

bool TableScanner::ReadTable(const std::function<bool()>& readEntry) {
  const int outerDepth = depth++;
  bool isRead = false;
  try {
    isRead = ReadEntries(readEntry);
  } catch (const std::exception& error) {
    // A `BrokenTable` passes up through the nested levels and turns into a false only at the
    // outermost one. Other errors cost just the table in which they are met.
    if (outerDepth > 0 && dynamic_cast<const BrokenTable*>(&error)) throw;
    if (outerDepth == 0) budget = {};  // why the whole text fails is always told
    RefuseTable(error.what());
  }
  // Levels that were left by the rethrow did not restore the depth. The outermost one does it for
  // them from its own copy.
  depth = outerDepth;
  return isRead;
}

bool TableScanner::ReadEntries(const std::function<bool()>& readEntry) {
  if (!WaitChar('{')) return false;
  // Comes before the entries, so that the limit holds before the next level of recursion can
  // begin.
  CheckTableDepth(depth);
  if (WaitChar('}')) return true;
  do {
    if (!readEntry()) return false;
  } while (WaitChar(','));
  // Stray bytes behind an entry end the table, too, if a brace is left for each open one.
  if (!WaitChar('}') && !HasBracesAhead(depth)) RaiseCutOff();
  return true;
}

TableScanner::Key TableScanner::ReadKey() {
  const size_t start = position;
  // Without an equals sign, the whole rest of the text counts as the key.
  if (Peek() != StringMark) return {Take(std::min(text.find('=', start), text.size()) - start), false};
  const std::string_view key = ReadString();
  // Steps back to the start of s000, so that a refusal names that place and the key counts as not
  // taken.
  if (key.empty()) position = start;
  return {key, true};
}

bool TableScanner::DecodeKey(Key& key) {
  key = ReadKey();
  if (!key.text.empty()) return true;
  if (!key.isString) key.text = "-1";
  return RefuseKey(position);
}

TableScanner::Key TableScanner::BeginEntry() {
  Key key;
  DecodeKey(key);
  WaitChar('=');
  return key;
}

std::string_view TableScanner::ReadString() {
  const std::string_view digits = Take(1 + CountDigits).substr(1);
  // A negative count, as in s-05, would turn into a huge size, so it counts as 0.
  return Take(std::max(ParseNumber<int32_t>(digits), 0));
}

std::string_view TableScanner::ReadWord() {
  const size_t start = position;
  // The first byte is taken whatever it is, so a word is never empty, and at the end of the text
  // this raises.
  Take(1);
  while (position < text.size() && text[position] != ',' && text[position] != '}') ++position;
  return text.substr(start, position - start);
}

std::optional<std::string_view> TableScanner::ReadBare() {
  const size_t start = position;
  const std::string_view word = ReadWord();
  // The word ended at a comma or brace. One that runs to the end of the text may be cut short, so
  // it is refused and the position goes back.
  if (position < text.size()) return word;
  position = start;
  RefuseValue(start);
  return std::nullopt;
}

// Reads the value like any other but keeps nothing. Nested tables go through `ReadTable`, so the
// depth limit and the fault handling apply here, too.
void TableScanner::SkipValue() {
  const auto skipEntry = [this] {
    BeginEntry();
    SkipValue();
    return true;
  };
  switch (Peek()) {
    case '{': ReadTable(skipEntry); break;
    case StringMark: ReadString(); break;
    default: ReadBare();
  }
}

// At depth 2 two braces must follow: "x}}" passes and "x}" does not. The step after each find
// moves past the brace just counted.
bool TableScanner::HasBracesAhead(int count) const {
  for (size_t place = position; count > 0; --count, ++place) {
    place = text.find('}', place);
    if (place == text.npos) return false;
  }
  return true;
}

std::string_view TableScanner::Take(size_t count) {
  if (position + count > text.size()) RaiseCutOff();
  position += count;
  return text.substr(position - count, count);
}

bool TableScanner::RefuseTable(std::string_view fault) {
  // Silence is asked first, so a silent scanner spends nothing of the budget.
  if (!isSilent && budget.Spend()) LoggerHelper::Error("Parse LuaTable error: {0} {1}", Show(), fault);
  return false;
}

bool TableScanner::Refuse(std::string_view part, size_t place) {
  if (!isSilent && budget.Spend())
    LoggerHelper::Error("Decode Lua Table {0} Error: {1} {2}", part, place, Show());
  return false;
}

std::string TableScanner::Show() {
  // The exchange gives the old flag and sets it: a text of 500 bytes is shown whole once, then as
  // its first 200 bytes and dots.
  const std::string_view part = std::exchange(wasShown, true) ? text.substr(0, ReminderLength) : text;
  const std::string shown = isBytes ? CommonUtils::PackList(AsBytes(part)) : std::string(part);
  return part.size() < text.size() ? shown + "..." : shown;
}

void TableScanner::RaiseCutOff() { throw BrokenTable("the text is cut off"); }
}  // namespace foundation
