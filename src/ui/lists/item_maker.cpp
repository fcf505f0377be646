#include "ui/lists/item_maker.h"

#include <string>
#include <utility>

#include "platform/types/type_registry.h"
#include "ui/tween/tween_button_enlarge.h"

namespace ui {
using namespace platform;

Ref<LuaUIListItem> ItemMaker::Make(const Ref<SceneObject>& itemTemplate, SceneObject& parent,
                                   const std::type_info& itemClass, std::string_view luaClassName) {
  if (!itemTemplate)
    throw Error("\"{}\" has no template: it was never on show, or lacks that child", parent.GetName());
  while (keepsItems && !waiting.empty()) {
    const Ref<LuaUIListItem> item = waiting.front();
    waiting.pop_front();
    if (!item) continue;
    item->fromPool = true;
    if (place == Waiting::BelowObject) item->GetOwner().SetParent(parent, Keep::Local);
    return item;
  }

  const Ref<SceneObject> copy = SceneObject::Copy(*itemTemplate, parent);
  try {
    const Type& type = TypeRegistry::Instance().Get(itemClass);
    return LuaBehaviour::AddLuaBehaviour(*copy, type, luaClassName).As<LuaUIListItem>();
  } catch (...) {
    const Ref<LuaUIListItem> item = copy ? copy->Get<LuaUIListItem>() : nullptr;
    if (!item) {
      Destroy(copy);
      throw;
    }
    EngineLog::CurrentException(item->Describe());  // of its "__init__"
    return item;
  }
}

void ItemMaker::Release(LuaUIListItem& item) {
  SceneObject& object = item.GetOwner();
  if (!keepsItems) return Destroy(Ref(object));

  item.IsSelected = false;
  waiting.emplace_back(item);
  Park(object);
}

void ItemMaker::Park(SceneObject& object) const {
  if (const auto button = object.Get<TweenButtonEnlarge>()) button->Rest();  // a finger may be on it
  if (place == Waiting::BelowObject) return object.SetParent(parkingObject, Keep::Local);
  if (place == Waiting::OutOfSight) {
    PutOutOfSight(object);
  } else {
    object.GetTransform().SetLocalScale({0, 0, 0});
  }
  object.SetName(std::to_string(object.GetInstanceId()));
}

void ItemMaker::PutOutOfSight(SceneObject& object) {
  object.GetTransform().SetLocalPosition({1001, 1001, 0});
  object.GetTransform().SetLocalScale({0, 0, 0});
}

void ItemMaker::DestroyWaiting() {
  for (const Ref<LuaUIListItem>& item : std::exchange(waiting, {})) {
    if (item) Destroy(Ref(item->GetOwner()));
  }
}
}  // namespace ui
