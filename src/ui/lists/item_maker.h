#pragma once

#include <deque>
#include <string_view>
#include <typeinfo>

#include "ui/lists/lua_ui_list_item.h"

namespace ui {
// Makes the entries of a widget from a template, and may keep those that it no longer needs for reuse.
class ItemMaker {
 public:
  // Where entries wait that are kept. All but those below an object stay active, so their tables hear nothing
  // of it.
  enum class Waiting { OutOfSight, InPlace, BelowObject };
  explicit ItemMaker(Waiting place = Waiting::OutOfSight) : place(place) {}

  // The one that has waited longest, or else a new one below `parent`: an inactive copy of the template, with
  // a component of type `itemClass`, which is `LuaUIListItem` or derived from it, and a table of the scripts'
  // class. Null if that has destroyed it at once. Raises, and leaves nothing behind, without a template or if
  // the scripts have no such table.
  platform::Ref<LuaUIListItem> Make(const platform::Ref<platform::SceneObject>& itemTemplate,
                                    platform::SceneObject& parent, const std::type_info& itemClass,
                                    std::string_view luaClassName);
  void Release(LuaUIListItem& item);
  // The same for an entry that has just left its widget, which then hears no more of it.
  template <class Item> void Dismiss(platform::Ref<Item> item) {
    if (!item) return;
    item->onClick.RemoveAllListeners();
    item->Dispose();
    Release(*item);
  }

  void DestroyWaiting();

  // Hides an entry without a word to its table.
  static void PutOutOfSight(platform::SceneObject& object);

  bool keepsItems = false;
  platform::Ref<platform::SceneObject> parkingObject;  // for `BelowObject`; it is not active

 private:
  void Park(platform::SceneObject& object) const;

  const Waiting place;
  std::deque<platform::Ref<LuaUIListItem>> waiting;
};
}  // namespace ui
