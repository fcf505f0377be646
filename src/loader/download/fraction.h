#pragma once

#include <cstdint>

namespace loader {
// The share that is done; 0 as long as the total is unknown.
inline float FractionOf(int64_t bytes, int64_t total) {
  return total > 0 ? static_cast<float>(bytes) / static_cast<float>(total) : 0;
}
}  // namespace loader
