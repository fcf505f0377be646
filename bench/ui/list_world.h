#pragma once

#include "platform/scene/frame.h"
#include "platform/text/label.h"
#include "platform/types/type_registry.h"
#include "platform/ui/image.h"
#include "ui/lists/lua_ui_list.h"
#include "ui/widget_world.h"

namespace bench {
// A window that shows eight rows of a list.
struct ListWorld : WidgetWorld {
  static constexpr float RowHeight = 50;

  ListWorld() {
    platform::UiRect::Of(*window).SetSize({300, 8 * RowHeight});
    platform::UiRect::Of(*row).SetSize({300, RowHeight});
    row->Add<platform::Image>();
    platform::SceneObject& shown = *platform::SceneObject::Create("Container_content", row);
    shown.Add<platform::Label>()->SetText("a coin");
    platform::SceneObject::Create("Coin", shown)->Add<platform::Image>();
    row->SetActive(false);
    Step();
  }

  static void Step() { platform::Frame::Step(1 / 30.0); }

  template <class List = LuaUIList> List& AddList() const {
    const platform::Type& type = platform::TypeRegistry::Instance().Get(typeid(List));
    List& list = *LuaBehaviour::AddLuaBehaviour(*content, type, "Goods").template As<List>();
    list.SetDirection(LuaUIListDirection::LeftToRight, 1, -1);
    return list;
  }

  const platform::Ref<platform::SceneObject> content = platform::SceneObject::Create("content", window);
  const platform::Ref<platform::SceneObject> row = platform::SceneObject::Create("item", content);
};
}  // namespace bench
