#pragma once

#include <cstdint>
#include <utility>

#include "platform/math/color.h"

// For setters: each stores the new value, and tells whether it differs from the one before.
namespace SetPropertyUtility {
template <class T> bool SetClass(T& current, T newValue) {
  const bool differs = !(current == newValue);
  if (differs) current = std::move(newValue);
  return differs;
}
inline constexpr auto& SetColor = SetClass<platform::Color>;
inline constexpr auto& SetFloat = SetClass<float>;
inline constexpr auto& SetInt = SetClass<int32_t>;
inline constexpr auto& SetBool = SetClass<bool>;
}  // namespace SetPropertyUtility
