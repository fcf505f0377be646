#include "ui/lists/lua_ui_list_item.h"

#include "foundation/log/logger_helper.h"
#include "foundation/text/a10001.h"
#include "platform/tween/position_tween.h"
#include "platform/ui/pointers.h"
#include "ui/lists/entry_methods.h"
#include "ui/lists/list_cells.h"
#include "ui/lists/list_item_rendering_agent.h"

using namespace platform;

namespace {
struct EntryNames : foundation::Names<EntryNames> {
  const std::string onVisiblCallBack = Text(20174);
  const std::string animFinished = Text(20175);
  const std::string item_root = Text(20176);
};
}  // namespace

void LuaUIListItem::CallVisible(bool visible) {
  if (needsVisibleCallBack) CallFunction(EntryNames::Instance().onVisiblCallBack, visible);
}

void LuaUIListItem::DoRefreshData() { CallFunction(ui::EntryMethods::Instance().refresh); }

void LuaUIListItem::SetBelongList(const LuaTableRef& belongList) {
  CallFunction(ui::EntryMethods::Instance().belongList, belongList);
}

void LuaUIListItem::SetItemSelected(bool value) {
  if (selectedLook) selectedLook->SetActive(value);
  if (unselectedLook) unselectedLook->SetActive(!value);
}

void LuaUIListItem::OnPressed(const Pointer& /*pointer*/) { Pointers::Instance().Select(GetOwner()); }

void LuaUIListItem::OnClicked(const Pointer& pointer) {
  if (!pointer.isDragging) SimulateClick();
}

void LuaUIListItem::OnCreated() {
  selectedLook = GetOwner().FindChild("Selected");
  unselectedLook = GetOwner().FindChild("UnSelected");
  SetItemSelected(IsSelected);  // it may have been chosen while it was hidden
  LuaUIComponent::OnCreated();
}

void LuaUIListItem::OnEnabled() {
  LuaUIComponent::OnEnabled();
  Show();
  if (IsAlive() && animType != ListItemAnimType::None) PlayAnimation();
}

void LuaUIListItem::OnDisabled() {
  LuaUIComponent::OnDisabled();
  Hide();
}

void LuaUIListItem::OnDestroyed() {
  LuaUIComponent::OnDestroyed();
  Dispose();
}

void LuaUIListItem::PlayAnimation() {
  if (!animatedPart) animatedPart = GetOwner().FindChild(EntryNames::Instance().item_root);
  if (!animatedPart)
    return LoggerHelper::Error("can't find 'item_root' in {0} for play anim!", GetOwner().GetName());

  // By the anchored position, for a button moves the pivot of the entry while this plays.
  UiRect& part = UiRect::Of(*animatedPart);
  const Vector3 local = animatedPart->GetTransform().GetLocalPosition();
  const Vector2 goal =
      part.GetAnchoredPosition() - Vector2{local.x, local.y} + ui::GetWayToFormerPivot(*GetRect());
  part.SetAnchoredPosition({0, -500 - 100.0f * Index});
  animatedPart->GetOrAdd<PositionTween>()->isAnchored = true;
  const auto tween = PositionTween::Begin(*animatedPart, 0.3f, {goal.x, goal.y, 0},
                                          Action<>::Of<&LuaUIListItem::TellAnimationEnd>(this));
  tween->delay = 0.02f * Index;
  tween->curve = TweenCurve::EaseIn;
}

void LuaUIListItem::TellAnimationEnd() { CallFunction(EntryNames::Instance().animFinished); }
