#pragma once

#include <string>
#include <string_view>
#include <type_traits>

#include "platform/script/lua_error.h"
#include "platform/script/lua_reference.h"
#include "platform/types/conversion.h"

namespace platform {
class LuaFunctionRef;

// One protected call into a state. However it ends, it leaves the stack as it was. With nothing to call, it
// gives the default result. Game code calls through `LuaFunctionRef`, `LuaTableRef` and `LuaState`.
class LuaCall {
 public:
  // What the state itself has written in Lua, so that metamethods run protected.
  enum class Helper { Get, Set };
  struct Global {
    std::string_view name;
  };
  struct Chunk {
    std::string_view text;
    std::string_view name;  // as Lua takes it: "@file" or "=label"
  };

  explicit LuaCall(const LuaReference& function);
  // The table's field, if that is a function.
  LuaCall(const LuaReference& table, std::string_view field);
  LuaCall(LuaState* state, Helper helper);
  // A missing one is logged.
  LuaCall(LuaState& state, Global global);
  // Raises if it does not compile.
  LuaCall(LuaState& state, Chunk chunk);
  ~LuaCall();
  LuaCall(const LuaCall&) = delete;

  template <class Result, class... Args> Result Run(const Args&... arguments) {
    static_assert(!std::same_as<Result, std::string_view>, "the text would be gone after the call");
    if (!hasCallee) return Result();
    constexpr bool Spreads = (std::same_as<Args, Tail> || ...);
    const int callee = Spreads ? lua_stack::Top(lua) : 0;
    (Push(lua, arguments), ...);
    Enter(Spreads ? lua_stack::Top(lua) - callee : static_cast<int>(sizeof...(Args)));
    if constexpr (std::same_as<Result, bool>) {
      if (lua_stack::IsNil(lua, -1)) return false;  // a script that returns nothing says no
    }
    if constexpr (!std::is_void_v<Result>) {
      auto result = Conversion<Result>::Read(lua, -1);
      if (!result) RaiseWrongResult(Conversion<Result>::shape);
      return *std::move(result);
    }
  }
  // In place of running it.
  LuaFunctionRef GetCallee() const;

 private:
  explicit LuaCall(LuaState* state);

  void TakeCallee();
  std::string PlaceOfCallee() const;
  void Enter(int arguments);
  [[noreturn]] void RaiseScriptError() const;
  [[noreturn]] void RaiseWrongResult(const Shape& expected) const;

  LuaState* state = nullptr;
  lua_State* lua = nullptr;
  int top = 0;
  bool hasCallee = false;
  int calleeSlot = 0;  // of a held function. Any other stays on the stack, above the error handler
};
}  // namespace platform
