#include "platform/script/object_box.h"

#include <lua.hpp>
#include <new>
#include <utility>

#include "platform/script/bound_types.h"
#include "platform/script/lua_stack.h"
#include "platform/script/lua_state.h"
#include "platform/script/registry_slot.h"

namespace platform {
namespace {
using Share = std::shared_ptr<Object>;

constexpr int MarkPlace = 1;
char mark;  // only its address counts

// The collector runs in the middle of anything, which is no place for a destructor of the game.
int DropShare(lua_State* lua) {
  struct LastShare : Object {
    Share share;
  };
  auto last = std::make_unique<LastShare>();
  last->share = std::move(*static_cast<Share*>(lua_touserdata(lua, 1)));
  Retire(std::move(last));
  return 0;
}

ObjectBox& PushBox(lua_State* lua, const Object& object) {
  const int place = static_cast<int>(object.GetHandle().index) + 1;
  lua_rawgeti(lua, LUA_REGISTRYINDEX, ObjectsSlot);
  lua_rawgeti(lua, -1, place);
  auto* box = static_cast<ObjectBox*>(lua_touserdata(lua, -1));
  if (!box || box->handle != object.GetHandle()) {
    lua_pop(lua, 1);
    const BoundTypes::Class& bound = LuaState::Of(lua).GetBoundTypes().ClassOf(object);
    box = new (lua_newuserdata(lua, sizeof(ObjectBox))) ObjectBox{object.GetHandle(), bound.type, nullptr};
    lua_rawgeti(lua, LUA_REGISTRYINDEX, bound.metatable);
    lua_setmetatable(lua, -2);
    lua_pushvalue(lua, -1);
    lua_rawseti(lua, -3, place);
  }
  lua_remove(lua, -2);
  return *box;
}
}  // namespace

void PrepareObjectBoxes(lua_State* lua) {
  lua_newtable(lua);
  lua_newtable(lua);
  lua_pushliteral(lua, "v");
  lua_setfield(lua, -2, "__mode");
  lua_setmetatable(lua, -2);
  lua_rawseti(lua, LUA_REGISTRYINDEX, ObjectsSlot);

  lua_newtable(lua);
  lua_pushcfunction(lua, DropShare);
  lua_setfield(lua, -2, "__gc");
  lua_rawseti(lua, LUA_REGISTRYINDEX, KeeperSlot);
}

void MarkBoxMetatable(lua_State* lua) {
  lua_pushlightuserdata(lua, &mark);
  lua_rawseti(lua, -2, MarkPlace);
}

ObjectBox* ToObjectBox(lua_State* lua, int index) {
  void* memory = lua_touserdata(lua, index);
  if (!memory || !lua_getmetatable(lua, index)) return nullptr;
  lua_rawgeti(lua, -1, MarkPlace);
  const bool isBox = lua_touserdata(lua, -1) == &mark;
  lua_pop(lua, 2);
  return isBox ? static_cast<ObjectBox*>(memory) : nullptr;
}

[[gnu::flatten]] Object* lua_stack::ReadObject(lua_State* lua, int index, const std::type_info& wanted,
                                               ClassTest isOfClass) {
  const ObjectBox* box = ToObjectBox(lua, index);
  Object* object = box ? Object::Find(box->handle) : nullptr;
  if (!object) return nullptr;
  for (const Type* type = box->type; type; type = type->base) {
    if (type->cppType == &wanted) return object;  // spares the `dynamic_cast`
  }
  return isOfClass(*object) ? object : nullptr;
}

Share lua_stack::ReadShare(lua_State* lua, int index) {
  const ObjectBox* box = ToObjectBox(lua, index);
  return box && box->share ? *box->share : nullptr;
}

void lua_stack::PushObject(lua_State* lua, const Object* object) {
  if (!object || !object->IsAlive()) return lua_pushnil(lua);
  PushBox(lua, *object);
}

// Only the keeper has a finaliser, so that all other boxes cost the collector nothing.
void lua_stack::PushShare(lua_State* lua, Share object) {
  if (!object || !object->IsAlive()) return lua_pushnil(lua);
  ObjectBox& box = PushBox(lua, *object);
  if (box.share) return;
  lua_createtable(lua, 1, 0);
  box.share = new (lua_newuserdata(lua, sizeof(Share))) Share(std::move(object));
  lua_rawgeti(lua, LUA_REGISTRYINDEX, KeeperSlot);
  lua_setmetatable(lua, -2);
  lua_rawseti(lua, -2, 1);
  lua_setfenv(lua, -2);
}
}  // namespace platform
