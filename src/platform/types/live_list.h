#pragma once

#include <cstdint>
#include <vector>

#include "platform/core/object.h"

namespace platform {
// A list that scripts and client both see and change, where a `std::vector` would reach a script as a copy.
// Scripts count its items from 0. Each item type is registered with `TypeRegistry::AddLiveList`.
template <class T> class LiveList final : public Object {
 public:
  // Raises beyond its ends.
  auto At(int32_t index) {
    if (index < 0 || static_cast<size_t>(index) >= items.size()) {
      throw Error("a list of {} has no item {}", items.size(), index);
    }
    return items.begin() + index;
  }

  std::vector<T> items;
};
}  // namespace platform
