#pragma once

#include "lua/driver/lua_behaviour.h"
#include "platform/controls/panel_test.h"
#include "platform/types/type_registry.h"
#include "support/script_test.h"
#include "ui/widgets/lua_ui_setting.h"

namespace ui {
// A panel whose widgets have a script's table. That records the methods of `heard`, as "Shop:OnClicked(3)";
// of its life it only hears what is named there, too.
class WidgetTest : public platform::PanelIn<test::ScriptTest> {
 protected:
  explicit WidgetTest(std::initializer_list<std::string_view> heard) {
    RunMain(fmt::format(R"(
      function CSCALL_CREATE_LUA_BEHAVIOUR(class)
        local object = Recorder(class, '{}')
        for _, name in ipairs {{'__init__', 'Awake', 'OnEnable', 'Start', 'OnDisable', '__destroy__'}} do
          object[name] = object[name] or function() end
        end
        return object
      end)",
                        fmt::join(heard, "', '")));
  }

  // `widget` is the name by which scripts ask for it, and `luaClassName` that of their table.
  template <class Widget>
  static Widget& AddWidget(platform::SceneObject& object, std::string_view widget,
                           std::string_view luaClassName) {
    return *LuaBehaviour::AddLuaBehaviour(object, LuaUISetting::GetLuaUIComponent(widget), luaClassName)
                .template As<Widget>();
  }
};
}  // namespace ui
