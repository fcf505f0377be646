#pragma once

#include <memory>

#include "platform/core/object.h"

struct lua_State;

namespace platform {
class LuaState;

// Keeps a script's table or function alive until it is released or its last copy goes. Copies share the
// release. After that, and once its state is disposed, it is inert: no call, no crash, no log line.
class LuaReference {
 public:
  LuaReference() = default;
  // Holds what stands at `index`.
  LuaReference(lua_State* lua, int index);

  void Release() const;
  explicit operator bool() const { return GetState() != nullptr; }

  // Equal when they hold the same table or function, or nothing.
  bool operator==(const LuaReference& other) const { return Identity() == other.Identity(); }
  const void* Identity() const;

  // Null while it is inert.
  LuaState* GetState() const;
  // Nil while it is inert. Raises for the stack of another state.
  void Push(lua_State* lua) const;

 private:
  friend class LuaCall;

  struct Anchor {
    ~Anchor();

    Ref<LuaState> state;  // null once it is released
    int slot = 0;         // in Lua's registry
    const void* identity = nullptr;
  };

  std::shared_ptr<Anchor> anchor;
};
}  // namespace platform
