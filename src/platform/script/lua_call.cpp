#include "platform/script/lua_call.h"

#include <lua.hpp>
#include <utility>

#include "platform/script/lua_state.h"
#include "platform/script/registry_slot.h"

namespace platform {
namespace {
[[noreturn, gnu::noinline]] void RaiseTooDeep() {
  throw LuaError("scripts and client call each other too deeply");
}
}  // namespace

LuaError::LuaError(const std::string& message, std::string traceback) : Error(message) {
  stack.SetScriptCalls(std::move(traceback));
}

// The other constructors delegate to this one, so the destructor also runs when they raise.
LuaCall::LuaCall(LuaState* living) {
  constexpr int MaxDepth = 200;  // each level takes native stack, which Lua does not watch
  if (!living) return;
  if (living->callDepth >= MaxDepth) RaiseTooDeep();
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
  lua_rawgeti(lua, LUA_REGISTRYINDEX, function.anchor->slot);
  hasCallee = true;
}

LuaCall::LuaCall(LuaState* living, Helper helper) : LuaCall(living) {
  if (!state) return;
  lua_rawgeti(lua, LUA_REGISTRYINDEX, helper == Helper::Get ? GetSlot : SetSlot);
  hasCallee = true;
}

LuaCall::LuaCall(const LuaReference& table, std::string_view field) : LuaCall(table.GetState(), Helper::Get) {
  if (!state) return;
  lua_rawgeti(lua, LUA_REGISTRYINDEX, table.anchor->slot);
  lua_stack::PushText(lua, field);
  Enter(2);
  hasCallee = lua_isfunction(lua, -1);
}

LuaCall::LuaCall(LuaState& owner, Global global) : LuaCall(owner.IsAlive() ? &owner : nullptr) {
  if (!state) return;
  lua_stack::PushText(lua, global.name);
  lua_rawget(lua, LUA_GLOBALSINDEX);
  hasCallee = lua_isfunction(lua, -1);
  if (!hasCallee) EngineLog::Warning(fmt::format("the scripts have no function \"{}\"", global.name));
}

LuaCall::LuaCall(LuaState& owner, Chunk chunk) : LuaCall(owner.IsAlive() ? &owner : nullptr) {
  if (!state) return;
  const std::string name(chunk.name);
  if (luaL_loadbufferx(lua, chunk.text.data(), chunk.text.size(), name.c_str(), "t") != LUA_OK)
    RaiseScriptError();
  hasCallee = true;
}

LuaCall::~LuaCall() {
  if (!state) return;
  lua_settop(lua, top);
  --state->callDepth;
  if (!state->IsAlive()) state->CloseIfIdle();
}

LuaFunctionRef LuaCall::GetCallee() const { return hasCallee ? LuaFunctionRef(lua, -1) : LuaFunctionRef(); }

int LuaCall::CountArguments() const { return lua_gettop(lua) - top - 2; }  // less handler and callee

void LuaCall::Enter(int arguments) {
  if (lua_pcall(lua, arguments, 1, top + 1) != LUA_OK) RaiseScriptError();
}

void LuaCall::RaiseScriptError() const {
  const std::string_view text = lua_stack::ReadText(lua, -1).value_or("a script failed without a text");
  const size_t traceback = text.rfind("\nstack traceback:");
  if (traceback == text.npos) throw LuaError(std::string(text));
  throw LuaError(std::string(text.substr(0, traceback)), std::string(text.substr(traceback + 1)));
}

void LuaCall::RaiseWrongResult(const Shape& expected) const {
  throw LuaError(
      fmt::format("a script gave {} where {} was expected", lua_stack::Describe(lua, -1), expected.Name()));
}
}  // namespace platform
