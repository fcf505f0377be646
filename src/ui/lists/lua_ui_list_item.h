#pragma once

#include <cstdint>
#include <string_view>

#include "platform/ui/pointer.h"
#include "platform/ui/ui_rect.h"
#include "ui/lists/script_event.h"
#include "ui/widgets/lua_ui_component.h"

class ListItemRenderingAgent;

// How an entry comes on show when it is switched on.
enum class ListItemAnimType : int32_t { None = 0, DownToUp = 1 };

// An entry of a list or menu, which makes it from a template and binds it to a script's table. That shows the
// data, when the entry asks for it. Below its object may lie "Selected" and "UnSelected", of which one shows.
class LuaUIListItem : public LuaUIComponent, public platform::PressHandler, public platform::ClickHandler {
 public:
  // Has the table tell how the entry comes into view and leaves it.
  void SetNeedVisibleCallBack(bool flag) { needsVisibleCallBack = flag; }
  void CallVisible(bool visible);

  // A click without a pointer.
  void SimulateClick() { onClick.Raise(this, Index); }

  // Has the table refresh the entry when that is next in view, or now.
  void SetDataDirty() { IsDataDirty = true; }
  void DoRefreshData();

  void SetBelongList(const platform::LuaTableRef& belongList);
  // Changes only the look. `IsSelected` is the owner's.
  void SetItemSelected(bool value);

  // For derived classes: it was switched on or off, or it leaves its list for good.
  virtual void Show() {}
  virtual void Hide() {}
  virtual void Dispose() {}

  virtual void SetItemName(std::string_view name) { GetOwner().SetName(name); }
  platform::Ref<platform::UiRect> GetRect() const { return platform::UiRect::On(GetOwner()); }

  void OnPressed(const platform::Pointer& pointer) override;
  void OnClicked(const platform::Pointer& pointer) override;

  ui::ScriptEvent<platform::Ref<LuaUIListItem>, int32_t> onClick;  // with the index
  platform::Ref<ListItemRenderingAgent> renderingAgent;
  ListItemAnimType animType = ListItemAnimType::None;
  int32_t Index = 0;
  int32_t ID = 0;  // free for the scripts
  bool IsSelected = false;
  bool IsDataDirty = false;
  bool fromPool = false;  // it has been in use before

 protected:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnDestroyed() override;

 private:
  void PlayAnimation();
  void TellAnimationEnd();

  platform::Ref<platform::SceneObject> selectedLook, unselectedLook;
  platform::Ref<platform::SceneObject> animatedPart;  // found when it first plays
  bool needsVisibleCallBack = false;
};
