#pragma once

#include <deque>
#include <string_view>
#include <typeinfo>

#include "ui/lists/lua_ui_list_item.h"

namespace ui {
// Makes the entries of a widget from a template, and may keep those that it no longer needs for reuse.
class ItemMaker {
 public:
  // The one that has waited longest, or else a new one below `parent`: an inactive copy of the template, with
  // a component of type `itemClass`, which is `LuaUIListItem` or derived from it, and a table of the scripts'
  // class. Null if that has destroyed it at once. Raises, and leaves nothing behind, if the scripts have no
  // such table.
  platform::Ref<LuaUIListItem> Make(const platform::SceneObject& itemTemplate, platform::SceneObject& parent,
                                    const std::type_info& itemClass, std::string_view luaClassName);
  // What waits stays active, so its table hears nothing of this.
  void Release(LuaUIListItem& item);

  void DestroyWaiting();

  bool keepsItems = false;

 private:
  std::deque<platform::Ref<LuaUIListItem>> waiting;
};
}  // namespace ui
