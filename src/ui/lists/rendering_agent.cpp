#include "ui/lists/rendering_agent.h"

#include <utility>

#include "platform/core/singleton.h"
#include "platform/ui/graphic.h"
#include "ui/controls/pieces/children_components_pool.h"

using namespace platform;

void RenderingAgent::IncludeInRendering(bool visible) {
  auto& pool = Singleton<ComponentListPool<Graphic>>();
  auto& graphics = pool.Get();
  GetOwner().GetAllInChildren(graphics);
  for (const Ref<Graphic>& graphic : graphics) visible ? graphic->SetAllDirty() : graphic->Clear();
  pool.Release(graphics);
}

void RenderingAgent::RefreshItem() {
  if (Item && std::exchange(Item->IsDataDirty, false)) Item->DoRefreshData();
}
