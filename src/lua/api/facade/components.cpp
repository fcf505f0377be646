#include "lua/api/facade/lua_facade.h"
#include "lua/driver/lua_behaviour.h"
#include "platform/render/asset.h"
#include "platform/scene/scene_object.h"
#include "platform/script/binding.h"
#include "platform/script/remains.h"
#include "ui/widgets/lua_ui_setting.h"

namespace lua_api {
namespace {
using namespace platform;

// Nil if the script's object has destroyed its component at once.
LuaTableRef Add(SceneObject& go, const Type& type, std::string_view luaClassType) {
  const Ref<LuaBehaviour> added = LuaBehaviour::AddLuaBehaviour(go, type, luaClassType);
  return added ? added->luaTable() : LuaTableRef();
}

LuaTableRef AddLuaBehaviour(SceneObject& go, std::string_view luaClassType) {
  return Add(go, TypeRegistry::Instance().Get(typeid(LuaBehaviour)), luaClassType);
}

LuaTableRef AddLuaUIComponent(SceneObject& go, std::string_view componentType,
                              std::string_view luaClassType) {
  return Add(go, LuaUISetting::GetLuaUIComponent(componentType), luaClassType);
}
}  // namespace

void AddComponents(FacadeRows& rows) {
  rows.Method("AddLuaBehaviour", &AddLuaBehaviour)
      .Method("AddLuaUIComponent", &AddLuaUIComponent)
      .Method("Destroy", [](Ref<SceneObject> obj) { Destroy(obj); })
      .Method("Destroy", [](Ref<Component> obj) { Destroy(obj); })
      .Method("Destroy", [](Ref<Asset> obj) { DestroyNow(obj); })
      .Method("Destroy", [](Remains) {});  // the object went with its parent, say
}
}  // namespace lua_api
