#pragma once

#include "platform/ui/ui_rect.h"
#include "ui/lists/lua_ui_list_item.h"

// Spares the work for entries that nobody sees: while its entry is out of the window of the list, what that
// shows is scaled to nothing, and the entry refreshes only in view.
class ListItemRenderingAgent : public platform::Component {
 public:
  static constexpr platform::Vector3 HIDE_SCALE{0, 1, 1};

  void SetBoundary(platform::UiRect& window) { boundary = window; }

  platform::Ref<LuaUIListItem> Item;
  bool Visible = true;  // the entry was in view when somebody last looked

 protected:
  void OnCreated() override { InitComponent(); }
  void OnLateFrame() override;

  virtual void InitComponent();
  // The entry has come into view, or left it.
  virtual void IncludeInRendering(bool visible);

 private:
  bool IsInView() const;

  platform::Ref<platform::UiRect> boundary;
  platform::Ref<platform::SceneObject> content;  // what is hidden; an entry may have none
};
