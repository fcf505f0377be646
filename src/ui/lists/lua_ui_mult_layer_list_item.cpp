#include "ui/lists/lua_ui_mult_layer_list_item.h"

#include "foundation/log/logger_helper.h"

using namespace platform;

namespace {
// At its place in the world, but in its own size: under a finger the entry may be larger than usual.
void Hang(SceneObject& layer, const Ref<SceneObject>& parent) {
  const Vector3 scale = layer.GetTransform().GetLocalScale();
  layer.SetParent(parent, Keep::World);
  layer.GetTransform().SetLocalScale(scale);
}
}  // namespace

std::string LuaUIMultLayerListItem::GetLayerPath(size_t index) { return fmt::format("item_Layer{}", index); }

void LuaUIMultLayerListItem::OnCreated() {
  while (const Ref<SceneObject> layer = GetOwner().FindChild(GetLayerPath(layers.size())))
    layers.push_back(layer);
  LuaUIListItem::OnCreated();
}

void LuaUIMultLayerListItem::OnDestroyed() {
  LuaUIListItem::OnDestroyed();
  for (const Ref<SceneObject>& layer : layers) Destroy(layer);
}

void LuaUIMultLayerListItem::PackUpItem() {
  isExtended = false;
  for (const Ref<SceneObject>& layer : layers) {
    if (layer) Hang(*layer, GetOwner());
  }
}

void LuaUIMultLayerListItem::ActiveItem(const Layers& listLayer) {
  if (layers.size() > listLayer.size()) {
    LoggerHelper::Error("{0} has {1} layers, and its list only {2}. The others stay in the entry.",
                        GetOwner().GetName(), layers.size(), listLayer.size());
    PackUpItem();
    layers.resize(listLayer.size());
  }
  isExtended = true;
  for (size_t i = 0; i < layers.size(); ++i) {
    const Ref<SceneObject> layer = layers[i], place = listLayer[i];
    if (!layer || !place || layer->GetParent() == place) continue;
    layer->GetTransform().SetLocalPosition({});
    Hang(*layer, place);
  }
}

void LuaUIMultLayerListItem::SetGroupLocalPostion(float x, float y, float z) {
  for (const Ref<SceneObject>& layer : layers) {
    if (layer) layer->GetTransform().SetLocalPosition({x, y, z});
  }
  GetTransform().SetLocalPosition({x, y, z});
}

void LuaUIMultLayerListItem::SetItemName(std::string_view name) {
  LuaUIListItem::SetItemName(name);
  for (size_t i = 0; i < layers.size(); ++i) {
    if (layers[i]) layers[i]->SetName(fmt::format("{}_Layer{}", name, i));
  }
}

Ref<SceneObject> LuaUIMultLayerListItem::GetLayerByIndex(int32_t index) const {
  if (index < 0 || index >= std::ssize(layers))
    throw Error("\"{}\" has {} layers, and none at {}", GetOwner().GetName(), layers.size(), index);
  return layers[index];
}

// The layers go first, since the entry's own object may call scripts.
void LuaUIMultLayerListItem::SetVisible(bool on) {
  for (const Ref<SceneObject>& layer : layers) {
    if (layer) layer->SetActive(on);
  }
  LuaUIListItem::SetVisible(on);
}
