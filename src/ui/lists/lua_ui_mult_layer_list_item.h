#pragma once

#include <string_view>
#include <vector>

#include "ui/lists/lua_ui_list_item.h"

// An entry of a list in layers. Its children "item_Layer0", "item_Layer1" and so on are its layers, which
// leave it for the list's objects of these layers while it is laid out.
class LuaUIMultLayerListItem final : public LuaUIListItem {
 public:
  using Layers = std::vector<platform::Ref<platform::SceneObject>>;

  static std::string GetLayerPath(size_t index);

  // Takes the layers back into the entry.
  void PackUpItem();
  // Hangs each layer below the object of its number, at the place where the entry lies.
  void ActiveItem(const Layers& listLayer);
  // Of the entry and, seen from those objects, of its layers.
  void SetGroupLocalPostion(float x, float y, float z);
  // Names the layers after the entry, too.
  void SetItemName(std::string_view name) override;

  const Layers& GetAllLayerItem() const { return layers; }
  platform::Ref<platform::SceneObject> GetLayerByIndex(int32_t index) const;

  // With its layers, wherever they are.
  void SetVisible(bool on) override;

  bool isExtended = false;  // the layers are out

 protected:
  void OnCreated() override;
  void OnDestroyed() override;

 private:
  Layers layers;
};
