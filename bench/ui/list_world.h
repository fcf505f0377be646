#pragma once

#include "engine/start/bare_driver.h"
#include "lua/api/bound_classes.h"
#include "lua/driver/lua_driver.h"
#include "platform/scene/frame.h"
#include "platform/text/label.h"
#include "platform/types/type_registry.h"
#include "platform/ui/canvas.h"
#include "platform/ui/image.h"
#include "support/world.h"
#include "ui/lists/lua_ui_list.h"

namespace bench {
// A window that shows eight rows of a list.
struct ListWorld {
  static constexpr float RowHeight = 50;

  ListWorld() {
    engine::BareDriver::Create();
    LuaDriver::BindClasses.Set<&lua_api::BindClasses>();
    platform::SceneObject::Create("scripts")->Add<LuaDriver>();  // which needs no main script
    LuaDriver::Instance()->DoString(R"(
      local Row = {}
      Row.__index = Row
      for _, name in ipairs {'__init__', 'Awake', 'OnEnable', 'Start', 'OnDisable', '__destroy__',
                             '__refresh__', '__belonglist__', 'OnAllItemCreated'} do
        Row[name] = function() end
      end
      function CSCALL_CREATE_LUA_BEHAVIOUR() return setmetatable({}, Row) end)");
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

  const World world;
  const platform::Ref<platform::SceneObject> window = platform::SceneObject::Create(
      "window", platform::SceneObject::Create("canvas")->Add<platform::Canvas>()->GetOwner());
  const platform::Ref<platform::SceneObject> content = platform::SceneObject::Create("content", window);
  const platform::Ref<platform::SceneObject> row = platform::SceneObject::Create("item", content);
};
}  // namespace bench
