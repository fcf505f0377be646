/*
 * Writes and reads protobuf's wire format for Lua scripts without a schema. A message is a list of
 * {number, kind, value} tables: `Write` appends them one by one to a single writer, and `Read`
 * builds such a list from bytes. The bytes tell just the wire type, so reading yields one of four
 * kinds, and `As` then turns a raw value into the kind that the script knows the field to have. A
 * nested message comes out as bytes, which can be read in turn.
 */
#include <algorithm>
#include <bit>
#include <lua.hpp>
#include <string>
#include <string_view>

#include "platform/data/wire.h"
#include "platform/script/int64.h"
#include "platform/script/lua_guard.h"
#include "platform/script/lua_stack.h"
#include "platform/script/module_call.h"
#include "platform/script/modules.h"

namespace platform {
namespace {
// "varint" is what `read` calls a field whose kind only the script knows. It is written as it came.
enum class FieldKind { Int, Uint, Sint, Bool, Fixed32, Fixed64, Float, Double, Bytes, Varint };
// In the order of `FieldKind`, for `KindAt` and `PushField` convert between name and value by
// position alone.
constexpr std::string_view KindNames[] = {"int",     "uint",  "sint",   "bool",  "fixed32",
                                          "fixed64", "float", "double", "bytes", "varint"};

// The places in the table of a field.
enum Part { NumberPart = 1, KindPart, ValuePart };

FieldKind KindAt(const ModuleCall& call, int index) {
  const auto* name = std::ranges::find(KindNames, lua_stack::ReadText(call.lua, index).value_or(""));
  if (name == std::end(KindNames)) call.Refuse(index, "a kind of field");
  return static_cast<FieldKind>(name - KindNames);
}

// Lua's own rule would make true of 0.
bool BoolAt(const ModuleCall& call, int index) {
  return lua_isboolean(call.lua, index) ? lua_toboolean(call.lua, index) : call.Integer(index) != 0;
}

// Writes the field that the table on top of the stack describes.
void WriteField(const ModuleCall& call, wire::Writer& out) {
  // The parts are pushed right above the field, so a `Part` is both a key in the table and an
  // offset on the stack. `Write` leaves the field at 2, hence its number lies at 3, its kind at 4
  // and its value at 5.
  const int field = lua_gettop(call.lua);
  if (!lua_istable(call.lua, field)) call.Refuse(field, "a field {number, kind, value}");
  for (const Part part : {NumberPart, KindPart, ValuePart}) lua_rawgeti(call.lua, field, part);

  const auto number =
      static_cast<int>(call.WholeNumber(field + NumberPart, 1, wire::MaxFieldNumber, "a field number"));
  const int value = field + ValuePart;
  switch (KindAt(call, field + KindPart)) {
    // A varint carries the same 64 bits whether they are meant as signed or not.
    case FieldKind::Int:
    case FieldKind::Uint:
    case FieldKind::Varint: return out.Varint(number, call.Integer(value));
    case FieldKind::Sint: return out.ZigZag(number, static_cast<int64_t>(call.Integer(value)));
    case FieldKind::Bool: return out.Varint(number, BoolAt(call, value));
    case FieldKind::Fixed32: return out.Fixed32(number, static_cast<uint32_t>(call.Integer(value)));
    case FieldKind::Fixed64: return out.Fixed64(number, call.Integer(value));
    case FieldKind::Float: return out.Float(number, static_cast<float>(call.Number(value)));
    case FieldKind::Double: return out.Double(number, call.Number(value));
    case FieldKind::Bytes: return out.Bytes(number, call.Text(value));
  }
}

int Write(lua_State* lua) {
  const ModuleCall call{lua, "pb.write"};
  if (!lua_istable(lua, 1)) call.Refuse(1, "a list of fields");
  const auto count = static_cast<int>(lua_objlen(lua, 1));
  wire::Writer out;
  for (int place = 1; place <= count; ++place) {
    // Drops the last field with its parts, so the stack stays as low for a long list as for a
    // short one.
    lua_settop(lua, 1);
    lua_rawgeti(lua, 1, place);
    WriteField(call, out);
  }
  lua_stack::PushText(lua, out.GetBytes());
  return 1;
}

FieldKind PushPayload(lua_State* lua, wire::Reader& in) {
  switch (in.GetType()) {
    case wire::Type::Varint: PushInteger(lua, in.Varint()); return FieldKind::Varint;
    // A double holds 32-bit values exactly. Those of 64 bits could lose digits beyond 2^53, so
    // they go through `PushInteger`.
    case wire::Type::Fixed32: lua_pushnumber(lua, in.Fixed32()); return FieldKind::Fixed32;
    case wire::Type::Fixed64: PushInteger(lua, in.Fixed64()); return FieldKind::Fixed64;
    default: lua_stack::PushText(lua, in.Bytes()); return FieldKind::Bytes;
  }
}

void PushField(lua_State* lua, int number, wire::Reader& in) {
  lua_createtable(lua, ValuePart, 0);
  lua_pushinteger(lua, number);
  lua_rawseti(lua, -2, NumberPart);
  // The value goes in before the kind, since the kind is known only once the payload is read.
  // Field 3 with the varint 150 gives {3, "varint", 150}.
  const FieldKind kind = PushPayload(lua, in);
  lua_rawseti(lua, -2, ValuePart);
  lua_stack::PushText(lua, KindNames[static_cast<int>(kind)]);
  lua_rawseti(lua, -2, KindPart);
}

void PushFields(lua_State* lua, wire::Reader in) {
  lua_newtable(lua);
  int count = 0;
  // A number of 0 ends the loop. A skipped group is not counted, so the list has no gaps.
  while (const int number = in.Next()) {
    if (in.GetType() == wire::Type::GroupStart) {
      in.Skip();
    } else {
      PushField(lua, number, in);
      lua_rawseti(lua, -2, ++count);
    }
  }
}

int Read(lua_State* lua) {
  const ModuleCall call{lua, "pb.read"};
  try {
    PushFields(lua, wire::Reader(call.Text(1)));
  } catch (const wire::Error& error) {
    call.Fail("{}", error.what());
  }
  return 1;
}

// Numbers are taken by their bits, not by their amount: 0x3F800000 as "float" gives 1, and 64 set
// bits as "int" give -1. The kinds of 32 bits drop the upper half.
int As(lua_State* lua) {
  const ModuleCall call{lua, "pb.as"};
  constexpr int Value = 2;
  const auto bits = [&] { return call.Integer(Value); };
  switch (KindAt(call, 1)) {
    case FieldKind::Int: PushInteger(lua, static_cast<int64_t>(bits())); break;
    case FieldKind::Uint:
    case FieldKind::Varint:
    case FieldKind::Fixed64: PushInteger(lua, bits()); break;
    // Zigzag alternates the signs, so 5 stands for -3.
    case FieldKind::Sint: PushInteger(lua, wire::FromZigZag(bits())); break;
    case FieldKind::Bool: lua_pushboolean(lua, BoolAt(call, Value)); break;
    case FieldKind::Fixed32: lua_pushnumber(lua, static_cast<uint32_t>(bits())); break;
    case FieldKind::Float: lua_pushnumber(lua, std::bit_cast<float>(static_cast<uint32_t>(bits()))); break;
    case FieldKind::Double: lua_pushnumber(lua, std::bit_cast<double>(bits())); break;
    case FieldKind::Bytes: lua_stack::PushText(lua, call.Text(Value)); break;
  }
  return 1;
}
}  // namespace

int OpenPbModule(lua_State* lua) {
  constexpr luaL_Reg Functions[] = {
      {"write", Guarded<Write>}, {"read", Guarded<Read>}, {"as", Guarded<As>}, {}};
  luaL_newlib(lua, Functions);
  return 1;
}
}  // namespace platform
