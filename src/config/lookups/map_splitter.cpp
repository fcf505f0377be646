#include "config/lookups/map_splitter.h"

#include "foundation/text/format.h"
#include "foundation/text/text_utils.h"

namespace config {
using foundation::Format, foundation::Split;

platform::OrderedMap<std::string_view, std::string_view> SplitMap(
    std::string_view text, const MapGrammar& grammar, const std::function<void(std::string_view)>& complain) {
  platform::OrderedMap<std::string_view, std::string_view> map;
  int number = -1;
  for (const std::string_view entry : Split(text, grammar.mapSpriter)) {
    ++number;
    if (entry.empty()) continue;
    const std::vector<std::string_view> parts = Split(entry, grammar.keyValueSpriter);
    if (parts.size() != 2) {
      complain(Format(grammar.notMatchFormat, entry, number, text));
    } else if (!map.Add(parts[0], parts[1])) {
      complain(Format(grammar.repeatedKeyFormat, parts[0], number, text));
    }
  }
  return map;
}
}  // namespace config
