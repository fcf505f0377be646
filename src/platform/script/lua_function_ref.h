#pragma once

#include <optional>

#include "platform/core/delegate.h"
#include "platform/script/lua_call.h"
#include "platform/script/lua_reference.h"

namespace platform {
// A script's function, held by the client.
class LuaFunctionRef : public LuaReference {
 public:
  using LuaReference::LuaReference;

  // Raises `LuaError` if the script fails or its result is no `Result`.
  template <class Result = void, class... Args> Result Call(const Args&... arguments) const {
    return LuaCall(*this).Run<Result>(arguments...);
  }

  // Delegates of the same function are equal, and null once the state is disposed.
  template <class Result, class... Args> operator Delegate<Result(Args...)>() const {
    const auto call = [function = *this](Args... arguments) -> Result {
      return function.template Call<Result>(arguments...);
    };
    return Delegate<Result(Args...)>::Of(GetOwner(), call, Identity(), {});
  }

 private:
  Ref<const Object> GetOwner() const;
};

namespace detail {
// Nil gives an inert reference.
template <class Reference, Shape::Kind Kind> struct ReferenceConversion {
  static constexpr Shape shape{Kind};

  static Value ToValue(const Reference& reference) { return static_cast<const LuaReference&>(reference); }
  static std::optional<Reference> FromValue(const Value& value) {
    return value.IsNone() ? std::optional(Reference()) : std::nullopt;
  }
  static void Push(lua_State* lua, const Reference& reference) { reference.Push(lua); }
  static std::optional<Reference> Read(lua_State* lua, int index) {
    if (lua_stack::IsNil(lua, index)) return Reference();
    return lua_stack::IsExactly(lua, index, shape) ? std::optional(Reference(lua, index)) : std::nullopt;
  }
};
}  // namespace detail

template <>
struct Conversion<LuaFunctionRef> : detail::ReferenceConversion<LuaFunctionRef, Shape::Kind::ScriptFunction> {
};

// A delegate comes from a script, and does not go back.
template <class Signature> struct Conversion<Delegate<Signature>> {
  using Callback = Delegate<Signature>;
  static constexpr Shape shape{Shape::Kind::ScriptFunction};

  static std::optional<Callback> FromValue(const Value& value) {
    return value.IsNone() ? std::optional(Callback()) : std::nullopt;
  }
  static std::optional<Callback> Read(lua_State* lua, int index) {
    const std::optional<LuaFunctionRef> function = Conversion<LuaFunctionRef>::Read(lua, index);
    return function ? std::optional(static_cast<Callback>(*function)) : std::nullopt;
  }
};
}  // namespace platform
