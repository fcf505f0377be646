#pragma once

#include "platform/ui/pointer.h"
#include "ui/widgets/lua_ui_component.h"
#include "ui/widgets/pointer_methods.h"

// Tells its table of presses on its area, each with the pointer.
class LuaUIPointable final : public LuaUIComponent, public platform::PressHandler {
 public:
  using Pointer = platform::Pointer;
  using Methods = ui::PointerMethods;

  void OnPressed(const Pointer& pointer) override { CallFunction(Methods::Instance().pressed, pointer); }
  void OnReleased(const Pointer& pointer) override { CallFunction(Methods::Instance().released, pointer); }

  // The table hears of a press and a release, without a pointer.
  void SimulateClick() {
    CallFunction(Methods::Instance().pressed);
    CallFunction(Methods::Instance().released);
  }
};
