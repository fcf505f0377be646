#include "ui/lists/lua_ui_roller.h"

#include <utility>

#include "foundation/system/engine_prop_utils.h"
#include "foundation/text/a10001.h"
#include "platform/scene/scene_object.h"
#include "platform/types/type_registry.h"
#include "ui/controls/pieces/guard.h"
#include "ui/tween/pass.h"

using namespace platform;

namespace {
struct RollerNames : foundation::Names<RollerNames> {
  const std::string Container_Items = Text(20132);
};

Ref<LuaUIRollerItem> ItemOn(const Ref<SceneObject>& slot) {
  return slot ? slot->Get<LuaUIRollerItem>() : nullptr;
}
}  // namespace

void LuaUIRoller::OnCreated() {
  if (const Ref<SceneObject> container = GetOwner().FindChild(RollerNames::Instance().Container_Items))
    slots = container->GetChildren();
  LuaBehaviour::OnCreated();
}

void LuaUIRoller::SetItemType(std::string_view itemType, int32_t countPerFrame) {
  if (slots.empty())
    throw Error("\"{}\" has no places for items: it was never on show, or has none in a child \"{}\"",
                GetOwner().GetName(), RollerNames::Instance().Container_Items);
  luaItemType = itemType;
  itemsPerFrame = countPerFrame;
  isCreating = countPerFrame > 0 && GetOwner().IsActiveInTree();
  MakeItems(isCreating ? countPerFrame : static_cast<int32_t>(slots.size()));
}

// Makes so many, and starts if none was missing.
void LuaUIRoller::MakeItems(int32_t most) try {
  for (size_t i = 0; i < slots.size(); ++i) {
    const Ref<LuaUIRollerItem> item = ItemOn(slots[i]);
    if (!slots[i] || (item && item->luaTable())) continue;
    DestroyNow(item);  // without a table it came with a copy of another roller
    MakeItem(*slots[i]);
    if (!IsAlive() || --most == 0) return;
  }
  if (std::exchange(isCreating, false)) OnStart();
} catch (...) {
  isCreating = false;
  throw;
}

// An item whose "__init__" fails costs a line.
void LuaUIRoller::MakeItem(SceneObject& slot) {
  const Type& type = TypeRegistry::Instance().Get(typeid(LuaUIRollerItem));
  try {
    AddLuaBehaviour(slot, type, luaItemType);
  } catch (...) {
    if (!slot.Get<LuaUIRollerItem>()) throw;
    EngineLog::CurrentException(Describe());
  }
  const Ref<LuaUIRollerItem> item = slot.Get<LuaUIRollerItem>();
  if (item) ui::Guard(*this, [&] { item->SetBelongList(luaTable()); });
}

void LuaUIRoller::SetLength(int32_t count) {
  if (count < 0) throw Error("\"{}\" cannot have {} data", GetOwner().GetName(), count);
  if (!isCreating) TakeBack(HIDE_POSITION);
  length = count;
}

void LuaUIRoller::TakeBack(Vector3 place) {
  for (const Ref<SceneObject>& slot : slots) {
    const Ref<LuaUIRollerItem> item = ItemOn(slot);
    if (!item) continue;
    item->GetTransform().SetLocalPosition(place);
    item->Reset();
  }
  lastShowItem = nullptr;
}

void LuaUIRoller::SetFromToPos(Vector3 from, Vector3 to, float duration, float size, int32_t startCount) {
  if (!(duration > 0))
    throw Error("the items of \"{}\" cannot take {} s for their way", GetOwner().GetName(), duration);
  fromPos = from;
  toPos = to;
  speed = (to - from) / duration;
  itemSize = size;
  startItemCount = startCount;
}

void LuaUIRoller::OnStart() {
  if (isCreating) return;
  TakeBack(fromPos);
  isTweening = true;
  curIndex = 1;

  const ui::ItemRun run = runs.Begin(*this);
  const float spacing = itemSize * Sign2(toPos.x - fromPos.x);
  for (int32_t i = 1; run && i <= startItemCount; ++i) {
    const Ref<LuaUIRollerItem> item = FindFreeItem();
    if (!item) return;
    lastShowItem = item;
    SendOff(*item, fromPos + Vector3{i * spacing, 0, 0});
  }
}

Ref<LuaUIRollerItem> LuaUIRoller::GetItem() {
  const Ref<LuaUIRollerItem> item = FindFreeItem();
  if (item) SendOff(*item, fromPos);
  return item;
}

Ref<LuaUIRollerItem> LuaUIRoller::FindFreeItem() const {
  if (length == 0) return nullptr;
  for (const Ref<SceneObject>& slot : slots) {
    const Ref<LuaUIRollerItem> item = ItemOn(slot);
    if (item && !item->use) return item;
  }
  return nullptr;
}

// The script comes last, since it may start or destroy the roller.
void LuaUIRoller::SendOff(LuaUIRollerItem& item, Vector3 place) {
  item.onEnd = false;
  item.use = true;
  item.GetTransform().SetLocalPosition(place);
  item.Index = (curIndex - 1) % length + 1;
  curIndex = item.Index + 1;
  ui::Guard(item, [&] { item.DoRefreshData(); });
}

void LuaUIRoller::OnFrame() {
  if (isCreating) return MakeItems(itemsPerFrame);
  if (!isTweening || length == 0) return;
  if (!lastShowItem || HasRoomBehind(lastShowItem->GetTransform().GetLocalPosition())) {
    lastShowItem = FindFreeItem();
    if (lastShowItem) SendOff(*lastShowItem, fromPos);
  }
  const Vector3 step = speed * EnginePropUtils::Instance().deltaTime;
  for (const Ref<SceneObject>& slot : slots) {
    const Ref<LuaUIRollerItem> item = ItemOn(slot);
    if (item && item->use) Move(*item, step);
  }
}

bool LuaUIRoller::HasRoomBehind(Vector3 place) const {
  return (place.x - fromPos.x) * Sign2(toPos.x - fromPos.x) > itemSize;
}

void LuaUIRoller::Move(LuaUIRollerItem& item, Vector3 step) {
  Vector3 place = item.GetTransform().GetLocalPosition() + step;
  const auto isAhead = [&](float Vector3::*axis) {
    return ui::IsAhead(fromPos.*axis, toPos.*axis, place.*axis);
  };
  if (!isAhead(&Vector3::x) || !isAhead(&Vector3::y) || !isAhead(&Vector3::z)) item.onEnd = true;
  if (item.onEnd) {
    place = fromPos;
    item.use = false;
    // In a long frame the last item skips the place where it makes room.
    if (lastShowItem == &item && HasRoomBehind(toPos)) lastShowItem = nullptr;
  }
  item.GetTransform().SetLocalPosition(place);
}
