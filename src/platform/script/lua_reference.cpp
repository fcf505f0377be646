/*
 * Holds script values in slots of Lua's registry, so that Lua does not collect them while native
 * code refers to them. Copies share one anchor, and emptying its state makes them all inert at
 * once.
 */
#include "platform/script/lua_reference.h"

#include <lua.hpp>
#include <utility>

#include "platform/core/mailbox.h"
#include "platform/script/lua_state.h"

namespace platform {
namespace {
void FreeSlot(Ref<LuaState> state, int slot) {
  if (state) luaL_unref(state->GetStack(), LUA_REGISTRYINDEX, slot);
}
}  // namespace

// The last copy of a reference may lie in a delegate that a worker drops.
LuaReference::Anchor::~Anchor() {
  if (IsMainThread()) {
    FreeSlot(state, slot);
  } else {
    // The lambda takes copies, because the anchor is gone when it runs.
    Post([state = state, slot = slot] { FreeSlot(state, slot); });
  }
}

LuaReference::LuaReference(lua_State* lua, int index) : anchor(std::make_shared<Anchor>()) {
  anchor->state = LuaState::Of(lua);
  anchor->identity = lua_topointer(lua, index);
  lua_pushvalue(lua, index);
  // Pops the copy pushed above, so the stack ends as it began.
  anchor->slot = luaL_ref(lua, LUA_REGISTRYINDEX);
}

void LuaReference::Release() const {
  // The state is emptied along with the free, so a second release or the destructor cannot free a
  // slot that Lua may have given to another value.
  if (anchor) FreeSlot(std::exchange(anchor->state, nullptr), anchor->slot);
}

const void* LuaReference::Identity() const { return *this ? anchor->identity : nullptr; }

LuaState* LuaReference::GetState() const { return anchor ? anchor->state.Get() : nullptr; }

void LuaReference::Push(lua_State* lua) const {
  const LuaState* state = GetState();
  if (!state) return lua_pushnil(lua);
  // The second test admits a coroutine, whose stack differs though its state is the same.
  if (state->GetStack() != lua && state != &LuaState::Of(lua)) throw Error("a value of another Lua state");
  lua_rawgeti(lua, LUA_REGISTRYINDEX, anchor->slot);
}

Ref<const Object> LuaFunctionRef::GetOwner() const { return GetState(); }

std::vector<std::pair<Value, Value>> LuaTableRef::Entries() const {
  const lua_stack::Visit visit(*this);
  if (!visit) return {};
  std::vector<std::pair<Value, Value>> entries;
  const auto read = [&](int index) { return lua_stack::ReadValue(visit.lua, index).value_or(Value()); };
  for (lua_stack::TableWalk table(visit.lua, -1); table.NextEntry();)
    entries.emplace_back(read(-2), read(-1));
  return entries;
}
}  // namespace platform
