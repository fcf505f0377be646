#pragma once

#include <string_view>

#include "platform/core/delegate.h"
#include "platform/ui/pointer.h"
#include "ui/widgets/lua_ui_component.h"

// Tells its table of presses, clicks and drags on its area, each with the pointer.
class LuaUIPointableDragable final : public LuaUIComponent,
                                     public platform::PressHandler,
                                     public platform::ClickHandler,
                                     public platform::DragHandler {
 public:
  using Pointer = platform::Pointer;
  using PointerAction = platform::Action<const Pointer&>;

  void OnPressed(const Pointer& pointer) override;
  void OnReleased(const Pointer& pointer) override;
  void OnClicked(const Pointer& pointer) override;
  void OnDragged(const Pointer& pointer) override;
  void OnDragBegan(const Pointer& pointer) override;
  void OnDragEnded(const Pointer& pointer) override;

  // These hear of drags before the table does.
  PointerAction onDragEvent;
  PointerAction onBeginDragEvent;
  PointerAction onEndDragEvent;
};
