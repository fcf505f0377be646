#include "ui/lists/lua_ui_list.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <ranges>
#include <utility>
#include <vector>

#include "audio/sound_manager.h"
#include "foundation/events/event_dispatcher.h"
#include "foundation/events/event_names.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/engine_prop_utils.h"
#include "foundation/text/a10001.h"
#include "platform/controls/scroll_rect.h"
#include "ui/controls/pieces/guard.h"
#include "ui/lists/list_item_rendering_agent.h"
#include "ui/lists/list_items.h"

using namespace platform;

namespace {
struct ListNames : foundation::Names<ListNames> {
  const std::string OnAllItemCreated = Text(20171);
  const std::string strOnItemClicked = Text(20173);
};
}  // namespace

void LuaUIList::SetUp() {
  const Ref<SceneObject> item = ui::FindTemplate(GetOwner(), "item");
  InitItemTemplate(*item);
  cells.size = UiRect::Of(*item).GetRect().Size();
  itemTemplate = item;
}

void LuaUIList::InitItemTemplate(SceneObject& item) { ui::HangOnUpperLeft(UiRect::Of(item)); }

void LuaUIList::SetDirection(LuaUIListDirection direction, int32_t leftToRightCount, int32_t topToDownCount) {
  cells.SetDirection(direction, leftToRightCount, topToDownCount);
}

void LuaUIList::SetLength(int32_t len, int32_t countPerFrame) {
  if (len < 0) throw Error("\"{}\" cannot have {} entries", GetOwner().GetName(), len);
  const ui::ItemRun run = StopCreateItem();
  if (!run) return;

  length = len;
  ui::DropDestroyed(items);
  const int32_t surplus = GetCount() - len;
  if (surplus > 0) RemoveItemRange(len, surplus);
  if (surplus >= 0 || MakeItems(run, -surplus, countPerFrame)) FinishLength(run);
}

bool LuaUIList::MakeItems(ui::ItemRun run, int32_t count, int32_t countPerFrame) {
  missing = count;
  isCreating = true;
  if (countPerFrame > 0 && GetOwner().IsActiveInTree()) {
    CreateOverFrames(run, countPerFrame);
    return false;
  }
  while (run && missing > 0) MakeItem(run);
  return EndCreation(run);
}

void LuaUIList::CreateItems(ui::ItemRun run) {
  int32_t made = 0;
  while (run && missing > 0) {
    if (MakeItem(run) || !run) continue;  // one that was in use before costs little
    UpdateItemListLayoutByIndex(GetCount() - 1);
    if (++made == itemsPerFrame) return;
  }
  if (run) SetAllItemDirty();  // before the layout, since entries may take the sizes of their data
  if (EndCreation(run)) TellOfItems();
}

bool LuaUIList::MakeItem(ui::ItemRun run) try {
  --missing;
  return AddItem(false);
} catch (...) {
  if (run) StopCreateItem();
  throw;
}

bool LuaUIList::EndCreation(ui::ItemRun run) {
  if (run) UpdateItemListLayout();
  if (run) isCreating = false;
  return static_cast<bool>(run);
}

void LuaUIList::FinishLength(ui::ItemRun run) {
  if (run) SetAllItemDirty();
  if (run) TellOfItems();
}

void LuaUIList::TellOfItems() {
  ui::Guard(*this, [this] { CallFunction(ListNames::Instance().OnAllItemCreated); });
}

ui::ItemRun LuaUIList::StopCreateItem() {
  const ui::ItemRun run = runs.Begin(*this);
  if (!std::exchange(isCreating, false)) return run;
  UpdateItemListLayout();
  if (run) SetAllItemDirty();
  return run;
}

// All that scripts hear comes first. Only then the entry joins the list, which they may have changed.
bool LuaUIList::AddItemAt(int32_t index, bool layoutImmediately) {
  ui::CheckPlace(items, index, GetOwner());
  if (int64_t{OffsetItemCount()} + GetCount() >= std::numeric_limits<int32_t>::max())
    throw Error("\"{}\" has no index left for another entry", GetOwner().GetName());
  const ui::ItemRun run = runs.Present(*this);
  const Ref<LuaUIListItem> item = CreateItemEx();
  const bool isReused = item && item->fromPool;
  if (item) Introduce(item, index);
  if (!run && item) Dismiss(item);  // the new run has made as many as it needs
  if (!run || !item) return false;

  Take(*item, std::min(index, GetCount()));
  if (layoutImmediately) UpdateItemListLayout();
  return isReused;
}

Ref<LuaUIListItem> LuaUIList::CreateItemEx() {
  const Ref<LuaUIListItem> item = CreateItemOf(typeid(LuaUIListItem));
  if (item && !item->fromPool) item->animType = animationOfNew;
  return item;
}

Ref<LuaUIListItem> LuaUIList::CreateItemOf(const std::type_info& itemClass) {
  return maker.Make(itemTemplate, GetOwner(), itemClass, luaItemType);
}

void LuaUIList::Introduce(Ref<LuaUIListItem> item, int32_t index) {
  item->GetTransform().SetLocalScale(Vector3::One);
  item->SetVisible(true);
  if (!item) return;
  Number(*item, OffsetItemCount() + index);
  ui::Guard(*item, [&] { item->SetBelongList(luaTable()); });
}

void LuaUIList::Take(LuaUIListItem& item, int32_t index) {
  item.SetDataDirty();
  items.insert(items.begin() + index, item);
  item.onClick.AddListener<&LuaUIList::OnItemClicked>(this);
  if (!isItemAddRenderingAgent) return;
  const Ref<ListItemRenderingAgent> agent = GetOrAddAgent(item);
  agent->Serve(item, *window);
}

Ref<ListItemRenderingAgent> LuaUIList::GetOrAddAgent(LuaUIListItem& item) {
  return item.GetOwner().GetOrAdd<ListItemRenderingAgent>();
}

void LuaUIList::Number(LuaUIListItem& item, int32_t index) {
  item.Index = index;
  item.SetItemName(fmt::format("{}{}", ITEM_PREFIX, index));
}

void LuaUIList::RemoveItemRange(int32_t start, int32_t count) {
  TakeAway(start, count);
  UpdateItemListLayout();
}

void LuaUIList::TakeAway(int32_t start, int32_t count) {
  const auto leaving = ui::TakeOut(items, start, count, GetOwner());
  for (const Ref<LuaUIListItem>& item : leaving | std::views::reverse) Dismiss(item);
}

void LuaUIList::Dismiss(Ref<LuaUIListItem> item) {
  selection.Forget(item);
  if (item) ReleaseItemEx(*item);
}

void LuaUIList::RemoveAll() {
  runs.Begin(*this);  // so that no more come
  isCreating = false;
  length = 0;
  RemoveItemRange(0, GetCount());
}

Ref<LuaUIListItem> LuaUIList::ItemAt(int32_t index) const {
  return index >= 0 && index < GetCount() ? items[index] : nullptr;
}

LuaTableRef LuaUIList::GetItem(int32_t index) const {
  const Ref<LuaUIListItem> item = ItemAt(index);
  if (item) return item->luaTable();
  if (EnginePropUtils::Instance().IsEditor)
    LoggerHelper::Error("UIList GetItem index out of range, list.Count = {0}, index = {1}, from: {2}",
                        GetCount(), index, GetOwner().GetName());
  return {};
}

void LuaUIList::SetAllItemDirty() {
  for (const Ref<LuaUIListItem>& item : items) {
    if (item) item->SetDataDirty();
  }
}

void LuaUIList::RefreshAllItemData() {
  for (const Ref<LuaUIListItem>& item : std::vector(items)) {
    if (item) ui::Guard(*item, [&] { item->DoRefreshData(); });
  }
}

void LuaUIList::SetListItemRenderingAgent(bool enable) {
  for (const Ref<LuaUIListItem>& item : items) {
    if (item && item->renderingAgent) item->renderingAgent->SetEnabled(enable);
  }
}

void LuaUIList::UpdateItemListLayout() {
  if (!content) return;  // it was never on show, or is gone
  SetContentSize(ui::LayOut(items, OffsetItemCount(), [this](LuaUIListItem& item, int32_t cell) {
    return Put(item, cell, cells.GetPlace(cell));
  }));
  TellScrollViews();
}

void LuaUIList::UpdateItemListLayoutByIndex(int32_t index) {
  PlaceNewItem(index);
  TellScrollViews();
}

void LuaUIList::PlaceNewItem(int32_t index) {
  const Ref<LuaUIListItem> item = ItemAt(index);
  if (!item) return;
  const int32_t cell = OffsetItemCount() + index;
  const Vector2 end = item->IsVisible() ? Put(*item, cell, cells.GetPlace(cell)) : Vector2();
  if (index % itemsPerFrame == 0) SetContentSize({std::max(end.x, 0.0f), std::max(end.y, 0.0f)});
}

void LuaUIList::TellScrollViews() {
  EventDispatcher::TriggerEvent(ListEvents::Instance().UpdateScrollViewBar);
}

Vector2 LuaUIList::Put(LuaUIListItem& item, int32_t index, Vector2 place) {
  if (item.Index != index) Number(item, index);
  return cells.Put(item.GetOwner(), place);
}

void LuaUIList::MoveToTop() {
  if (!items.empty()) MoveTo({content->GetAnchoredPosition().x, 0});
}

void LuaUIList::MoveToBottom() {
  if (!items.empty()) MoveTo(GetBottom());
}

// Ends a glide, which would carry the content on.
void LuaUIList::MoveTo(Vector2 place) {
  content->SetAnchoredPosition(place);
  const Ref<ScrollRect> view = GetOwner().GetInParents<ScrollRect>();
  if (view && view->content == GetOwner()) view->velocity = {};
}

bool LuaUIList::InBottom() const {
  constexpr float Near = 5;
  return Length(content->GetAnchoredPosition() - GetBottom()) < Near;
}

// Where the content lies when its last entry ends with the window.
Vector2 LuaUIList::GetBottom() const {
  const float x = content->GetAnchoredPosition().x, height = window->GetRect().height;
  if (items.empty() || !items.back() || content->GetRect().height <= height) return {x, 0};
  const UiRect& last = *items.back()->GetRect();
  const float top = last.GetAnchoredPosition().y + ui::GetWayToFormerPivot(last).y;
  return {x, std::abs(top) + last.GetRect().height - height};
}

// A click ends with its entry, or once that shows other data.
void LuaUIList::OnItemClicked(Ref<LuaUIListItem> item, int32_t index) {
  const int32_t formerIndex = GetSelectedIndex();
  const auto has = [&](Ref<LuaUIListItem> one) {
    return Has(one) && StillShows(*one, one == item ? index : formerIndex);
  };
  if (!has(item)) return;
  const auto tell = [&] {
    onItemClicked.Raise(this, item);
    if (!has(item)) return;
    if (clickSoundId > 0) SoundManager::GetInstance().PlaySound(clickSoundId, false);
    ui::Guard(*this, [&] { CallFunction(ListNames::Instance().strOnItemClicked, item->luaTable()); });
  };
  if (selection.Click(item, has, tell)) onSelectedIndexChanged.Raise(this, GetSelectedIndex());
}

bool LuaUIList::Has(Ref<LuaUIListItem> item) const {
  return IsAlive() && item && std::ranges::find(items, item) != items.end();
}
