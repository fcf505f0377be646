#pragma once

#include <cstdint>

#include "platform/ui/ui_rect.h"
#include "ui/lists/item_run.h"
#include "ui/lists/list_cells.h"
#include "ui/widgets/lua_ui_component.h"

namespace ui {
// The content of a scroll area, whose window is the parent. Scripts fill it with entries, which come at once
// or over frames. If it is hidden meanwhile, it goes on when it shows again.
//
// Scripts may change it from inside any call that they get. Who fills it last, has it.
class ItemContent : public LuaUIComponent {
 public:
  // These hold from the next layout on.
  void SetPadding(int32_t top, int32_t right, int32_t bottom, int32_t left);
  void SetGap(int32_t topToDownGap, int32_t leftToRightGap);
  const ListCells& GetCells() const { return cells; }

  bool isItemAddRenderingAgent = true;

 protected:
  void OnCreated() override;
  void OnEnabled() override;
  // Finds the templates.
  virtual void SetUp() = 0;

  // Calls `CreateItems` at once, and then once a frame while the widget is on show and `isCreating`.
  void CreateOverFrames(ItemRun run, int32_t countPerFrame);
  // Makes entries for one frame. Who has made the last one ends `isCreating`.
  virtual void CreateItems(ItemRun run) = 0;

  ItemRuns runs;
  ListCells cells;
  platform::Ref<platform::UiRect> content;  // null until it is on show
  platform::Ref<platform::UiRect> window;
  int32_t itemsPerFrame = 0;
  bool isCreating = false;

 private:
  platform::Routine<> GoOnCreating(ItemRun run);

  platform::RoutineHandle creation;  // ends when the widget is hidden
};
}  // namespace ui
