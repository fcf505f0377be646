#pragma once

#include <memory>

#include "platform/core/object.h"
#include "platform/types/type.h"

struct lua_State;

namespace platform {
// The userdata that a script holds of an object.
struct ObjectBox {
  Handle handle;
  const Type* type;                // its nearest bound class
  std::shared_ptr<Object>* share;  // where the script owns one; it lies in the userdata's environment
};

void PrepareObjectBoxes(lua_State* lua);
// Makes the table on top of the stack a metatable of boxes.
void MarkBoxMetatable(lua_State* lua);
// Null for all else. Userdata of other libraries is told by its metatable, and never read.
ObjectBox* ToObjectBox(lua_State* lua, int index);
}  // namespace platform
