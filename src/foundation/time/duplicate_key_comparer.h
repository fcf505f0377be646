#pragma once

// Never finds two keys equal, so that a sorted list keeps equal keys side by side and a look-up finds none.
// That makes it no ordering for a standard container or for `std::sort`.
template <class T> struct DuplicateKeyComparer {
  static constexpr int Compare(const T& x, const T& y) { return x < y ? -1 : 1; }
};
