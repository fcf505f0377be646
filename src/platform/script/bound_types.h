#pragma once

#include <deque>
#include <memory>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "platform/script/lua_function_ref.h"
#include "platform/types/type.h"

namespace platform {
class LuaState;

// The types that one Lua state knows: for each a global table of its members, and a metatable for its
// objects.
class BoundTypes {
 public:
  struct Class {
    const Type* type;
    int metatable;  // its place in Lua's registry
  };
  // What the C function of a method or property carries with it.
  struct Member {
    const Type* type;
    const Property* property;
    std::vector<const Overload*> overloads;
  };

  explicit BoundTypes(LuaState& state);

  // Binding a type again changes nothing.
  void Bind(const Type& type);
  const Class* Find(const Type& type) const;
  // Raises if not even `Object` is bound.
  const Class& ClassOf(const Object& object) const;

 private:
  Map MakeMembers(const Type& type);
  Map MakeAccessors(const Type& type, bool classWide, bool Property::*direction);
  LuaFunctionRef MakeFunction(int (*function)(lua_State*), Member member);

  lua_State* const lua;
  LuaFunctionRef newClass;
  std::unordered_map<const Type*, Class> classes;
  std::deque<Member> members;
  std::unordered_set<std::shared_ptr<Type>> held;  // the state may outlive the registry
};
}  // namespace platform
