/*
 * Carries one call from native code into a Lua state and turns a script's failure into a
 * `LuaError`. The constructors share the first one, which counts the call and pushes the traceback
 * handler; the others then put a function above it. `Run` pushes the arguments and enters, and the
 * destructor restores the stack. Without a living state, `state` stays null and nothing is
 * touched.
 */
#include "platform/script/lua_call.h"

#include <algorithm>
#include <lua.hpp>

#include "platform/script/lua_guard.h"
#include "platform/script/lua_state.h"
#include "platform/script/native_stack.h"
#include "platform/script/registry_slot.h"

namespace platform {
// The other constructors delegate to this one, so the destructor also runs when they raise.
LuaCall::LuaCall(LuaState* living) {
  if (!living) return;
  // Comes before the depth and the stack change, because no destructor would undo them if this
  // constructor itself raised.
  CheckNativeStack();
  state = living;
  lua = state->lua;
  top = lua_gettop(lua);
  ++state->callDepth;
  lua_rawgeti(lua, LUA_REGISTRYINDEX, TracebackSlot);
}

// The hottest road into the scripts.
[[gnu::flatten]] LuaCall::LuaCall(const LuaReference& function)
    : LuaCall(function.anchor ? function.anchor->state.Get() : nullptr) {
  if (!state) return;
  calleeSlot = function.anchor->slot;
  lua_rawgeti(lua, LUA_REGISTRYINDEX, calleeSlot);
  hasCallee = true;
}

LuaCall::LuaCall(LuaState* living, Helper helper) : LuaCall(living) {
  if (!state) return;
  calleeSlot = helper == Helper::Get ? GetSlot : SetSlot;
  lua_rawgeti(lua, LUA_REGISTRYINDEX, calleeSlot);
  hasCallee = true;
}

LuaCall::LuaCall(const LuaReference& table, std::string_view field) : LuaCall(table.GetState(), Helper::Get) {
  if (!state) return;
  lua_rawgeti(lua, LUA_REGISTRYINDEX, table.anchor->slot);
  lua_stack::PushText(lua, field);
  // Runs the `Get` helper on table and field; its result replaces the helper at `top + 2`.
  Enter(2);
  TakeCallee();
}

LuaCall::LuaCall(LuaState& owner, Global global) : LuaCall(owner.IsAlive() ? &owner : nullptr) {
  if (!state) return;
  lua_stack::PushText(lua, global.name);
  // A raw read runs no metamethod, which could raise here outside a protected call.
  lua_rawget(lua, LUA_GLOBALSINDEX);
  TakeCallee();
  if (!hasCallee) EngineLog::Warning(fmt::format("the scripts have no function \"{}\"", global.name));
}

LuaCall::LuaCall(LuaState& owner, Chunk chunk) : LuaCall(owner.IsAlive() ? &owner : nullptr) {
  if (!state) return;
  const std::string name(chunk.name);
  // "t" accepts source text only and refuses precompiled chunks.
  const int status = luaL_loadbufferx(lua, chunk.text.data(), chunk.text.size(), name.c_str(), "t");
  if (status != LUA_OK) RaiseScriptError();
  TakeCallee();
}

LuaCall::~LuaCall() {
  if (!state) return;
  lua_settop(lua, top);
  --state->callDepth;
  // Closing comes last, since the lines above still use the stack.
  if (!state->IsAlive()) state->CloseIfIdle();
}

LuaFunctionRef LuaCall::GetCallee() const { return hasCallee ? LuaFunctionRef(lua, -1) : LuaFunctionRef(); }

// The top of the stack, if that is a function.
void LuaCall::TakeCallee() {
  hasCallee = lua_isfunction(lua, -1);
  // Forgets the slot of the `Get` helper, so that a failure names the field's function instead.
  calleeSlot = 0;
  // The call consumes this copy; the original stays at `top + 2` for `PlaceOfCallee`.
  lua_pushvalue(lua, -1);
}

// "script:line: " of where it begins.
std::string LuaCall::PlaceOfCallee() const {
  if (calleeSlot) {
    lua_rawgeti(lua, LUA_REGISTRYINDEX, calleeSlot);
  } else {
    lua_pushvalue(lua, top + 2);
  }
  lua_Debug callee;
  if (!lua_isfunction(lua, -1) || !lua_getinfo(lua, ">S", &callee) || !IsScript(callee)) return "";
  return fmt::format("{}:{}: ", callee.short_src, std::max(callee.linedefined, 1));
}

void LuaCall::Enter(int arguments) {
  if (lua_pcall(lua, arguments, 1, top + 1) != LUA_OK) RaiseScriptError();
}

void LuaCall::RaiseScriptError() const {
  const std::string_view text = lua_stack::ReadText(lua, -1).value_or("a script failed without a text");
  if (!text.starts_with(LuaError::NoPlace)) throw LuaError(text);
  throw LuaError(PlaceOfCallee().append(text.substr(LuaError::NoPlace.size())));
}

void LuaCall::RaiseWrongResult(const Shape& expected) const {
  // Read first, since `PlaceOfCallee` uses the top of the stack for itself.
  const std::string given = lua_stack::Describe(lua, -1);
  throw LuaError(
      fmt::format("{}the script gave {} where {} was expected", PlaceOfCallee(), given, expected.Name()));
}
}  // namespace platform
