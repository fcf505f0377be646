#pragma once

#include "ui/lists/list_agent.h"
#include "ui/lists/lua_ui_list_item.h"

// While its entry is out of the window of the list, what that shows is scaled to nothing.
class ListItemRenderingAgent : public ui::ListAgent {
 public:
  static constexpr platform::Vector3 HIDE_SCALE{0, 1, 1};

  // Begins with its entry, which shows in that window.
  void Serve(LuaUIListItem& entry, platform::UiRect& window);

  platform::Ref<LuaUIListItem> Item;

 protected:
  void OnCreated() override;
  void IncludeInRendering(bool visible) override;
  void RefreshItem() final;

 private:
  platform::Ref<platform::SceneObject> content;  // what is hidden; an entry may have none
};
