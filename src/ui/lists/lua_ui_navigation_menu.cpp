#include "ui/lists/lua_ui_navigation_menu.h"

#include <algorithm>
#include <ranges>
#include <utility>

#include "foundation/events/event_dispatcher.h"
#include "foundation/events/event_names.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/engine_prop_utils.h"
#include "ui/controls/pieces/guard.h"
#include "ui/lists/list_item_rendering_agent.h"
#include "ui/lists/list_items.h"

using namespace platform;

void LuaUINavigationMenu::SetUp() {
  if (const Ref<SceneObject> image = GetOwner().FindChild("Image_SecondLevelBg")) {
    background = UiRect::Of(*image);
    ui::HangOnUpperLeft(*background);
  }
  SetUp(first, "FirstLevelItem");
  SetUp(second, "SecondLevelItem");
}

void LuaUINavigationMenu::SetUp(Level& level, std::string_view child) const {
  level.itemTemplate = ui::FindTemplate(GetOwner(), child);
  UiRect& rect = UiRect::Of(*level.itemTemplate);
  ui::HangOnUpperLeft(rect);
  level.height = rect.GetRect().height;
}

void LuaUINavigationMenu::SetDataList(std::vector<int32_t> lengthArray, int32_t countPerFrame) {
  const ui::ItemRun run = runs.Begin(*this);
  missing.clear();
  isCreating = true;
  for (int32_t group = 0; group < std::ssize(lengthArray); ++group) {
    missing.push_back({group, -1});
    for (int32_t place = 0; place + 1 < lengthArray[group]; ++place) missing.push_back({group, place});
  }
  if (countPerFrame != 0 && GetOwner().IsActiveInTree())
    return CreateOverFrames(run, std::max(countPerFrame, 1));
  while (run && !missing.empty()) AddMissing(run);
  FinishDataList(run);
}

// Each group ends its frame. Whatever is there by then lies in its place.
void LuaUINavigationMenu::CreateItems(ui::ItemRun run) {
  int32_t made = 0;
  while (run && !missing.empty()) {
    made += AddMissing(run);
    if (!run) return;
    const bool endsGroup = missing.empty() || missing.front().place < 0;
    if (made == itemsPerFrame || endsGroup) return UpdateLayout();
  }
  FinishDataList(run);
}

void LuaUINavigationMenu::FinishDataList(ui::ItemRun run) {
  if (run) isCreating = false;
  if (run) UpdateLayout();
  if (run) ui::Guard(*this, [this] { CallFunction("OnAllItemCreated"); });
}

bool LuaUINavigationMenu::AddMissing(ui::ItemRun run) try {
  const Seat seat = missing.front();
  missing.pop_front();
  return AddItem(seat);
} catch (...) {
  if (run) isCreating = false;  // the others have no places without this one
  UpdateLayout();
  throw;
}

// All that scripts hear comes first. Only then the entry joins the menu, which they may have changed.
bool LuaUINavigationMenu::AddItem(Seat seat) {
  const ui::ItemRun run = runs.Present(*this);
  const Item item = Make(seat);
  const bool isReused = item && item->fromPool;
  if (item) Introduce(item, seat);
  if (run) {
    Take(item, seat);
  } else {
    Dismiss(item);
  }
  return !isReused && seat.place >= 0;
}

LuaUINavigationMenu::Item LuaUINavigationMenu::Make(Seat seat) {
  using enum LuaUINavigationMenuItemType;
  Level& level = seat.place < 0 ? first : second;
  const std::string& luaItemType = seat.place < 0 ? luaFItemType : luaSItemType;
  const Ref<LuaUIListItem> made =
      level.maker.Make(level.itemTemplate, GetOwner(), typeid(LuaUINavigationMenuItem), luaItemType);
  const Item item = made.As<LuaUINavigationMenuItem>();
  if (item) item->ItemType = seat.place < 0 ? FirstLevel : SecondLevel;
  return item;
}

void LuaUINavigationMenu::Introduce(Item item, Seat seat) {
  item->GetTransform().SetLocalScale(Vector3::One);
  item->GetOwner().SetActive(true);
  if (!item) return;
  item->FIndex = seat.group;
  item->SIndex = seat.place;
  item->GetOwner().SetName(seat.place < 0 ? fmt::format("{}{}", FIRST_LEVEL_ITEM_PREFIX, seat.group)
                                          : fmt::format("{}{}", SECOND_LEVEL_ITEM_PREFIX, seat.place));
  ui::Guard(*item, [&] { item->SetBelongList(luaTable()); });
}

// One that a script has destroyed by now keeps its seat, so that the others find theirs.
void LuaUINavigationMenu::Take(Item item, Seat seat) {
  if (seat.place < 0) {
    heads.insert(heads.begin() + seat.group, item);
    areOpen.insert(areOpen.begin() + seat.group, false);
    members.resize(std::max<size_t>(members.size(), seat.group + 1));
    if (item) item->onClick.AddListener<&LuaUINavigationMenu::OnFItemClicked>(this);
  } else {
    std::vector<Item>& group = members[seat.group];
    group.insert(group.begin() + seat.place, item);
    if (item) item->onClick.AddListener<&LuaUINavigationMenu::OnSItemClicked>(this);
  }
  if (!item) return;
  item->SetDataDirty();
  if (isItemAddRenderingAgent) item->GetOwner().GetOrAdd<ListItemRenderingAgent>()->Serve(*item, *window);
}

void LuaUINavigationMenu::RemoveAll() {
  runs.Begin(*this);  // so that no more come
  missing.clear();
  isCreating = false;
  const std::vector<Item> oldHeads = std::exchange(heads, {});
  const std::vector<std::vector<Item>> oldMembers = std::exchange(members, {});
  areOpen.clear();
  for (size_t group = oldHeads.size(); group-- > 0;) {
    Dismiss(oldHeads[group]);
    if (group >= oldMembers.size()) continue;
    for (const Item& item : oldMembers[group] | std::views::reverse) Dismiss(item);
  }
  UpdateLayout();
}

void LuaUINavigationMenu::Dismiss(Item item) {
  if (!item) return;
  selection.Forget(item);
  (item->ItemType == LuaUINavigationMenuItemType::FirstLevel ? first : second).maker.Dismiss(item);
}

void LuaUINavigationMenu::UseObjectPool(bool value) {
  first.maker.keepsItems = second.maker.keepsItems = value;
}

void LuaUINavigationMenu::ClearObjectPool() {
  first.maker.DestroyWaiting();
  second.maker.DestroyWaiting();
}

LuaTableRef LuaUINavigationMenu::GetFItem(int32_t index) const {
  if (index < 0) throw Error("\"{}\" has no entry {}", GetOwner().GetName(), index);
  if (index < std::ssize(heads)) return heads[index] ? heads[index]->luaTable() : LuaTableRef();
  if (EnginePropUtils::Instance().IsEditor)
    LoggerHelper::Error(
        "LuaUINavigationMenu GetFItem index out of range, list.Count = {0}, index = {1}, from: {2}",
        heads.size(), index, GetOwner().GetName());
  return {};
}

LuaTableRef LuaUINavigationMenu::GetSItem(int32_t fIndex, int32_t sIndex) const {
  if (fIndex < 0 || sIndex < 0)
    throw Error("\"{}\" has no entry {} in group {}", GetOwner().GetName(), sIndex, fIndex);
  if (fIndex < std::ssize(members) && sIndex < std::ssize(members[fIndex])) {
    const Item& item = members[fIndex][sIndex];
    return item ? item->luaTable() : LuaTableRef();
  }
  if (EnginePropUtils::Instance().IsEditor)
    LoggerHelper::Error(
        "LuaUINavigationMenu GetSItem index out of range, list.Count = {0}, fIndex = {1}, "
        "sIndex = {2}, from: {3}",
        members.size(), fIndex, sIndex, GetOwner().GetName());
  return {};
}

void LuaUINavigationMenu::CheckGroup(int32_t findex) const {
  if (findex >= 0 && findex < std::ssize(heads)) return;
  throw Error("\"{}\" has {} groups, but none at {}", GetOwner().GetName(), heads.size(), findex);
}

bool LuaUINavigationMenu::IsExpandFItem(int32_t findex) const {
  CheckGroup(findex);
  return areOpen[findex];
}

void LuaUINavigationMenu::ExpandFItems(int32_t findex) {
  CheckGroup(findex);
  const bool isOpen = areOpen[findex];
  if (onlyOneExpands) areOpen.assign(areOpen.size(), false);
  areOpen[findex] = !isOpen;
  UpdateLayout();
}

void LuaUINavigationMenu::UpdateLayout() {
  if (!content) return;  // it was never on show, or is gone
  const float between = static_cast<float>(cells.padding.top) + cells.rowGap;  // two rows
  Vector2 place{static_cast<float>(cells.padding.left) + cells.columnGap, between};
  Vector2 size;
  const auto put = [&](SceneObject& entry, float step) {
    const Vector2 end = cells.Put(entry, place);
    place.y += step;
    size = {std::max(size.x, end.x), std::max(size.y, end.y + step)};  // a row of room stays below the last
  };
  const std::vector<Item>* lastOpen = nullptr;
  for (size_t group = 0; group < heads.size(); ++group) {
    if (heads[group] && heads[group]->IsVisible()) put(heads[group]->GetOwner(), first.height + between);
    if (group >= members.size()) continue;
    const bool isOpen = areOpen[group];
    for (const Item& item : members[group]) {
      if (!item) continue;
      SceneObject& entry = item->GetOwner();
      if (!isOpen) {
        ui::ItemMaker::PutOutOfSight(entry);
        continue;
      }
      if (entry.GetTransform().GetLocalScale() != Vector3::One)
        entry.GetTransform().SetLocalScale(Vector3::One);
      put(entry, second.height + between);
      lastOpen = &members[group];
    }
  }
  PutBackground(lastOpen);
  if (content) content->SetSize(size);
  EventDispatcher::TriggerEvent(ListEvents::Instance().UpdateScrollViewBar);
}

void LuaUINavigationMenu::PutBackground(const std::vector<Item>* group) {
  if (!background) return;
  if (group) {
    const auto isThere = [](const Item& item) { return static_cast<bool>(item); };
    const UiRect& upper = *(*std::ranges::find_if(*group, isThere))->GetRect();
    const auto rows = static_cast<float>(std::ranges::count_if(*group, isThere));
    const float height = rows * upper.GetRect().height + (rows - 1) * cells.rowGap;
    Transform& transform = background->GetTransform();
    const float top = upper.GetTransform().GetLocalPosition().y + ui::GetWayToFormerPivot(upper).y;
    transform.SetLocalPosition({transform.GetLocalPosition().x, top, 0});
    background->SetSize({background->GetRect().width, height});
  }
  if (background) background->GetOwner().SetActive(group != nullptr);
}

void LuaUINavigationMenu::SelectFItem(int32_t findex) {
  CheckGroup(findex);
  if (heads[findex]) OnFItemClicked(heads[findex], {findex});
}

std::optional<std::vector<int32_t>> LuaUINavigationMenu::GetSelectedIndex() const {
  const Item item = selection.Get().As<LuaUINavigationMenuItem>();
  return item ? std::optional(item->GetIndices()) : std::nullopt;
}

// Scripts may fill the menu anew here. Then the new group of that index opens.
void LuaUINavigationMenu::OnFItemClicked(Item item, std::vector<int32_t> index) {
  onFItemClicked.Raise(this, item);
  if (!Has(item)) return;
  ui::Guard(*this, [&] { CallFunction("OnFirstLevelMenuItemClicked", item->luaTable()); });
  const int32_t findex = index.front();
  if (!IsAlive() || findex >= std::ssize(heads)) return;
  if (expandsByClick) ExpandFItems(findex);
  if (IsAlive()) onSelectedFIndexChanged.Raise(this, index);
}

void LuaUINavigationMenu::OnSItemClicked(Item item, std::vector<int32_t> index) {
  const auto has = [this](Ref<LuaUIListItem> one) { return Has(one); };
  const auto tell = [&] {
    onSItemClicked.Raise(this, item);
    if (!Has(item)) return;
    ui::Guard(*this, [&] { CallFunction("OnSecondLevelMenuItemClicked", item->luaTable()); });
  };
  if (selection.Click(item, has, tell)) onSelectedSIndexChanged.Raise(this, index);
}

bool LuaUINavigationMenu::Has(Ref<LuaUIListItem> item) const {
  const auto isIn = [&](const std::vector<Item>& items) {
    return std::ranges::find(items, item.As<LuaUINavigationMenuItem>()) != items.end();
  };
  return IsAlive() && item && (isIn(heads) || std::ranges::any_of(members, isIn));
}
