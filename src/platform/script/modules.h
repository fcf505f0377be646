#pragma once

struct lua_State;

// Each leaves its module's table on the stack and sets no global. They need nothing but a bare state.
namespace platform {
// struct.pack(format, ...), struct.unpack(format, text, position), struct.size(format)
int OpenStructModule(lua_State* lua);
// pb.write(fields), pb.read(text), pb.as(kind, value), where a field is {number, kind, value}
int OpenPbModule(lua_State* lua);
}  // namespace platform
