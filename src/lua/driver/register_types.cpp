/*
 * Makes LuaBehaviour known to scripts, with a way to add one by type name.
 */
#include "lua/driver/register_types.h"

#include "lua/driver/lua_behaviour.h"
#include "platform/scene/scene_object.h"
#include "platform/script/binding.h"

namespace lua_driver {
using namespace platform;

void RegisterTypes(TypeRegistry& types) {
  // Scripts give the component type as text, so this looks it up in the registry before
  // AddLuaBehaviour, which wants a Type.
  const auto add = [](SceneObject& go, std::string_view type, std::string_view luaClassName) {
    return LuaBehaviour::AddLuaBehaviour(go, TypeRegistry::Instance().Get(type), luaClassName);
  };
  types.Add<LuaBehaviour, Component>("LuaBehaviour")
      .Field("luaClassName", &LuaBehaviour::luaClassName)
      .Property("luaTable", &LuaBehaviour::luaTable)
      .Method("AddLuaBehaviour", add)
      .Method("SetLayer", &LuaBehaviour::SetLayer);
}
}  // namespace lua_driver
