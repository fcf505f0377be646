/*
 * Moves values between a Lua stack and native types, and describes stack values for error
 * messages. The readers give an empty result or false for a value of the wrong type, and do not
 * turn text into numbers or numbers into text. The pushers put their value on top, where `SetItem`
 * and `SetEntry` can move it into a table below. `TableWalk` and `Visit` note the height of the
 * stack and cut back to it when they end, so keys and values left by a walk need no popping.
 */
#include "platform/script/lua_stack.h"

#include <algorithm>
#include <cmath>
#include <lua.hpp>

#include "platform/data/lua_table.h"
#include "platform/script/bound_types.h"
#include "platform/script/int64.h"
#include "platform/script/lua_state.h"
#include "platform/script/object_box.h"
#include "platform/types/type_registry.h"

// The operations that read and push objects are in object_box.cpp.
namespace platform::lua_stack {
namespace {
constexpr std::pair<const char*, float Vector3::*> VectorParts[] = {
    {"x", &Vector3::x}, {"y", &Vector3::y}, {"z", &Vector3::z}};

// Every level of a nested value takes some of the stack, so this also ends a table that holds itself.
void MakeRoom(lua_State* lua) {
  constexpr int MaxTop = 4000;
  // Lua does not check for room when C code pushes, so the slots are secured beforehand.
  if (lua_gettop(lua) > MaxTop || !lua_checkstack(lua, LUA_MINSTACK))
    throw Error("a value is too large or too deep");
}

Value ToValue(WideInteger integer) {
  return integer.isUnsigned ? Value(integer.bits) : Value(static_cast<int64_t>(integer.bits));
}

std::optional<Value> ReadUserdata(lua_State* lua, int index) {
  if (const auto integer = ToInt64Value(lua, index)) return ToValue(*integer);
  // The cast gives null for a share of another type as well, and the userdata is then tried as an
  // object.
  if (const auto table = std::dynamic_pointer_cast<LuaTable>(ReadShare(lua, index))) return table;
  Object* object = ReadObject(lua, index, typeid(Object), IsOfClass<Object>);
  return object ? std::optional<Value>(*object) : std::nullopt;
}
}  // namespace

int Top(lua_State* lua) { return lua_gettop(lua); }

bool IsNil(lua_State* lua, int index) {
  const int type = lua_type(lua, index);
  // A missing argument and a light userdata holding a null pointer count as nil too.
  return type == LUA_TNONE || type == LUA_TNIL || (type == LUA_TLIGHTUSERDATA && !lua_touserdata(lua, index));
}

bool IsExactly(lua_State* lua, int index, const Shape& shape) {
  using enum Shape::Kind;
  const int type = lua_type(lua, index);
  switch (shape.kind) {
    case Any: return true;
    case Bool: return type == LUA_TBOOLEAN;
    case Real: return type == LUA_TNUMBER;
    case Integer: {
      double number = 0;
      // NaN fails the comparison with its own truncation. The end is exclusive because a double
      // can hold a bound such as 2^63 but not 2^63 - 1.
      return ReadNumber(lua, index, number) && number == std::trunc(number) && number >= shape.lowest &&
             number < shape.end;
    }
    case Enum: return type == LUA_TNUMBER;
    case Record:
      // Compares counts only: a table with one field more or fewer than the record's properties
      // does not match.
      return TableWalk(lua, index).CountEntries() ==
             TypeRegistry::Instance().Get(*shape.type).properties.size();
    case Text:
    case Bytes: return type == LUA_TSTRING;
    case Object: return type == LUA_TUSERDATA;
    // Nil fits at once; anything else must fit the shape inside.
    case Optional: return IsNil(lua, index) || IsExactly(lua, index, *shape.item);
    case ScriptFunction: return type == LUA_TFUNCTION;
    default: return type == LUA_TTABLE;
  }
}

std::string Describe(lua_State* lua, int index) {
  if (const ObjectBox* box = ToObjectBox(lua, index)) {
    // The box outlasts its object, so the type can still be named after the handle finds nothing.
    return (Object::Find(box->handle) ? "" : "destroyed ") + box->type->scriptName;
  }
  return ToInt64Value(lua, index) ? "int64" : luaL_typename(lua, index);
}

std::string Quote(lua_State* lua, int index) {
  constexpr size_t MaxLength = 40;
  if (lua_type(lua, index) == LUA_TNUMBER) return fmt::format("{}", lua_tonumber(lua, index));
  const std::optional<std::string_view> text = ReadText(lua, index);
  const auto isPlain = [](char letter) { return letter >= ' ' && letter <= '~'; };
  // A text of 41 bytes, or one with a line break, is not shown; the message then says "string".
  const bool shows = text && text->size() <= MaxLength && std::ranges::all_of(*text, isPlain);
  return shows ? fmt::format("'{}'", *text) : Describe(lua, index);
}

std::optional<bool> ReadBool(lua_State* lua, int index) {
  // Only a real boolean is read. Lua's truthiness would make true of 0 and false of nil.
  return lua_isboolean(lua, index) ? std::optional(lua_toboolean(lua, index) != 0) : std::nullopt;
}

bool ReadNumber(lua_State* lua, int index, double& number) {
  if (lua_type(lua, index) == LUA_TNUMBER) {
    number = lua_tonumber(lua, index);
    return true;
  }
  const std::optional<WideInteger> integer = ToInt64Value(lua, index);
  // Goes through `Value` so that the unsigned flag counts: bits from 2^63 up must not come out
  // negative. Beyond 2^53 the double may be rounded.
  if (integer) number = ToValue(*integer).As<double>();
  return integer.has_value();
}

bool ReadNumber(lua_State* lua, int index, uint64_t& number) {
  if (lua_type(lua, index) == LUA_TNUMBER) {
    // -1 gives 2^64 - 1, the same bits as a signed -1.
    number = CutAndWrap(lua_tonumber(lua, index));
    return true;
  }
  const std::optional<WideInteger> integer = ToInt64Value(lua, index);
  if (integer) number = integer->bits;
  return integer.has_value();
}

std::optional<std::string_view> ReadText(lua_State* lua, int index) {
  // Tested first because `lua_tolstring` would turn a number into a string in place, and a key
  // changed that way confuses `lua_next`.
  if (lua_type(lua, index) != LUA_TSTRING) return std::nullopt;
  size_t size = 0;
  const char* text = lua_tolstring(lua, index, &size);
  // The view points into Lua's own string and holds only while Lua keeps that string. The size is
  // passed along because the text may contain zero bytes.
  return std::string_view(text, size);
}

std::optional<Bytes> ReadBytes(lua_State* lua, int index) {
  const std::optional<std::string_view> text = ReadText(lua, index);
  return text ? std::optional(ToBytes(*text)) : std::nullopt;
}

std::optional<Vector3> ReadVector3(lua_State* lua, int index) {
  TableWalk table(lua, index);
  if (!table) return std::nullopt;
  Vector3 vector;
  for (const auto& [name, part] : VectorParts) {
    double number = 0;
    // `Field` leaves the part on top, where -1 reads it. One missing or non-numeric part rejects
    // the whole vector.
    if (!table.Field(name) || !ReadNumber(lua, -1, number)) return std::nullopt;
    vector.*part = static_cast<float>(number);
  }
  return vector;
}

std::optional<Value> ReadValue(lua_State* lua, int index) {
  switch (lua_type(lua, index)) {
    case LUA_TBOOLEAN: return *ReadBool(lua, index);
    case LUA_TNUMBER: return lua_tonumber(lua, index);
    case LUA_TSTRING: return *ReadText(lua, index);
    case LUA_TFUNCTION:
    // Held by reference, not copied: later changes by the script show through it.
    case LUA_TTABLE: return LuaReference(lua, index);
    case LUA_TUSERDATA: return ReadUserdata(lua, index);
    default: return IsNil(lua, index) ? std::optional(Value()) : std::nullopt;
  }
}

void PushNil(lua_State* lua) { lua_pushnil(lua); }
void PushBool(lua_State* lua, bool flag) { lua_pushboolean(lua, flag); }
void PushNumber(lua_State* lua, double number) { lua_pushnumber(lua, number); }
void PushText(lua_State* lua, std::string_view text) { lua_pushlstring(lua, text.data(), text.size()); }

void PushBytes(lua_State* lua, const Bytes& bytes) {
  PushText(lua, {reinterpret_cast<const char*>(bytes.data()), bytes.size()});
}

void PushVector3(lua_State* lua, Vector3 vector) {
  lua_createtable(lua, 0, std::size(VectorParts));
  for (const auto& [name, part] : VectorParts) {
    lua_pushnumber(lua, vector.*part);
    lua_setfield(lua, -2, name);
  }
}

void PushValue(lua_State* lua, const Value& value) {
  MakeRoom(lua);
  const auto push = [lua]<class T>(const T& held) {
    if constexpr (std::same_as<T, std::monostate>) {
      lua_pushnil(lua);
    } else if constexpr (std::same_as<T, LuaReference>) {
      // An inert reference becomes nil here, and one of another state raises.
      held.Push(lua);
    } else {
      Push(lua, held);
    }
  };
  std::visit(push, value.GetContent());
}

void PushTable(lua_State* lua, size_t items) {
  MakeRoom(lua);
  // The count only reserves room for the array part; the table may still grow.
  lua_createtable(lua, static_cast<int>(items), 0);
}

void PushRecordTable(lua_State* lua, const Type& record) {
  PushTable(lua, 0);
  const BoundTypes::Class* bound =
      record.methods.empty() ? nullptr : LuaState::Of(lua).GetBoundTypes().Find(record);
  if (!bound) return;
  lua_rawgeti(lua, LUA_REGISTRYINDEX, bound->metatable);
  lua_setmetatable(lua, -2);
}

// Expects the value on top and the table right below it, and pops the value.
void SetItem(lua_State* lua, size_t number) { lua_rawseti(lua, -2, static_cast<int>(number)); }
// Expects the table, then the key, then the value on top, and pops the last two.
void SetEntry(lua_State* lua) { lua_rawset(lua, -3); }

// A negative index is made absolute, since the walk's own pushes would shift it: with 5 values on
// the stack, -1 becomes 5.
TableWalk::TableWalk(lua_State* lua, int index)
    : lua(lua),
      top(lua_gettop(lua)),
      table(index < 0 ? top + index + 1 : index),
      isTable(lua_istable(lua, index)) {
  MakeRoom(lua);
}

TableWalk::~TableWalk() { lua_settop(lua, top); }

size_t TableWalk::CountEntries() {
  // Drops a key left by an earlier walk, so that `NextEntry` begins with nil and counts from the
  // first entry.
  lua_settop(lua, top);
  size_t count = 0;
  while (isTable && NextEntry()) ++count;
  return count;
}

bool TableWalk::NextItem() {
  lua_settop(lua, top);
  // The walk ends at the first nil, so items after a gap are not reached.
  lua_rawgeti(lua, table, ++steps);
  return !lua_isnil(lua, -1);
}

bool TableWalk::NextEntry() {
  lua_settop(lua, top + 1);  // the last key, or at first a nil
  // Replaces the key with the next key and its value, or pops it at the end. The caller must leave
  // the key at `top + 1` unchanged between steps; after the end, another call would start over.
  return lua_next(lua, table) != 0;
}

bool TableWalk::Field(std::string_view name) {
  // Also drops the key of a walk in progress, so `Field` cannot be mixed into a `NextEntry` loop
  // on the same object.
  lua_settop(lua, top);
  PushText(lua, name);
  lua_rawget(lua, table);
  return !lua_isnil(lua, -1);
}

// For an inert reference `lua` stays null and nothing is pushed, so the destructor has nothing to
// restore.
Visit::Visit(const LuaReference& reference)
    : lua(reference ? reference.GetState()->GetStack() : nullptr), top(lua ? lua_gettop(lua) : 0) {
  if (lua) reference.Push(lua);
}

Visit::~Visit() {
  if (lua) lua_settop(lua, top);
}
}  // namespace platform::lua_stack
