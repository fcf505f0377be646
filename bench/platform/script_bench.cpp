/*
 * Times calls between C++ and Lua in both directions, each against the bare Lua C API. From Lua, a
 * loop calls Add on a counter, once through the binding and once through a C function on a
 * userdata. Into Lua, a held LuaFunctionRef is compared with a function kept in the registry. Both
 * sides of a pair run the same chunk of Lua.
 */
#include "platform/scene/scene_object.h"
#include "platform/script/binding.h"
#include "platform/script/lua_state.h"
#include "support/bare_lua.h"
#include "support/comparison.h"
#include "support/world.h"

namespace {
using namespace platform;

constexpr int CallsPerBatch = 1000;
// The loop is in Lua, so one entry from C++ is spread over 1,000 calls of Add. KeepRunningBatch
// counts each of them, so the time reported is that of one call.
constexpr std::string_view CallAdd =
    "return function(counter, times) for i = 1, times do counter:Add(i, 2) end end";
constexpr std::string_view Same = "return function(number) return number end";

struct Counter : Component {
  void Add(double amount, int factor) { total += amount * factor; }
  double total = 0;
};

void CallBoundMethod(benchmark::State& state) {
  const bench::World world;
  TypeRegistry::Instance().Add<Counter, Component>("Counter").Method("Add", &Counter::Add);
  LuaState lua;
  lua.BindAll();
  const Ref<Counter> counter = SceneObject::Create("counter")->Add<Counter>();
  const auto loop = lua.RunChunk<LuaFunctionRef>(CallAdd);
  while (state.KeepRunningBatch(CallsPerBatch)) loop.Call(counter, CallsPerBatch);
}

int BareAdd(lua_State* lua) {
  auto* total = static_cast<double*>(luaL_checkudata(lua, 1, "Counter"));
  *total += luaL_checknumber(lua, 2) * luaL_checknumber(lua, 3);
  return 0;
}

void CallBareFunction(benchmark::State& state) {
  lua_State* lua = bench::NewBareState(CallAdd);
  *static_cast<double*>(lua_newuserdata(lua, sizeof(double))) = 0;
  luaL_newmetatable(lua, "Counter");
  lua_pushcfunction(lua, BareAdd);
  lua_setfield(lua, -2, "Add");
  // The metatable is its own __index, so counter:Add finds the function in the metatable itself.
  lua_pushvalue(lua, -1);
  lua_setfield(lua, -2, "__index");
  lua_setmetatable(lua, -2);
  while (state.KeepRunningBatch(CallsPerBatch)) {
    // The function stays at 1 and the userdata at 2. lua_call takes its function and arguments off
    // the stack, so it is given copies.
    lua_pushvalue(lua, 1);
    lua_pushvalue(lua, 2);
    lua_pushnumber(lua, CallsPerBatch);
    lua_call(lua, 2, 0);
  }
  lua_close(lua);
}

const bench::Row LuaCallsMethod(
    {.name = "lua_calls_method",
     .measured = CallBoundMethod,
     .atMost = 2,
     .baseline = CallBareFunction,
     .baselineText = "a bare C function that checks its userdata and reads two numbers"});

void CallHeldFunction(benchmark::State& state) {
  const bench::World world;
  LuaState lua;
  const auto same = lua.RunChunk<LuaFunctionRef>(Same);
  for (auto _ : state) benchmark::DoNotOptimize(same.Call<double>(1.5));
}

void CallFromRegistry(benchmark::State& state) {
  lua_State* lua = bench::NewBareState(Same);
  // luaL_ref takes the function off the stack, so each call has to fetch it by its number.
  const int same = luaL_ref(lua, LUA_REGISTRYINDEX);
  for (auto _ : state) {
    lua_rawgeti(lua, LUA_REGISTRYINDEX, same);
    lua_pushnumber(lua, 1.5);
    lua_pcall(lua, 1, 1, 0);
    benchmark::DoNotOptimize(lua_tonumber(lua, -1));
    // Without this the stack would grow by one value with each pass.
    lua_pop(lua, 1);
  }
  lua_close(lua);
}

const bench::Row ClientCallsLua({.name = "client_calls_lua",
                                 .measured = CallHeldFunction,
                                 .atMost = 2,
                                 .baseline = CallFromRegistry,
                                 .baselineText = "a bare lua_pcall from the registry"});
}  // namespace
