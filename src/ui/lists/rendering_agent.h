#pragma once

#include "ui/lists/list_agent.h"
#include "ui/lists/x_list_item_base.h"

// While its entry is out of the window of the list, nothing of that is drawn.
class RenderingAgent final : public ui::ListAgent {
 public:
  platform::Ref<XListItemBase> Item;

 protected:
  void OnEnabled() override { LookAnew(); }  // what is shown again is drawn, wherever it lies
  void IncludeInRendering(bool visible) override;
  void RefreshItem() override;
};
