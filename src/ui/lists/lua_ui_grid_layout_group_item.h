#pragma once

#include <cstdint>

#include "platform/ui/pointer.h"
#include "ui/lists/script_event.h"
#include "ui/widgets/lua_ui_component.h"

// An entry that scripts put into a grid by themselves. Those that a `LuaUIGridLayoutGroup` makes are of the
// class `LuaUIListItem`.
class LuaUIGridLayoutGroupItem final : public LuaUIComponent,
                                       public platform::PressHandler,
                                       public platform::ClickHandler {
 public:
  void DoRefreshData();
  void SetBelongList(const platform::LuaTableRef& belongList);

  void OnPressed(const platform::Pointer& pointer) override;
  void OnClicked(const platform::Pointer& pointer) override;

  ui::ScriptEvent<platform::Ref<LuaUIGridLayoutGroupItem>, int32_t> onClick;  // with the index
  int32_t Index = 0;
  bool IsSelected = false;
};
