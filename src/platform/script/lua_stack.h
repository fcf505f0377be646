#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <typeinfo>

#include "platform/data/value.h"
#include "platform/types/type.h"

struct lua_State;

// The scripts' stack as conversions see it, without the Lua headers. Nothing here runs script code or coerces
// between texts and numbers. Reading gives nothing for a value of another kind, and leaves the stack as it
// was.
namespace platform::lua_stack {
int Top(lua_State* lua);
// True also for a missing argument, and for the null of cjson.
bool IsNil(lua_State* lua, int index);
// Whether it is of that kind without any conversion: an integer is whole and in range, a record has as many
// entries as fields.
bool IsExactly(lua_State* lua, int index, const Shape& shape);
// For error lines: "string", "SceneObject", "destroyed SceneObject".
std::string Describe(lua_State* lua, int index);
// As `Describe`, but a number or a short plain text is shown itself. Not for what may be a secret.
std::string Quote(lua_State* lua, int index);

std::optional<bool> ReadBool(lua_State* lua, int index);
// Both also take an `int64` value. The integer is cut toward zero and wraps; NaN and infinity give 0.
bool ReadNumber(lua_State* lua, int index, double& number);
bool ReadNumber(lua_State* lua, int index, uint64_t& number);
std::optional<std::string_view> ReadText(lua_State* lua, int index);
std::optional<Bytes> ReadBytes(lua_State* lua, int index);
std::optional<Vector3> ReadVector3(lua_State* lua, int index);
// A number is a `double`, a table or function a `LuaReference`. A destroyed object is refused.
std::optional<Value> ReadValue(lua_State* lua, int index);
// Null unless it is one of our objects, alive and of that class.
Object* ReadObject(lua_State* lua, int index, const std::type_info& type, ClassTest isOfClass);
// Null unless the script owns a share of it.
std::shared_ptr<Object> ReadShare(lua_State* lua, int index);

void PushNil(lua_State* lua);
void PushBool(lua_State* lua, bool flag);
void PushNumber(lua_State* lua, double number);
void PushText(lua_State* lua, std::string_view text);
void PushBytes(lua_State* lua, const Bytes& bytes);
void PushVector3(lua_State* lua, Vector3 vector);
void PushValue(lua_State* lua, const Value& value);
// The same object is always the same userdata. Null and a destroyed object are nil.
void PushObject(lua_State* lua, const Object* object);
void PushShare(lua_State* lua, std::shared_ptr<Object> object);

void PushTable(lua_State* lua, size_t items);
// An empty table that has the record's methods.
void PushRecordTable(lua_State* lua, const Type& record);
// These take the value, or key and value, from the top into the table below.
void SetItem(lua_State* lua, size_t number);
void SetEntry(lua_State* lua);

// Reads a table without its metamethods. After each step the value is at -1, and an entry's key at -2.
class TableWalk {
 public:
  TableWalk(lua_State* lua, int index);
  ~TableWalk();
  TableWalk(const TableWalk&) = delete;

  explicit operator bool() const { return isTable; }
  size_t CountEntries();
  // From 1 to the first nil.
  bool NextItem();
  bool NextEntry();
  bool Field(std::string_view name);

 private:
  lua_State* const lua;
  const int top;
  const int table;
  const bool isTable;
  int steps = 0;
};

// Has what a reference holds on top of its state's stack for a while. False if the reference is inert.
class Visit {
 public:
  explicit Visit(const LuaReference& reference);
  ~Visit();
  Visit(const Visit&) = delete;

  explicit operator bool() const { return lua != nullptr; }

  lua_State* const lua;

 private:
  const int top;
};
}  // namespace platform::lua_stack
