#pragma once

#include "platform/ui/ui_rect.h"
#include "ui/lists/lua_ui_list_item.h"

// Spares the work for entries that nobody sees: while its entry is out of the window of the list, what that
// shows is scaled to nothing, and the entry refreshes only in view. At rest it costs next to nothing.
class ListItemRenderingAgent : public platform::Component {
 public:
  static constexpr platform::Vector3 HIDE_SCALE{0, 1, 1};

  void SetBoundary(platform::UiRect& window) { boundary = window; }
  // Whether the entry was in view in the last frame. A new one counts as in view.
  bool IsVisible() const { return isInView; }

  platform::Ref<LuaUIListItem> Item;

 protected:
  void OnCreated() override { InitComponent(); }
  void OnLateFrame() override;

  virtual void InitComponent();
  // The entry has come into view, or left it.
  virtual void IncludeInRendering(bool visible);

 private:
  void OnMoved() final { hasMoved = true; }  // also if the list or the window has
  void Look();

  platform::Ref<platform::UiRect> boundary;
  platform::Ref<platform::SceneObject> content;  // what is hidden; an entry may have none
  bool isInView = true;
  bool hasMoved = true;  // and maybe still does
  platform::Vector2 lastCorner;
};
