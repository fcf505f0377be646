#pragma once

#include "ui/lists/lua_ui_list.h"
#include "ui/lists/lua_ui_mult_layer_list_item.h"

// A list that is drawn layer by layer instead of entry by entry, which saves draw calls. Its template says
// how many layers there are. What entries have beside them lies above all layers.
//
// The layout has to hang the template and its layers on their upper left corners; the list leaves that to it.
class LuaUIMultLayerList final : public LuaUIList {
 public:
  LuaUIMultLayerList() : LuaUIList(ui::ItemMaker::Waiting::InPlace) {}

 protected:
  void OnDestroyed() override;

  void InitItemTemplate(platform::SceneObject& item) override;
  platform::Ref<LuaUIListItem> CreateItemEx() override;
  void ReleaseItemEx(LuaUIListItem& item) override;
  platform::Ref<ListItemRenderingAgent> GetOrAddAgent(LuaUIListItem& item) override;

  void UpdateItemListLayoutByIndex(int32_t index) override { PlaceNewItem(index); }
  platform::Vector2 Put(LuaUIListItem& item, int32_t index, platform::Vector2 place) override;
  void SetContentSize(platform::Vector2 size) override;

 private:
  LuaUIMultLayerListItem::Layers listLayer;  // below each lie the layers of that number of all entries
};
