#pragma once

#include "engine/start/bare_driver.h"
#include "lua/api/bound_classes.h"
#include "lua/driver/lua_driver.h"
#include "platform/ui/canvas.h"
#include "support/world.h"

namespace bench {
// A window on a canvas, for widgets with entries. Their scripts hear all, and do nothing.
struct WidgetWorld {
  WidgetWorld() {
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
  }

  const World world;
  const platform::Ref<platform::SceneObject> window = platform::SceneObject::Create(
      "window", platform::SceneObject::Create("canvas")->Add<platform::Canvas>()->GetOwner());
};
}  // namespace bench
