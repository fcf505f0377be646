#pragma once

#include <ranges>
#include <string>
#include <type_traits>

#include "foundation/text/format.h"

// Lists and maps as one text: "1,2,3" and "1:2,3:4". Nothing is escaped. value_parsers.h reads them back.
namespace CommonUtils {
inline constexpr char KEY_VALUE_SPRITER = ':';
inline constexpr char MAP_SPRITER = ',';
inline constexpr char LIST_SPRITER = ',';

// The items of a text are its bytes, 0 to 255.
template <std::ranges::range List> std::string PackList(const List& list, char listSpriter = LIST_SPRITER) {
  using Item = std::ranges::range_value_t<List>;
  using Written = std::conditional_t<std::same_as<Item, char>, unsigned char, const Item&>;
  std::string text;
  for (Written item : list) (text += foundation::ToText(item)) += listSpriter;
  if (!text.empty()) text.pop_back();
  return text;
}

template <std::ranges::range Array>
std::string PackArray(const Array& array, char listSpriter = LIST_SPRITER) {
  return PackList(array, listSpriter);
}

template <std::ranges::range Map>
std::string PackMap(const Map& map, char keyValueSpriter = KEY_VALUE_SPRITER, char mapSpriter = MAP_SPRITER) {
  const auto pack = [&](const auto& entry) {
    return foundation::ToText(entry.first) + keyValueSpriter + foundation::ToText(entry.second);
  };
  return PackList(std::views::transform(map, pack), mapSpriter);
}
}  // namespace CommonUtils
