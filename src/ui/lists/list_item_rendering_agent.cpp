#include "ui/lists/list_item_rendering_agent.h"

#include "foundation/text/a10001.h"

using namespace platform;

namespace {
struct AgentNames : foundation::Names<AgentNames> {
  const std::string Container_content = Text(11028);
};
}  // namespace

void ListItemRenderingAgent::InitComponent() {
  content = GetOwner().FindChild(AgentNames::Instance().Container_content);
}

void ListItemRenderingAgent::OnLateFrame() {
  const bool isInView = IsInView();
  if (isInView != Visible) {
    Visible = isInView;
    IncludeInRendering(isInView);
  }
  if (!Visible || !Item || !Item->IsDataDirty) return;
  RunLogged([this] { return Item->Describe(); }, [this] { Item->DoRefreshData(); });
  if (Item) Item->IsDataDirty = false;
}

void ListItemRenderingAgent::IncludeInRendering(bool visible) {
  if (!content) return;
  content->GetTransform().SetLocalScale(visible ? Vector3::One : HIDE_SCALE);
  if (Item) Item->CallVisible(visible);
}

// The content hangs on the upper left corner of the window, and the entry on that of the content.
bool ListItemRenderingAgent::IsInView() const {
  const UiRect& entry = *UiRect::On(GetOwner());
  const UiRect& list = *UiRect::On(*GetOwner().GetParent());
  const Vector2 window = boundary->GetRect().Size(), size = entry.GetRect().Size();
  const Vector2 corner = list.GetAnchoredPosition() + entry.GetAnchoredPosition();
  return corner.x < window.x && corner.y > -window.y && corner.x + size.x > 0 && corner.y - size.y < 0;
}
