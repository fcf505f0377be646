#pragma once

#include <cstdint>
#include <vector>

#include "ui/lists/lua_ui_list_item.h"

enum class LuaUINavigationMenuItemType : int32_t { FirstLevel = 0, SecondLevel = 1 };

// An entry of a menu: the head of a group, or one in a group.
class LuaUINavigationMenuItem final : public LuaUIListItem {
 public:
  // Which it is, as listeners hear it: {FIndex, SIndex}.
  std::vector<int32_t> GetIndices() const { return {FIndex, SIndex}; }

  void SimulateClick() { onClick.Raise(this, GetIndices()); }
  void OnClicked(const platform::Pointer& pointer) override {
    if (!pointer.isDragging) SimulateClick();
  }

  // In place of that of other entries.
  ui::ScriptEvent<platform::Ref<LuaUINavigationMenuItem>, std::vector<int32_t>> onClick;
  LuaUINavigationMenuItemType ItemType = LuaUINavigationMenuItemType::FirstLevel;
  int32_t FIndex = 0;   // of the group
  int32_t SIndex = -1;  // in the group, or -1 for its head
};
