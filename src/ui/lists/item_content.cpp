#include "ui/lists/item_content.h"

#include "platform/core/waits.h"
#include "platform/scene/scene_object.h"
#include "ui/controls/pieces/guard.h"

namespace ui {
using platform::Routine, platform::UiRect;

void ItemContent::OnCreated() {
  Guard(*this, [this] {
    content = UiRect::Of(GetOwner());
    window = GetOwner().GetParent()->Require<UiRect>();
    HangOnUpperLeft(*content);
    content->SetAnchoredPosition({0, 0});
    SetUp();
  });
  LuaUIComponent::OnCreated();  // a widget that was hidden has its table by now, which may fill it
}

void ItemContent::OnEnabled() {
  if (isCreating && creation.IsDone()) creation = Start(GoOnCreating(runs.Present(*this)));
  LuaUIComponent::OnEnabled();
}

void ItemContent::SetPadding(int32_t top, int32_t right, int32_t bottom, int32_t left) {
  cells.padding = {top, right, bottom, left};
}

void ItemContent::SetGap(int32_t topToDownGap, int32_t leftToRightGap) {
  cells.rowGap = topToDownGap;
  cells.columnGap = leftToRightGap;
}

void ItemContent::CreateOverFrames(ItemRun run, int32_t countPerFrame) {
  itemsPerFrame = countPerFrame;
  creation = Start(GoOnCreating(run));
  Guard(*this, [&] { CreateItems(run); });
}

// Not at once: the widget may be hidden and shown from inside a call that it makes for an entry.
Routine<> ItemContent::GoOnCreating(ItemRun run) {
  co_await platform::NextFrame();
  while (run && isCreating) {
    CreateItems(run);
    co_await platform::NextFrame();
  }
}
}  // namespace ui
