#include "lua/api/facade/lua_facade.h"
#include "lua/driver/lua_behaviour.h"
#include "platform/render/asset.h"
#include "platform/scene/scene_object.h"
#include "platform/script/binding.h"
#include "ui/widgets/lua_ui_setting.h"

namespace lua_api {
namespace {
using namespace platform;

LuaTableRef AddLuaBehaviour(SceneObject& go, std::string_view luaClassType) {
  const Type& type = TypeRegistry::Instance().Get(typeid(LuaBehaviour));
  return LuaBehaviour::AddLuaBehaviour(go, type, luaClassType)->luaTable();
}

LuaTableRef AddLuaUIComponent(SceneObject& go, std::string_view componentType,
                              std::string_view luaClassType) {
  const Type& type = LuaUISetting::GetLuaUIComponent(componentType);
  return LuaBehaviour::AddLuaBehaviour(go, type, luaClassType)->luaTable();
}
}  // namespace

void AddComponents(FacadeRows& rows) {
  rows.Method("AddLuaBehaviour", &AddLuaBehaviour)
      .Method("AddLuaUIComponent", &AddLuaUIComponent)
      .Method("Destroy", static_cast<void (*)(Ref<SceneObject>)>(&Destroy))
      .Method("Destroy", static_cast<void (*)(Ref<Component>)>(&Destroy))
      .Method("Destroy", static_cast<void (*)(Ref<Asset>)>(&DestroyNow));
}
}  // namespace lua_api
