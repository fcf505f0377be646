#pragma once

#include <cmath>
#include <cstdint>
#include <optional>

struct lua_State;

// The scripts' 64-bit integers: a number up to a magnitude of 2^53, beyond that an `int64` value.
//
// The results of + - * / % follow the same rule, so `a - b == 1` holds. They are exact from -2^63 to
// 2^64 - 1 and wrap beyond; / rounds down, to go with Lua's %. Lua itself finds a number unequal to any
// `int64` value, refuses to order the two, and prints only 14 digits of a number. Therefore `int64.new` gives
// an `int64` value however small: `int64.new(a) < int64.new(b)` and `tostring(int64.new(a))` suit both forms.
//
// The functions here need no `OpenInt64`, and raise no Lua error unless memory runs out.
namespace platform {
inline constexpr int64_t MaxExactNumber = int64_t{1} << 53;

// Sets the global table `int64`.
void OpenInt64(lua_State* lua);

void PushInteger(lua_State* lua, int64_t value);
void PushInteger(lua_State* lua, uint64_t value);

struct WideInteger {
  uint64_t bits;
  bool isUnsigned;  // above the largest int64
};
// The integer of an `int64` value; nothing for any other.
std::optional<WideInteger> ToInt64Value(lua_State* lua, int index);
// The bits of an `int64` value, of a decimal text in its range, or of a number, which is cut and wrapped.
std::optional<uint64_t> ToIntegerBits(lua_State* lua, int index);

// Toward zero, then modulo 2^64. NaN and infinity give 0.
inline uint64_t CutAndWrap(double number) {
  if (std::abs(number) < 0x1p63) [[likely]] {
    return static_cast<uint64_t>(static_cast<int64_t>(number));
  }
  if (!std::isfinite(number)) return 0;
  const auto magnitude = static_cast<uint64_t>(std::fmod(std::abs(number), 0x1p64));
  return number < 0 ? -magnitude : magnitude;
}
}  // namespace platform
