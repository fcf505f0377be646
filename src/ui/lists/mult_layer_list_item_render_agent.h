#pragma once

#include "ui/lists/list_item_rendering_agent.h"
#include "ui/lists/lua_ui_mult_layer_list_item.h"

// While its entry is out of the window of the list, that and its layers are scaled to nothing.
class MultLayerListItemRenderAgent final : public ListItemRenderingAgent {
 protected:
  // An entry that was in use before may have left its last place out of view.
  void OnEnabled() override {
    IncludeInRendering(true);
    LookAnew();
  }

  void IncludeInRendering(bool visible) override {
    const platform::Ref<LuaUIMultLayerListItem> item = GetOwner().Get<LuaUIMultLayerListItem>();
    if (!item) return;
    const platform::Vector3 scale = visible ? platform::Vector3::One : HIDE_SCALE;
    GetTransform().SetLocalScale(scale);
    for (const auto& layer : item->GetAllLayerItem()) {
      if (layer) layer->GetTransform().SetLocalScale(scale);
    }
  }
};
