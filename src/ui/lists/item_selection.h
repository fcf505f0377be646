#pragma once

#include <utility>

#include "ui/lists/lua_ui_list_item.h"

namespace ui {
// Which entry of a widget is selected, and how a click selects another one.
class ItemSelection {
 public:
  using Item = platform::Ref<LuaUIListItem>;

  enum class Shown { ByLook, OnlyByFlag };  // by the children "Selected" and "UnSelected", too
  explicit ItemSelection(Shown shown = Shown::ByLook) : shown(shown) {}

  const Item& Get() const { return selected; }

  // Looks that change may call scripts, so they come when all is settled.
  void Select(Item item) {
    const Item former = std::exchange(selected, item);
    if (former) former->IsSelected = false;
    if (item) item->IsSelected = true;
    if (shown == Shown::OnlyByFlag) return;
    if (former) former->SetItemSelected(former->IsSelected);
    if (item) item->SetItemSelected(item->IsSelected);
  }

  // For an entry that leaves the widget.
  void Forget(const Item& item) {
    if (item && item == selected) Select(nullptr);
  }

  // Selects an entry that was clicked, and gives whether it was another one. First `tell` has the scripts
  // hear of the click. They may select, remove or destroy anything then, so `has` says whether the widget
  // lives and still has an entry.
  template <class Has, class Tell> bool Click(Item item, const Has& has, const Tell& tell) {
    const Item former = selected;
    tell();
    if (!has(item) || item == selected) return false;
    // What a listener has chosen stays. That the former one has left is no choice.
    if (selected != former && (selected || has(former))) return false;
    Select(item);
    return true;
  }

 private:
  const Shown shown;
  Item selected;
};
}  // namespace ui
