#pragma once

#include <string_view>

#include "platform/core/delegate.h"
#include "platform/ui/pointer.h"
#include "ui/widgets/lua_ui_component.h"
#include "ui/widgets/pointer_methods.h"

// Tells its table of presses, clicks and drags on its area, each with the pointer.
class LuaUIPointableDragable final : public LuaUIComponent,
                                     public platform::PressHandler,
                                     public platform::ClickHandler,
                                     public platform::DragHandler {
 public:
  using Pointer = platform::Pointer;
  using PointerAction = platform::Action<const Pointer&>;
  using Methods = ui::PointerMethods;

  void OnPressed(const Pointer& pointer) override { CallFunction(Methods::Instance().pressed, pointer); }
  void OnReleased(const Pointer& pointer) override { CallFunction(Methods::Instance().released, pointer); }
  void OnClicked(const Pointer& pointer) override { CallFunction(Methods::Instance().clicked, pointer); }

  void OnDragBegan(const Pointer& pointer) override {
    Tell(onBeginDragEvent, Methods::Instance().dragBegan, pointer);
  }
  void OnDragged(const Pointer& pointer) override { Tell(onDragEvent, Methods::Instance().dragged, pointer); }
  void OnDragEnded(const Pointer& pointer) override {
    Tell(onEndDragEvent, Methods::Instance().dragEnded, pointer);
  }

  // These hear of drags before the table does.
  PointerAction onBeginDragEvent;
  PointerAction onDragEvent;
  PointerAction onEndDragEvent;

 private:
  void Tell(const PointerAction& listener, std::string_view method, const Pointer& pointer) {
    listener(pointer);
    CallFunction(method, pointer);
  }
};
