#pragma once

#include <cstdint>
#include <string_view>

#include "platform/core/error.h"

struct lua_State;

namespace platform {
// A call of a module's function: reads its values from the stack, and fails in the function's name.
struct ModuleCall {
  // In any of its three forms. A number is cut and wrapped.
  uint64_t Integer(int index) const;
  // A whole number that is neither cut nor wrapped: for a length, a position or the like, whose `meaning` the
  // error tells.
  size_t WholeNumber(int index, size_t least, size_t most, std::string_view meaning) const;
  double Number(int index) const;
  std::string_view Text(int index) const;

  [[noreturn]] void Refuse(int index, std::string_view expected) const;
  template <class... Values>
  [[noreturn]] void Fail(fmt::format_string<Values...> fault, Values&&... values) const {
    throw Error("{}: {}", name, fmt::format(fault, std::forward<Values>(values)...));
  }

  lua_State* lua;
  std::string_view name;
};
}  // namespace platform
