#pragma once

#include <string_view>

#include "platform/data/ordered_map.h"

namespace foundation {
// How a map is written in a text, and what is said of an entry that is left out.
struct MapGrammar {
  // Each format takes the entry or its key, the entry's number, and the whole text.
  struct Complaints {
    std::string_view notMatchFormat;
    std::string_view repeatedKeyFormat;
  };

  char keyValueSpriter;
  char mapSpriter;
  Complaints complaints;
  void (*complain)(std::string_view line);
};

// Keys and values as they lie in the text, untrimmed. Empty entries are passed over. An entry that has not
// exactly two parts, or repeats a key, is left out with a complaint; after ten of these, one last complaint
// counts the others.
platform::OrderedMap<std::string_view, std::string_view> SplitMap(std::string_view text,
                                                                  const MapGrammar& grammar);
}  // namespace foundation
