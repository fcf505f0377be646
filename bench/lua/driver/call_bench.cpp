/*
 * Times a call from C++ to a global Lua function through LuaDriver, against the bare Lua calls for
 * it. Both sides load the same empty function, so the cost lies in finding and calling it.
 */
#include "engine/start/bare_driver.h"
#include "lua/driver/lua_driver.h"
#include "platform/scene/scene_object.h"
#include "support/bare_lua.h"
#include "support/comparison.h"
#include "support/world.h"

namespace {
constexpr const char* Script = "function OnRain(amount) end";

void CallThroughDriver(benchmark::State& state) {
  const bench::World world;
  engine::BareDriver::Create();
  // This must come before Instance() below, whose result is used without a test.
  platform::SceneObject::Create("scripts")->Add<LuaDriver>();  // which needs no main script
  LuaDriver& driver = *LuaDriver::Instance();
  driver.DoString(Script);
  for (auto _ : state) driver.CallFunction("OnRain", 1.5f);
}

void CallBareGlobal(benchmark::State& state) {
  lua_State* lua = bench::NewBareState(Script);
  for (auto _ : state) {
    lua_getglobal(lua, "OnRain");
    lua_pushnumber(lua, 1.5);
    // The call takes the function and its argument off the stack and asks for no results, so the
    // stack is level again each round.
    lua_pcall(lua, 1, 0, 0);
  }
  lua_close(lua);
}

const bench::Row ScriptGlobal({.name = "script_global",
                               .measured = CallThroughDriver,
                               .atMost = 2.5,
                               .baseline = CallBareGlobal,
                               .baselineText = "a bare lua_getglobal and lua_pcall"});
}  // namespace
