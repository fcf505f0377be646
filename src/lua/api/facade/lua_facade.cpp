#include "lua/api/facade/lua_facade.h"

#include <algorithm>

#include "platform/script/binding.h"

namespace lua_api {
#define SUBJECT(name) void name(FacadeRows& rows);
#include "lua/api/facade/subjects.def"
#undef SUBJECT

namespace {
using namespace platform;

constexpr Subject Subjects[] = {
#define SUBJECT(name) name,
#include "lua/api/facade/subjects.def"
#undef SUBJECT
};
}  // namespace

void AddLuaFacade(TypeRegistry& types, std::span<const Subject> subjects) {
  FacadeRows rows = types.Add<LuaFacade>("LuaFacade");
  const auto& methods = types.Get(typeid(LuaFacade)).methods;
  for (const Subject addRows : subjects) {
    const size_t taken = methods.size();
    addRows(rows);
    const auto others = std::span(methods).first(taken);
    for (const auto& method : std::span(methods).subspan(taken)) {
      const auto hasItsName = [&](const auto& other) { return other->name == method->name; };
      if (std::ranges::any_of(others, hasItsName))
        throw Error("two subjects of LuaFacade claim {}", method->name);
    }
  }
}

void AddLuaFacade(TypeRegistry& types) { AddLuaFacade(types, Subjects); }
}  // namespace lua_api
