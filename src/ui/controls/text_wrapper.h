#pragma once

#include "ui/controls/control_hooks.h"

// The text of the game's layouts. So far only its hooks.
struct TextWrapper {
  static inline ui::AssetHook GetFont{"TextWrapper.GetFont", ui::WhenUnset::StaySilent};
  static inline ui::LanguageHook GetLanguage{"TextWrapper.GetLanguage", ui::WhenUnset::StaySilent};
};
