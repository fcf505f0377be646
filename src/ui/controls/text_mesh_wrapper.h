#pragma once

#include "ui/controls/control_hooks.h"

// The text with styles and pictures. So far only its hooks.
struct TextMeshWrapper {
  static inline ui::AssetHook GetFont{"TextMeshWrapper.GetFont", ui::WhenUnset::StaySilent};
  static inline ui::LanguageHook GetLanguage{"TextMeshWrapper.GetLanguage", ui::WhenUnset::StaySilent};
};
