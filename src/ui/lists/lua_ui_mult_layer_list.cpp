#include "ui/lists/lua_ui_mult_layer_list.h"

#include "ui/lists/mult_layer_list_item_render_agent.h"

using namespace platform;

namespace {
// The list makes all its entries itself.
LuaUIMultLayerListItem& InLayers(LuaUIListItem& item) { return static_cast<LuaUIMultLayerListItem&>(item); }
}  // namespace

void LuaUIMultLayerList::InitItemTemplate(SceneObject& item) {
  while (item.FindChild(LuaUIMultLayerListItem::GetLayerPath(listLayer.size()))) {
    const Ref<SceneObject> layer =
        SceneObject::Create(fmt::format("ListContentLayer_{}", listLayer.size()), GetOwner());
    ui::HangOnUpperLeft(UiRect::Of(*layer));
    listLayer.push_back(layer);
  }
}

void LuaUIMultLayerList::OnDestroyed() {
  for (const Ref<SceneObject>& layer : listLayer) Destroy(layer);
  LuaUIList::OnDestroyed();
}

Ref<LuaUIListItem> LuaUIMultLayerList::CreateItemEx() {
  const Ref<LuaUIListItem> item = CreateItemOf(typeid(LuaUIMultLayerListItem));
  if (item && item->renderingAgent) item->renderingAgent->SetEnabled(true);
  return item;
}

// The agent rests until the entry is used again. Else the entry would show once its old place is in view.
void LuaUIMultLayerList::ReleaseItemEx(LuaUIListItem& item) {
  InLayers(item).PackUpItem();
  if (item.renderingAgent) item.renderingAgent->SetEnabled(false);
  LuaUIList::ReleaseItemEx(item);
}

Ref<ListItemRenderingAgent> LuaUIMultLayerList::GetOrAddAgent(LuaUIListItem& item) {
  return item.GetOwner().GetOrAdd<MultLayerListItemRenderAgent>();
}

// The layers lie by the pivot of the entry, as it was before the entry became a button.
Vector2 LuaUIMultLayerList::Put(LuaUIListItem& item, int32_t index, Vector2 place) {
  const Vector2 end = LuaUIList::Put(item, index, place), way = ui::GetWayToFormerPivot(*item.GetRect());
  const Vector3 position = item.GetTransform().GetLocalPosition();
  InLayers(item).ActiveItem(listLayer);
  InLayers(item).SetGroupLocalPostion(position.x + way.x, position.y + way.y, 0);
  item.GetTransform().SetLocalPosition(position);
  return end;
}

void LuaUIMultLayerList::SetContentSize(Vector2 size) {
  LuaUIList::SetContentSize(size);
  for (const Ref<SceneObject>& layer : listLayer) {
    if (!layer) continue;
    UiRect::Of(*layer).SetSize(size);
    layer->GetTransform().SetLocalPosition({});
  }
}
