#pragma once

#include <functional>
#include <string_view>

#include "platform/data/ordered_map.h"

namespace config {
// How a map is written in a cell, and the words for an entry that is left out. Both formats take the entry or
// its key, the entry's number, and the whole text.
struct MapGrammar {
  char keyValueSpriter;
  char mapSpriter;
  std::string_view notMatchFormat;
  std::string_view repeatedKeyFormat;
};

inline constexpr std::string_view MapNotMatch = " KeyValuePair are not match: {0} index {1} of {2}";
inline constexpr std::string_view MapRepeatedKey = " Key {0} already exist index {1} of {2}";
inline constexpr std::string_view MapListNotMatch = " KeyValuePair are not match: {0}, index {1} of {2}.";
inline constexpr std::string_view MapListRepeatedKey = " Key {0} already exist, index {1} of {2}.";

// Keys and values as they lie in the text, untrimmed. An empty entry is passed over. One that has not exactly
// two parts, or repeats a key, is left out with a complaint.
platform::OrderedMap<std::string_view, std::string_view> SplitMap(
    std::string_view text, const MapGrammar& grammar, const std::function<void(std::string_view)>& complain);
}  // namespace config
