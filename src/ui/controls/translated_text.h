#pragma once

#include "platform/text/label.h"
#include "ui/controls/control_hooks.h"

namespace ui {
constexpr int32_t NoLanguageId = -1;

// Gives the label the text of that row, if there is an id and a language table.
inline void Translate(platform::Label& label, int32_t langId) {
  if (langId != NoLanguageId && GetText.IsSet()) label.SetText(GetText(langId));
}
}  // namespace ui
