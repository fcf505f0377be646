#include "ui/widgets/lua_ui_setting.h"

#include <map>
#include <string>

#include "foundation/log/logger_helper.h"
#include "foundation/text/a10001.h"
#include "platform/types/type_registry.h"

using namespace platform;

namespace {
constexpr struct {
  int32_t key;  // of the text by which scripts ask for the class
  std::string_view className;
} Widgets[] = {
    {20137, "LuaUIComponent"},
    {20138, "LuaUIPointable"},
    {20139, "LuaUIDragable"},
    {20140, "LuaUIPointableDragable"},
    {20141, "LuaUIPanel"},
    {20142, "LuaUIList"},
    {20143, "LuaUIComplexList"},
    {20144, "LuaUIPageableList"},
    {20145, "LuaUIScrollView"},
    {20146, "LuaUIScrollPage"},
    {20147, "LuaUIToggle"},
    {20148, "LuaUIToggleGroup"},
    {20149, "LuaUIInputField"},
    {20150, "LuaUILinkTextMesh"},
    {20151, "LuaUIProgressBar"},
    {20152, "LuaUIParticle"},
    {20153, "LuaUINavigationMenu"},
    {20154, "LuaUIVoiceDriver"},
    {20155, "LuaUIInputFieldMesh"},
    {20156, "LuaUIScaleProgressBar"},
    {20157, "LuaUIDial"},
    {20158, "LuaUIMultipleProgressBar"},
    {20159, "LuaUIGridLayoutGroup"},
    {20160, "LuaUILayoutElement"},
    {20161, "LuaUISlider"},
    {20162, "LuaUIRoller"},
    {20163, "LuaUIRollerItem"},
    {20243, "LuaUIFloatTextItem"},
    {20244, "LuaUIFloatText"},
    {20245, "LuaUIMultLayerList"},
};

struct WidgetNames : foundation::Names<WidgetNames> {
  WidgetNames() {
    for (const auto& [key, className] : Widgets) _componentTypeMap[Text(key)] = className;
  }

  std::map<std::string, std::string_view, std::less<>> _componentTypeMap;
};
}  // namespace

const Type& LuaUISetting::GetLuaUIComponent(std::string_view componentType) {
  const auto& classNames = WidgetNames::Instance()._componentTypeMap;
  const auto found = classNames.find(componentType);
  if (found == classNames.end()) {
    LoggerHelper::Error("GetLuaUIComponent Error has no type ==={0}", componentType);
    throw Error("there is no widget \"{}\"", componentType);
  }
  return TypeRegistry::Instance().Get(found->second);
}
