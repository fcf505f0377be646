#pragma once

#include <algorithm>
#include <ranges>

namespace platform {
template <std::ranges::input_range List, class Item> bool Contains(const List& list, const Item& item) {
  return std::ranges::find(list, item) != std::ranges::end(list);
}
}  // namespace platform
