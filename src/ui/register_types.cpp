#include "ui/register_types.h"

#include "platform/scene/scene_object.h"
#include "platform/script/binding.h"
#include "ui/widgets/lua_ui_component.h"

void ui::RegisterWidgetTypes(platform::TypeRegistry& types) {
  types.Add<LuaUIComponent, LuaBehaviour>("LuaUIComponent")
      .Property("Visible", &LuaUIComponent::IsVisible, &LuaUIComponent::SetVisible)
      .Method("AddClick", &LuaUIComponent::AddClick)
      .Method("RemoveClick", &LuaUIComponent::RemoveClick)
      .Method("ClearClick", &LuaUIComponent::ClearClick);
  RegisterContainers(types);
  RegisterTweens(types);
  RegisterFillBars(types);
  RegisterIcons(types);
  RegisterScrolling(types);
  RegisterPages(types);
  RegisterSmallWidgets(types);
  RegisterScreenWidgets(types);
  RegisterControlWidgets(types);
  RegisterPointerWidgets(types);
  RegisterLists(types);
  RegisterListVariants(types);
  RegisterMenus(types);
  RegisterMovingWidgets(types);
  RegisterProgressBars(types);
  RegisterChat(types);
  RegisterShapes(types);
  RegisterModels(types);
  RegisterCharacterModels(types);
}
