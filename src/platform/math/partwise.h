#pragma once

#include <functional>

#include "platform/math/scalar.h"

namespace platform {
// A struct of floats that names its members as `Parts` gets all the arithmetic of this file.
//   using Parts = PartList<&Vector2::x, &Vector2::y>;
template <auto... Part> struct PartList {
  template <class T> static constexpr T Map(auto operation, const T& first, const auto&... others) {
    const auto apply = [&](auto part) { return operation(first.*part, others.*part...); };
    return {apply(Part)...};
  }
  static constexpr float Sum(const auto& value) { return (... + (value.*Part)); }
};

template <class T>
concept Partwise = requires {
  typename T::Parts;
};

template <Partwise T> constexpr T operator+(T a, T b) { return T::Parts::Map(std::plus(), a, b); }
template <Partwise T> constexpr T operator-(T a, T b) { return T::Parts::Map(std::minus(), a, b); }
template <Partwise T> constexpr T operator-(T value) { return T::Parts::Map(std::negate(), value); }
template <Partwise T> constexpr T operator*(T value, float factor) {
  return T::Parts::Map([=](float part) { return part * factor; }, value);
}
template <Partwise T> constexpr T operator*(float factor, T value) { return value * factor; }
template <Partwise T> constexpr T operator/(T value, float divisor) {
  return T::Parts::Map([=](float part) { return part / divisor; }, value);
}

template <Partwise T> constexpr T& operator+=(T& a, T b) { return a = a + b; }
template <Partwise T> constexpr T& operator-=(T& a, T b) { return a = a - b; }
template <Partwise T> constexpr T& operator*=(T& value, float factor) { return value = value * factor; }
template <Partwise T> constexpr T& operator/=(T& value, float divisor) { return value = value / divisor; }

// Each part of `a` times the same part of `b`.
template <Partwise T> constexpr T Scale(T a, T b) { return T::Parts::Map(std::multiplies(), a, b); }
template <Partwise T> constexpr float Dot(T a, T b) { return T::Parts::Sum(Scale(a, b)); }
template <Partwise T> constexpr float SquaredLength(T value) { return Dot(value, value); }

// The fraction is clamped to 0..1.
template <Partwise T> constexpr T Lerp(T from, T to, float fraction) {
  return T::Parts::Map([=](float a, float b) { return Lerp(a, b, fraction); }, from, to);
}

// Values closer than this are equal, and a vector no longer than this has no direction.
inline constexpr float NegligibleLength = 1e-5f;

// Tolerant, and so not transitive: unfit for the keys of a map.
template <Partwise T> constexpr bool operator==(T a, T b) {
  return SquaredLength(a - b) < NegligibleLength * NegligibleLength;
}
}  // namespace platform
