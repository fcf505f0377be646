#include "ui/lists/x_list.h"

#include <fmt/format.h>

#include <ranges>
#include <utility>

#include "platform/core/waits.h"
#include "platform/ui/ui_rect.h"
#include "ui/lists/list_items.h"
#include "ui/lists/rendering_agent.h"

using namespace platform;

// A panel may fill the list before that has its turn to be shown.
SceneObject& XList::GetTemplate() {
  if (itemTemplate) return *itemTemplate;
  const Ref<SceneObject> item = ui::FindTemplate(GetOwner(), KComponentUtil::ITEM_NAME);
  cells.size = UiRect::Of(*item).GetSizeDelta();
  itemTemplate = item;
  return *item;
}

void XList::SetDataList(XListItemType type, std::vector<std::any> dataList, int32_t countPerFrame) {
  if (countPerFrame > 0) {
    Start(CreateItems(type, std::move(dataList), countPerFrame));
    return;
  }
  for (std::any& data : dataList) AddItem(type, std::move(data), false);
  DoLayout();
}

Routine<> XList::CreateItems(XListItemType type, std::vector<std::any> dataList, int32_t countPerFrame) {
  isExecutingCoroutine = true;
  for (size_t i = 0; i < dataList.size(); ++i) {
    AddItem(type, std::move(dataList[i]), false);
    const bool isLastOfFrame = (i + 1) % countPerFrame == 0 || i + 1 == dataList.size();
    if (!isLastOfFrame) continue;
    DoLayout();
    co_await NextFrame();
  }
  isExecutingCoroutine = false;
  onCoroutineEnd.Raise();
  if (IsAlive()) onAllItemCreated.Raise();
}

void XList::AddItem(XListItemType type, std::any data, bool layoutImmediately) {
  AddItemAt(type, std::move(data), static_cast<int32_t>(items.size()), layoutImmediately);
}

void XList::AddItemAt(XListItemType type, std::any data, int32_t index, bool layoutImmediately) {
  ui::CheckPlace(items, index, GetOwner());
  SceneObject& copy = *SceneObject::Copy(GetTemplate(), GetOwner());
  copy.GetTransform().SetLocalScale(Vector3::One);
  copy.SetActive(true);
  XListItemBase& item = type(copy);
  Number(item, index);
  item.SetData(std::move(data));

  items.insert(items.begin() + index, item);
  item.onClick.AddListener<&XList::OnItemClicked>(this);
  if (isItemAddRenderingAgent) {
    RenderingAgent& agent = *copy.Add<RenderingAgent>();
    agent.SetBoundary(UiRect::Of(*GetOwner().GetParent()));
    agent.Item = item;
  }
  if (layoutImmediately) DoLayout();
}

void XList::Number(XListItemBase& item, int32_t index) {
  item.Index = index;
  item.GetOwner().SetName(fmt::format("{}{}", KComponentUtil::ITEM_NAME_PREFIX, index));
}

void XList::RemoveItemRange(int32_t start, int32_t count) {
  const auto leaving = ui::TakeOut(items, start, count, GetOwner());
  for (const Ref<XListItemBase>& item : leaving | std::views::reverse) {
    if (item) Destroy(Ref(item->GetOwner()));
  }
  DoLayout();
}

void XList::DoLayout() {
  const Vector2 size = ui::LayOut(items, 0, [this](XListItemBase& item, int32_t cell) {
    if (item.Index != cell) Number(item, cell);
    return cells.Put(item.GetOwner(), cells.GetPlace(cell));
  });
  UiRect::Of(GetOwner()).SetSizeDelta(size);
}

void XList::SetSelectedIndex(int32_t index) {
  Select(index >= 0 && index < std::ssize(items) ? items[index] : nullptr);
}

void XList::Select(Ref<XListItemBase> item) {
  if (item == selected) return;
  const Ref<XListItemBase> former = std::exchange(selected, item);
  if (former) former->SetSelected(false);
  if (item) item->SetSelected(true);
}

void XList::OnItemClicked(Ref<XListItemBase> item, int32_t /*index*/) {
  const Ref<XListItemBase> former = selected;
  onItemClicked.Raise(this, item);
  if (!item || item == selected || selected != former) return;  // what a listener has chosen stays
  Select(item);
  onSelectedIndexChanged.Raise(this, GetSelectedIndex());
}
