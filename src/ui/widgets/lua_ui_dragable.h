#pragma once

#include "platform/ui/pointer.h"
#include "ui/widgets/lua_ui_component.h"
#include "ui/widgets/pointer_methods.h"

// Tells its table of drags on its area, each with the pointer.
class LuaUIDragable final : public LuaUIComponent, public platform::DragHandler {
 public:
  using Pointer = platform::Pointer;
  using Methods = ui::PointerMethods;

  void OnDragBegan(const Pointer& pointer) override { CallFunction(Methods::Instance().dragBegan, pointer); }
  void OnDragged(const Pointer& pointer) override { CallFunction(Methods::Instance().dragged, pointer); }
  void OnDragEnded(const Pointer& pointer) override { CallFunction(Methods::Instance().dragEnded, pointer); }
};
