#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>

#include "platform/core/delegate.h"
#include "platform/math/vector.h"

namespace CommonUtils {
inline constexpr std::string_view RPC_HEAD = "RPC_";
// Copied from the text table when it is first used.
const std::string& SVR_RPC_HEAD();

template <class... Args>
void SafeInvoke(const platform::Action<Args...>& callback, std::type_identity_t<Args>... arguments) {
  if (callback) callback(std::forward<Args>(arguments)...);
}

// Bit 0 is the lowest. A bit outside 0 to 63 is never set.
constexpr uint64_t BitSet(uint64_t data, int32_t nBit) {
  return nBit >= 0 && nBit < 64 ? data | uint64_t{1} << nBit : data;
}
constexpr uint64_t BitReset(uint64_t data, int32_t nBit) { return data & ~BitSet(0, nBit); }
constexpr int32_t BitTest(uint64_t data, int32_t nBit) { return (data & BitSet(0, nBit)) != 0; }

// The point at the height of `A` that lies as far out from `O` as `A` is away, `angle` radians from x toward
// z.
platform::Vector3 CircleXYByAngle(float angle, platform::Vector3 O, platform::Vector3 A);
}  // namespace CommonUtils
