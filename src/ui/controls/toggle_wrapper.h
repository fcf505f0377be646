#pragma once

#include "ui/controls/control_hooks.h"

// The toggle of the game's layouts. So far only its hook.
struct ToggleWrapper {
  static inline ui::SoundHook ClickSound{"ToggleWrapper.ClickSound", ui::WhenUnset::StaySilent};
};
