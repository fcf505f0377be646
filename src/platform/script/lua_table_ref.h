#pragma once

#include <string_view>
#include <utility>
#include <vector>

#include "platform/script/lua_call.h"
#include "platform/script/lua_function_ref.h"
#include "platform/script/lua_reference.h"

namespace platform {
// A script's table, held by the client. Its metamethods count, and their errors arrive as `LuaError`.
class LuaTableRef : public LuaReference {
 public:
  using LuaReference::LuaReference;

  // Raises unless the value is a `T`. Where it may be nil, ask for a `std::optional`.
  template <class T = Value, class Key> T Get(const Key& key) const {
    return LuaCall(GetState(), LuaCall::Helper::Get).Run<T>(*this, key);
  }
  template <class Key, class T> void Set(const Key& key, const T& value) const {
    LuaCall(GetState(), LuaCall::Helper::Set).Run<void>(*this, key, value);
  }
  // Keys and values, in no order. What no `Value` can hold, such as a destroyed object, is no value.
  std::vector<std::pair<Value, Value>> Entries() const;

  // Inert unless the field is a function.
  LuaFunctionRef GetFunction(std::string_view name) const { return LuaCall(*this, name).GetCallee(); }
  // `table:name(arguments)`, if the field is a function.
  template <class Result = void, class... Args>
  Result CallMethod(std::string_view name, const Args&... arguments) const {
    return LuaCall(*this, name).Run<Result>(*this, arguments...);
  }
};

template <>
struct Conversion<LuaTableRef> : detail::ReferenceConversion<LuaTableRef, Shape::Kind::ScriptTable> {};
}  // namespace platform
