#pragma once

#include "platform/controls/button.h"
#include "ui/controls/control_hooks.h"

// The button of the game's layouts.
class ButtonWrapper : public platform::Button {
 public:
  static inline ui::SoundHook ClickSound{"ButtonWrapper.ClickSound", ui::WhenUnset::StaySilent};
};
