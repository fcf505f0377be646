#include "ui/lists/lua_ui_grid_layout_group.h"

#include <algorithm>
#include <ranges>
#include <vector>

#include "foundation/text/a10001.h"
#include "platform/ui/layout/grid_group.h"
#include "ui/controls/pieces/guard.h"
#include "ui/lists/list_cells.h"
#include "ui/lists/list_items.h"

using namespace platform;

namespace {
struct GridNames : foundation::Names<GridNames> {
  const std::string OnItemClicked = Text(20166);
};
}  // namespace

void LuaUIGridLayoutGroup::OnCreated() {
  ui::Guard(*this, [this] {
    itemTemplate = ui::FindTemplate(GetOwner(), "item");
    ui::HangOnUpperLeft(UiRect::Of(*itemTemplate));
    SetUpPool();
  });
  LuaUIComponent::OnCreated();  // a grid that was hidden has its table by now, which may fill it
}

void LuaUIGridLayoutGroup::SetUpPool() {
  if (maker.parkingObject) return;
  const Ref<SceneObject> pool = SceneObject::Create("pool", GetOwner());
  pool->SetActive(false);
  UiRect::Of(*pool).SetAnchoredPosition({0, 0});
  maker.parkingObject = pool;
}

void LuaUIGridLayoutGroup::UseObjectPool(bool value) {
  maker.keepsItems = value;
  if (value) SetUpPool();
}

void LuaUIGridLayoutGroup::SetChildAlignment(Alignment childAlignment) const {
  GetOwner().Require<GridGroup>().SetChildAlignment(childAlignment);
}

void LuaUIGridLayoutGroup::SetLength(int32_t len) {
  if (len < 0) throw Error("\"{}\" cannot have {} entries", GetOwner().GetName(), len);
  const ui::ItemRun run = runs.Begin(*this);
  ui::DropDestroyed(items);
  const int32_t missing = len - GetCount();
  for (int32_t i = 0; run && i < missing; ++i) AddItem();
  if (run && missing < 0) RemoveItemRange(len, -missing);
  if (run) UpdateData();
}

void LuaUIGridLayoutGroup::UpdateData() {
  for (const Ref<LuaUIListItem>& item : std::vector(items)) {
    if (item) ui::Guard(*item, [&] { item->DoRefreshData(); });
  }
}

// All that scripts hear comes first. Only then the entry joins the grid, which they may have changed.
void LuaUIGridLayoutGroup::AddItemAt(int32_t index) {
  ui::CheckPlace(items, index, GetOwner());
  const ui::ItemRun run = runs.Present(*this);
  const Ref<LuaUIListItem> item = maker.Make(itemTemplate, GetOwner(), typeid(LuaUIListItem), luaItemType);
  if (item) Introduce(item, index);
  if (!run) return Dismiss(item);
  if (!item) return;
  items.insert(items.begin() + std::min(index, GetCount()), item);
  item->onClick.AddListener<&LuaUIGridLayoutGroup::OnItemClicked>(this);
}

void LuaUIGridLayoutGroup::Introduce(Ref<LuaUIListItem> item, int32_t index) {
  item->GetOwner().SetActive(true);
  if (!item) return;
  item->Index = index;
  item->GetOwner().SetName(fmt::format("{}{}", ITEM_PREFIX, index));
  ui::Guard(*item, [&] { item->SetBelongList(luaTable()); });
}

void LuaUIGridLayoutGroup::RemoveItemRange(int32_t start, int32_t count) {
  const auto leaving = ui::TakeOut(items, start, count, GetOwner());
  for (const Ref<LuaUIListItem>& item : leaving | std::views::reverse) Dismiss(item);
}

void LuaUIGridLayoutGroup::Dismiss(Ref<LuaUIListItem> item) {
  if (!item) return;  // maybe the grid is gone, too
  selection.Forget(item);
  SetUpPool();  // a script may have destroyed it
  maker.Dismiss(item);
}

void LuaUIGridLayoutGroup::RemoveAll() {
  runs.Begin(*this);  // so that no more come
  RemoveItemRange(0, GetCount());
}

LuaTableRef LuaUIGridLayoutGroup::GetItem(int32_t index) const {
  if (index < 0 || index >= GetCount())
    throw Error("\"{}\" has {} entries, but none at {}", GetOwner().GetName(), GetCount(), index);
  return items[index] ? items[index]->luaTable() : LuaTableRef();
}

void LuaUIGridLayoutGroup::SetSelectedIndex(int32_t index) {
  selection.Select(index >= 0 && index < GetCount() ? items[index] : nullptr);
}

void LuaUIGridLayoutGroup::OnItemClicked(Ref<LuaUIListItem> item, int32_t /*index*/) {
  const auto has = [this](Ref<LuaUIListItem> one) { return Has(one); };
  selection.Click(item, has, [&] {
    ui::Guard(*this, [&] { CallFunction(GridNames::Instance().OnItemClicked, item->luaTable()); });
  });
}

// A click ends with its entry.
bool LuaUIGridLayoutGroup::Has(Ref<LuaUIListItem> item) const {
  return IsAlive() && item && std::ranges::find(items, item) != items.end();
}
