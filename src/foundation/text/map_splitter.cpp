#include "foundation/text/map_splitter.h"

#include "foundation/text/format.h"
#include "foundation/text/one_line.h"
#include "foundation/text/text_utils.h"

namespace foundation {
platform::OrderedMap<std::string_view, std::string_view> SplitMap(std::string_view text,
                                                                  const MapGrammar& grammar) {
  platform::OrderedMap<std::string_view, std::string_view> map;
  const std::vector<std::string_view> entries = Split(text, grammar.mapSpriter);
  constexpr int MostComplaints = 10;
  int complaints = 0;
  for (size_t number = 0; number < entries.size(); ++number) {
    // Quoted whole, a long text of bad entries would make a log of its length squared.
    const auto complain = [&](std::string_view format, std::string_view culprit) {
      if (++complaints <= MostComplaints)
        grammar.complain(Format(format, OneLine(culprit), number, OneLine(text)));
    };
    if (entries[number].empty()) continue;
    const std::vector<std::string_view> parts = Split(entries[number], grammar.keyValueSpriter);
    if (parts.size() != 2) {
      complain(grammar.complaints.notMatchFormat, entries[number]);
    } else if (!map.Add(parts[0], parts[1])) {
      complain(grammar.complaints.repeatedKeyFormat, parts[0]);
    }
  }
  return map;
}
}  // namespace foundation
