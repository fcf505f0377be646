#pragma once

#include <cstddef>
#include <vector>

// The list of a row may be shorter than it should be. What is missing counts as 0.
template <class T> T ItemOf(const std::vector<T>& list, size_t place) {
  return place < list.size() ? list[place] : T();
}
