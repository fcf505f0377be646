#pragma once

#include <algorithm>
#include <cstdint>
#include <string_view>
#include <vector>

#include "platform/core/error.h"
#include "platform/math/vector.h"
#include "platform/scene/scene_object.h"
#include "ui/tween/tween_button_enlarge.h"

// What lists have in common, whatever their entries are.
namespace ui {
template <class Item> using ListItems = std::vector<platform::Ref<Item>>;

// The child that is copied for each entry. It is off from now on. If it is a button, it has its former pivot
// again, since each copy becomes one anew. Raises if there is no such child.
inline platform::Ref<platform::SceneObject> FindTemplate(const platform::SceneObject& list,
                                                         std::string_view child) {
  platform::SceneObject& found = list.RequireChild(child);
  found.SetActive(false);
  platform::UiRect& rect = platform::UiRect::Of(found);
  rect.SetPivot(TweenButtonEnlarge::GetFormerPivot(rect));
  return found;
}

// Raises unless one more can come in at that place.
template <class Item>
void CheckPlace(const ListItems<Item>& items, int32_t index, const platform::SceneObject& list) {
  if (index >= 0 && index <= std::ssize(items)) return;
  throw platform::Error("\"{}\" has {} entries and can take none at {}", list.GetName(), items.size(), index);
}

// Takes so many out, from that place on. Raises if there are fewer.
template <class Item>
ListItems<Item> TakeOut(ListItems<Item>& items, int32_t start, int32_t count,
                        const platform::SceneObject& list) {
  if (start < 0 || count < 0 || start > std::ssize(items) - count)
    throw platform::Error("\"{}\" has {} entries, and not {} from {} on", list.GetName(), items.size(), count,
                          start);
  const auto first = items.begin() + start;
  const ListItems<Item> taken(first, first + count);
  items.erase(first, first + count);
  return taken;
}

template <class Item> void DropDestroyed(ListItems<Item>& items) {
  std::erase_if(items, [](const platform::Ref<Item>& item) { return !item; });
}

// Puts all that are switched on into cells, from that one on, and gives the size of the content. `put` gets
// an entry and its cell, and gives the size of a content that ends there.
template <class Item, class Put>
platform::Vector2 LayOut(ListItems<Item>& items, int32_t cell, const Put& put) {
  DropDestroyed(items);
  platform::Vector2 size;
  for (const platform::Ref<Item>& item : items) {
    if (!item->IsVisible()) continue;
    const platform::Vector2 end = put(*item, cell);
    size = {std::max(size.x, end.x), std::max(size.y, end.y)};
    ++cell;
  }
  return size;
}
}  // namespace ui
