#pragma once

#include <cstddef>
#include <functional>
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "foundation/log/line_budget.h"
#include "foundation/table_text/table_limits.h"

namespace foundation {
// Walks table text for its readers, and logs their faults. The text must outlive it and the views it gives.
//
//   {s004name=s003Ann,1=-2.5,s003pos={1=True},L77=L4294967296}
//
// A key or value is a string ("s", three digits that count its bytes, the bytes) or bare. A value may also be
// a table. There is no white space. A step that needs a byte beyond the end raises `BrokenTable`.
class TableScanner {
 public:
  static constexpr char StringMark = 's';
  static constexpr size_t CountDigits = 3;

  struct Key {
    std::string_view text;
    bool isString;
  };

  explicit TableScanner(std::string_view text, size_t position = 0) : text(text), position(position) {}
  // The log shows bytes as numbers.
  explicit TableScanner(std::span<const std::byte> bytes, size_t position = 0);

  static bool IsBraced(std::string_view text) { return text.starts_with('{') && text.ends_with('}'); }

  size_t Position() const { return position; }
  char Peek() const {
    if (position >= text.size()) RaiseCutOff();
    return text[position];
  }
  // Takes the next byte if it is that one. False at the end.
  bool WaitChar(char c) {
    const bool isThere = position < text.size() && text[position] == c;
    position += isThere;
    return isThere;
  }

  // Calls `readEntry` at the start of each entry. False if no table starts here, or if `readEntry` answers
  // false or raises. What is raised is logged, and the position stays where the reading stopped.
  bool ReadTable(const std::function<bool()>& readEntry);

  // Where there is no key, the text is empty and the position stays.
  Key ReadKey();
  // As `ReadKey`, but a missing key is logged, and reads as the empty string or as the bare key "-1".
  bool DecodeKey(Key& key);
  // `DecodeKey`, and the "=" if it is there.
  Key BeginEntry();

  // At a `StringMark`. Raises for a count that is no number.
  std::string_view ReadString();
  // Takes one byte, and all up to the next "," or "}" or to the end.
  std::string_view ReadWord();
  // Takes a word that does not reach the end. One that does is logged and not taken.
  std::optional<std::string_view> ReadBare();
  void SkipValue();

  // These log while the budget lasts, unless the scanner is silent, and answer false.
  bool RefuseKey(size_t place) { return Refuse("Key", place); }
  bool RefuseValue(size_t place) { return Refuse("Value", place); }
  bool RefuseTable(std::string_view fault);

  LineBudget budget;
  bool isSilent = false;

 private:
  bool ReadEntries(const std::function<bool()>& readEntry);
  bool HasBracesAhead(int count) const;
  std::string_view Take(size_t count);
  bool Refuse(std::string_view part, size_t place);
  std::string Show();
  [[noreturn]] static void RaiseCutOff();

  const std::string_view text;
  const bool isBytes = false;
  size_t position;
  int depth = 0;
  bool wasShown = false;
};
}  // namespace foundation
