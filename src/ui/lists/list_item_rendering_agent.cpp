#include "ui/lists/list_item_rendering_agent.h"

#include <utility>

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
  if (hasMoved) Look();
  if (!isInView || !Item || !Item->IsDataDirty) return;
  RunLogged([this] { return Item->Describe(); }, [this] { Item->DoRefreshData(); });
  if (Item) Item->IsDataDirty = false;
}

// The content hangs on the upper left corner of the window, and the entry on that of the content.
void ListItemRenderingAgent::Look() {
  const Ref<SceneObject> parent = GetOwner().GetParent();
  const UiRect* const list = parent ? UiRect::On(*parent) : nullptr;
  const UiRect* const entry = UiRect::On(GetOwner());
  if (!boundary || !list || !entry) return;

  const Vector2 corner = list->GetAnchoredPosition() + entry->GetAnchoredPosition();
  const Vector2 window = boundary->GetRect().Size(), size = entry->GetRect().Size();
  // Only who asks for a place in the world hears of the next move. That costs more than a look, so it waits
  // until the list rests.
  if (std::exchange(lastCorner, corner) == corner) {
    GetTransform().GetWorldPlacement();
    hasMoved = false;
  }
  const bool wasInView = std::exchange(isInView, corner.x < window.x && corner.y > -window.y &&
                                                     corner.x + size.x > 0 && corner.y - size.y < 0);
  if (isInView != wasInView) IncludeInRendering(isInView);
}

void ListItemRenderingAgent::IncludeInRendering(bool visible) {
  if (!content) return;
  content->GetTransform().SetLocalScale(visible ? Vector3::One : HIDE_SCALE);
  if (Item) Item->CallVisible(visible);
}
