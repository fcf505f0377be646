#include "ui/lists/list_item_rendering_agent.h"

#include "foundation/text/a10001.h"
#include "ui/controls/pieces/guard.h"

using namespace platform;

namespace {
struct AgentNames : foundation::Names<AgentNames> {
  const std::string Container_content = Text(11028);
};
}  // namespace

void ListItemRenderingAgent::Serve(LuaUIListItem& entry, UiRect& window) {
  SetBoundary(window);
  Item = entry;
  entry.renderingAgent = *this;
}

void ListItemRenderingAgent::OnCreated() {
  content = GetOwner().FindChild(AgentNames::Instance().Container_content);
}

void ListItemRenderingAgent::RefreshItem() {
  if (!Item || !Item->IsDataDirty) return;
  ui::Guard(*Item, [this] { Item->DoRefreshData(); });
  if (Item) Item->IsDataDirty = false;
}

void ListItemRenderingAgent::IncludeInRendering(bool visible) {
  if (!content) return;
  content->GetTransform().SetLocalScale(visible ? Vector3::One : HIDE_SCALE);
  if (Item) Item->CallVisible(visible);
}
