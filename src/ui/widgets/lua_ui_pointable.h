#pragma once

#include "platform/ui/pointer.h"
#include "ui/widgets/lua_ui_component.h"

// Tells its table of presses on its area, each with the pointer.
class LuaUIPointable final : public LuaUIComponent, public platform::PressHandler {
 public:
  void OnPressed(const platform::Pointer& pointer) override;
  void OnReleased(const platform::Pointer& pointer) override;
  // The table hears of a press and a release, without a pointer.
  void SimulateClick();
};
