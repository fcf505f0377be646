#pragma once

#include <cstdint>
#include <string_view>

namespace platform {
// Bones and states are known by numbers of their names, which are the same in every run. Names with the same
// number pass for one; among a thousand there are two of them once in ten thousand times.
constexpr int32_t HashOfName(std::string_view name) {
  uint32_t hash = 2166136261;  // FNV-1a
  for (const char byte : name) hash = (hash ^ static_cast<uint8_t>(byte)) * 16777619;
  return static_cast<int32_t>(hash);
}
}  // namespace platform
