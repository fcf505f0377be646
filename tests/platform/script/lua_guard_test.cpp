/*
 * Checks that a C++ exception thrown in a guarded function becomes a Lua error with the nearest
 * script line, and that Lua errors pass through unchanged.
 */
#include "platform/script/lua_guard.h"

#include <stdexcept>

#include "platform/script/bare_state_test.h"

namespace platform {
namespace {
// The %s must survive, so the text may not be used as a format.
int Throw(lua_State*) { throw std::runtime_error("100%s wrong"); }

// The string is too long for inline storage, so its heap memory leaks if an error skips the
// destructor.
int CallArgument(lua_State* lua) {
  const std::string mustBeFreed(100, 'x');
  lua_call(lua, 0, 1);
  return 1;
}

struct LuaGuard : test::BareStateTest {
  LuaGuard() {
    lua_register(lua, "throw", Guarded<Throw>);
    lua_register(lua, "call", Guarded<CallArgument>);
  }
};

TEST_F(LuaGuard, NamesTheNearestLineOfAScriptAndLetsLuaErrorsPass) {
  ExpectValues({
      {"call(function() return 7 end)", "7"},
      {"throw()", "case:1: 100%s wrong"},
      {"pcall(call, throw)", "false case:1: 100%s wrong"},
      {"call(function()\n throw() end)", "case:2: 100%s wrong"},
      {"pcall(call, function() error({5}) end)", "false {5}"},
      {"coroutine.resume(coroutine.create(throw))", "false ?: 100%s wrong"},
  });
}
}  // namespace
}  // namespace platform
