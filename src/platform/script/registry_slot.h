#pragma once

namespace platform {
// What a `LuaState` keeps in the first places of Lua's registry. References take those behind.
enum RegistrySlot {
  StateSlot = 1,  // the `LuaState`, as light userdata
  TracebackSlot,  // the error handler of every call
  GetSlot,        // function(table, key)
  SetSlot,        // function(table, key, value)
  ObjectsSlot,    // the userdata of each object, by the index of its handle; weak
  KeeperSlot,     // the metatable of the userdata that holds a script's share of an object
  LastSlot = KeeperSlot,
};
}  // namespace platform
