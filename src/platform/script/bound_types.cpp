#include "platform/script/bound_types.h"

#include <lua.hpp>
#include <utility>

#include "platform/script/lua_guard.h"
#include "platform/script/lua_state.h"
#include "platform/script/object_box.h"
#include "platform/script/remains.h"
#include "platform/types/type_registry.h"

namespace platform {
namespace {
// The look-up of members is Lua, which the compiler of scripts can see through. Accessors are called as tail
// calls, so that their errors name the line of the script.
constexpr std::string_view NewClass = R"(
  local class = ...
  local name, members, getters, setters = class.name, class.members, class.getters, class.setters
  local classGetters, classSetters = class.classGetters, class.classSetters
  local type, error, tostring, rawget, rawset = type, error, tostring, rawget, rawset
  local getItem, setItem = members.GetItem, members.SetItem

  rawset(_G, name, setmetatable(members, {
    __index = function(_, key)
      local get = classGetters[key]
      if get then return get() end
    end,
    __newindex = function(_, key, value)
      local set = classSetters[key]
      if set then return set(value) end
      if classGetters[key] then error(name .. '.' .. key .. ' cannot be written', 2) end
      rawset(members, key, value)
    end,
  }))
  if not class.hasObjects then return {__index = members} end

  return {
    __index = function(object, key)
      local member = rawget(members, key)
      if member then return member end
      local get = getters[key]
      if get then return get(object) end
      if getItem and type(key) == 'number' then return getItem(object, key) end
      return members[key]
    end,
    __newindex = function(object, key, value)
      local set = setters[key]
      if set then return set(object, value) end
      if setItem and type(key) == 'number' then return setItem(object, key, value) end
      error(name .. '.' .. tostring(key) .. (getters[key] and ' cannot be written' or ' does not exist'), 2)
    end,
    __tostring = class.describe,
    __metatable = name,
  }
)";

const BoundTypes::Member& ThisMember(lua_State* lua) {
  return *static_cast<const BoundTypes::Member*>(lua_touserdata(lua, lua_upvalueindex(1)));
}

bool FitsExactly(lua_State* lua, int count, const Overload& overload) {
  if (overload.hasTail || static_cast<size_t>(count) != overload.parameters.size()) return false;
  for (int i = 0; i < count; ++i) {
    if (!lua_stack::IsExactly(lua, i + 1, *overload.parameters[i])) return false;
  }
  return true;
}

[[noreturn]] void RaiseBadCall(lua_State* lua, int count, const BoundTypes::Member& method) {
  std::vector<std::string> given;
  for (int i = 1; i <= count; ++i) given.push_back(lua_stack::Describe(lua, i));
  throw Error("{}.{}", method.type->scriptName, Overload::DescribeMisfit(method.overloads, given));
}

template <class Test>
int CallFirstThatFits(lua_State* lua, int count, const BoundTypes::Member& method, Test isCandidate) {
  for (const Overload* overload : method.overloads) {
    const int results = isCandidate(*overload) ? overload->CallFromScript(lua, count) : Overload::NoFit;
    if (results != Overload::NoFit) return results;
  }
  return Overload::NoFit;
}

// Among several overloads, one that needs no default and no conversion comes before all others.
int CallMethod(lua_State* lua) {
  const BoundTypes::Member& method = ThisMember(lua);
  const int count = lua_gettop(lua);
  const auto fitsExactly = [=](const Overload& overload) { return FitsExactly(lua, count, overload); };
  const auto takesCount = [=](const Overload& overload) { return overload.Takes(count); };

  int results =
      method.overloads.size() > 1 ? CallFirstThatFits(lua, count, method, fitsExactly) : Overload::NoFit;
  if (results == Overload::NoFit) results = CallFirstThatFits(lua, count, method, takesCount);
  if (results == Overload::NoFit) RaiseBadCall(lua, count, method);
  return results;
}

Instance ReadOwner(lua_State* lua, const BoundTypes::Member& member) {
  if (member.property->isClassWide) return {};
  const Type& type = *member.type;
  if (Object* object = lua_stack::ReadObject(lua, 1, *type.cppType, type.isOfClass)) return object;
  throw Error("{}.{} was used on a {}", type.scriptName, member.property->name, lua_stack::Describe(lua, 1));
}

int GetProperty(lua_State* lua) {
  const BoundTypes::Member& member = ThisMember(lua);
  if (member.property->tellsOfEnd && Conversion<Remains>::Read(lua, 1)) {
    lua_pushboolean(lua, true);
    return 1;
  }
  member.property->Push(lua, ReadOwner(lua, member));
  return 1;
}

int SetProperty(lua_State* lua) {
  const BoundTypes::Member& member = ThisMember(lua);
  const Property& property = *member.property;
  const int index = property.isClassWide ? 1 : 2;
  if (property.Read(lua, index, ReadOwner(lua, member))) return 0;
  throw Error("{}.{} expects {}, got {}", member.type->scriptName, property.name, property.shape->Name(),
              lua_stack::Describe(lua, index));
}

int IsAlive(lua_State* lua) {
  const ObjectBox* box = ToObjectBox(lua, 1);
  if (!box && !lua_stack::IsNil(lua, 1))
    throw Error("IsAlive expects an object, got {}", lua_stack::Describe(lua, 1));
  lua_pushboolean(lua, box && Object::Find(box->handle));
  return 1;
}

int Describe(lua_State* lua) {
  lua_stack::PushText(lua, lua_stack::Describe(lua, 1));
  return 1;
}
}  // namespace

BoundTypes::BoundTypes(LuaState& state)
    : lua(state.GetStack()), newClass(LuaCall(state, LuaCall::Chunk{NewClass, OwnChunk}).GetCallee()) {}

void BoundTypes::Bind(const Type& type) {
  if (Find(type)) return;
  const auto& registered = TypeRegistry::Instance().All();
  held.insert(registered.begin(), registered.end());

  const LuaTableRef metatable = newClass.Call<LuaTableRef>(Map{
      {"name", type.scriptName},
      {"hasObjects", type.kind == Type::Kind::Class},
      {"members", MakeMembers(type)},
      {"getters", MakeAccessors(type, false, &Property::isReadable)},
      {"setters", MakeAccessors(type, false, &Property::isWritable)},
      {"classGetters", MakeAccessors(type, true, &Property::isReadable)},
      {"classSetters", MakeAccessors(type, true, &Property::isWritable)},
      {"describe", MakeFunction(Guarded<Describe>, {})},
  });
  metatable.Push(lua);
  if (type.kind == Type::Kind::Class) MarkBoxMetatable(lua);
  classes[&type] = {&type, luaL_ref(lua, LUA_REGISTRYINDEX)};
}

const BoundTypes::Class* BoundTypes::Find(const Type& type) const {
  const auto found = classes.find(&type);
  return found == classes.end() ? nullptr : &found->second;
}

const BoundTypes::Class& BoundTypes::ClassOf(const Object& object) const {
  for (const Type* type = &TypeRegistry::Instance().Of(object); type; type = type->base) {
    if (const Class* bound = Find(*type)) return *bound;
  }
  throw Error("scripts know neither {} nor any of its bases", ClassName(typeid(object)));
}

// Methods and constants. Its own hide the constants of its bases.
Map BoundTypes::MakeMembers(const Type& type) {
  Map table;
  for (const Type* owner = &type; owner; owner = owner->base) {
    for (const auto& [name, constant] : owner->constants) table.Add(name, constant);
    for (const auto& method : owner->methods) {
      if (table.Contains(method->name)) continue;
      table.Add(method->name,
                MakeFunction(Guarded<CallMethod>, {&type, nullptr, type.FindOverloads(method->name)}));
    }
  }
  if (type.kind == Type::Kind::Class) table.Add("IsAlive", MakeFunction(Guarded<IsAlive>, {}));
  return table;
}

Map BoundTypes::MakeAccessors(const Type& type, bool classWide, bool Property::*direction) {
  const lua_CFunction access =
      direction == &Property::isReadable ? Guarded<GetProperty> : Guarded<SetProperty>;
  Map table;
  for (const Property* property : type.AllProperties()) {
    if (property->isClassWide != classWide || !(property->*direction)) continue;
    table.Set(property->name, MakeFunction(access, {&type, property, {}}));
  }
  return table;
}

LuaFunctionRef BoundTypes::MakeFunction(lua_CFunction function, Member member) {
  lua_pushlightuserdata(lua, &members.emplace_back(std::move(member)));
  lua_pushcclosure(lua, function, 1);
  const LuaFunctionRef made(lua, -1);
  lua_pop(lua, 1);
  return made;
}
}  // namespace platform
