#pragma once

#include <algorithm>
#include <array>
#include <bit>
#include <concepts>
#include <cstddef>
#include <cstdint>
#include <string_view>

// The fixed-width numbers of the wire. Their order is the servers', and not the same for all: 16 and 32 bits
// travel with the high byte first; `float`, `double` and unsigned 64 bits with the low byte first. Signed 64
// bits are written one way and read the other.
class BitConverterExtend {
 public:
  template <class T>
  static constexpr bool IsNumber =
      (std::integral<T> && sizeof(T) <= sizeof(int64_t)) || std::same_as<T, float> || std::same_as<T, double>;

  template <class T>
  requires IsNumber<T>
  static std::array<char, sizeof(T)> GetBytes(T value) {
    constexpr bool IsHighFirst = std::integral<T> && (sizeof(T) < sizeof(int64_t) || std::signed_integral<T>);
    return Order<IsHighFirst>(std::bit_cast<std::array<char, sizeof(T)>>(value));
  }

  // Raises for a start beyond the end, and for too few bytes from there on.
  template <class T>
  requires(IsNumber<T> && !std::same_as<T, bool>) static T To(std::string_view value, size_t startIndex) {
    constexpr bool IsHighFirst = std::integral<T> && sizeof(T) < sizeof(int64_t);
    if (startIndex >= value.size() || value.size() - startIndex < sizeof(T)) [[unlikely]] {
      RaiseTooShort(value.size(), startIndex, sizeof(T));
    }
    std::array<char, sizeof(T)> bytes;
    std::copy_n(value.data() + startIndex, sizeof(T), bytes.data());
    return std::bit_cast<T>(Order<IsHighFirst>(bytes));
  }

 private:
  static_assert(std::endian::native == std::endian::little);

  template <bool IsHighFirst, size_t Width>
  static std::array<char, Width> Order(std::array<char, Width> bytes) {
    if constexpr (IsHighFirst) std::ranges::reverse(bytes);
    return bytes;
  }
  [[noreturn]] static void RaiseTooShort(size_t length, size_t startIndex, size_t width);
};
