#pragma once

#include <deque>
#include <string_view>

#include "ui/lists/lua_ui_list_item.h"

namespace ui {
// Makes the entries of a widget from a template, and may keep those that it no longer needs for reuse.
class ItemMaker {
 public:
  // The one that has waited longest, or else a new one below `parent`: an inactive copy of the template, with
  // a table of that class. Null if that has destroyed it at once. Raises, and leaves nothing behind, if the
  // scripts have no such table.
  platform::Ref<LuaUIListItem> Make(const platform::SceneObject& itemTemplate, platform::SceneObject& parent,
                                    std::string_view luaClassName);
  // What waits stays active, so its table hears nothing of this.
  void Release(LuaUIListItem& item);

  void DestroyWaiting();

  bool keepsItems = false;

 private:
  std::deque<platform::Ref<LuaUIListItem>> waiting;
};
}  // namespace ui
