#pragma once

#include "foundation/events/event_dispatcher.h"
#include "ui/lists/lua_ui_list.h"
#include "ui/widgets/widget_test.h"

namespace ui {
// A list of rows, 300 x 50, in a window of 300 x 200. Each row's table is of the class "Row" and records the
// methods of `heard` with the row's index, as "Row 3:__refresh__()".
//
// `Answer("Awake", "list:RemoveAll()")` has the next table that hears that method run a script. It knows
// `list` and, for its own component and its object, `self` and `object`. A "layout" of the list counts, too.
class ListTest : public WidgetTest {
 protected:
  explicit ListTest(std::initializer_list<std::string_view> heard = {}) : WidgetTest({}) {
    LuaDriver::Instance()->DoString(R"(
      heard, answers = {}, {}
      function SetList(made) list = made end
      function GiveAnswer(moment, self)
        local answer = answers[moment]
        answers[moment] = nil
        if answer then answer(self, self.owner) end
      end
      local Methods = {}
      function Methods.__index(_, name)
        return function(object, ...)
          if name == '__init__' then object.component = ... end
          local self = object.component
          if heard[name] then
            local place = object.class == 'Row' and ' ' .. self.Index or ''
            Record(object.class .. place .. ':' .. name, ...)
          end
          GiveAnswer(name, self)
        end
      end
      function CSCALL_CREATE_LUA_BEHAVIOUR(class)
        if class == 'Stranger' then error('there is no class Stranger') end
        return setmetatable({class = class}, Methods)
      end)");
    for (const std::string_view method : heard) Run(fmt::format("heard.{} = true", method));
    EventDispatcher::AddEventListener<&ListTest::AnswerLayout>("UpdateScrollViewBar");
    platform::UiRect::Of(window).SetSize({300, 200});
  }

  static void Run(std::string_view script) { LuaDriver::Instance()->DoString(script); }
  static void Answer(std::string_view moment, std::string_view script) {
    Run(fmt::format("answers.{} = function(self, object) {} end", moment, script));
  }

  // One column, of which the window shows four rows. The script knows it as `list`. `widget` is the name by
  // which scripts ask for such a list.
  LuaUIList& AddList(std::string_view widget = "LuaUIList") {
    platform::SceneObject& content = *platform::SceneObject::Create("content", window);
    platform::SceneObject& row = *platform::SceneObject::Create("item", content);
    platform::UiRect::Of(row).SetSize({300, 50});
    for (platform::SceneObject* object : {&content, &row})
      object->GetTransform().SetLocalPosition({9, 9, 9});  // as an editor leaves them
    row.Add<platform::Image>();
    for (const char* part : {"Container_content", "Selected", "UnSelected", "item_root"}) Cover(part, row);
    if (widget == "LuaUIMultLayerList") {
      HangOnUpperLeft(platform::UiRect::Of(row));
      for (const char* layer : {"item_Layer0", "item_Layer1", "item_Layer3"})
        HangOnUpperLeft(platform::UiRect::Of(*platform::SceneObject::Create(layer, row)));
    }
    LuaUIList& list = AddWidget<LuaUIList>(content, widget, "Goods");
    list.SetDirection(LuaUIListDirection::LeftToRight, 1, -1);
    list.luaItemType = "Row";
    list.clickSoundId = 0;
    LuaDriver::Instance()->CallFunction("SetList", list);
    return list;
  }

  platform::SceneObject& window = *platform::SceneObject::Create("window", panel);

 private:
  static void AnswerLayout() { Run("GiveAnswer('layout', list)"); }
};
}  // namespace ui
