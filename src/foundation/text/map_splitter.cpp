#include "foundation/text/map_splitter.h"

#include "foundation/log/line_budget.h"
#include "foundation/text/format.h"
#include "foundation/text/one_line.h"
#include "foundation/text/text_utils.h"

namespace foundation {
platform::OrderedMap<std::string_view, std::string_view> SplitMap(std::string_view text,
                                                                  const MapGrammar& grammar) {
  platform::OrderedMap<std::string_view, std::string_view> map;
  const std::vector<std::string_view> entries = Split(text, grammar.mapSpriter);
  LineBudget budget;
  size_t untold = 0;
  for (size_t number = 0; number < entries.size(); ++number) {
    const auto complain = [&](std::string_view format, std::string_view culprit) {
      if (budget.Spend()) {
        grammar.complain(Format(format, OneLine(culprit), number, OneLine(text)));
      } else {
        ++untold;
      }
    };
    if (entries[number].empty()) continue;
    const std::vector<std::string_view> parts = Split(entries[number], grammar.keyValueSpriter);
    if (parts.size() != 2) {
      complain(grammar.complaints.notMatchFormat, entries[number]);
    } else if (!map.Add(parts[0], parts[1])) {
      complain(grammar.complaints.repeatedKeyFormat, parts[0]);
    }
  }
  if (untold > 0) grammar.complain(Format("{0} more entries are left out of {1}", untold, OneLine(text)));
  return map;
}
}  // namespace foundation
