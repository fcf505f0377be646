#pragma once

#include <cstdint>

#include "platform/text/label.h"

// Shows by a text whether a toggle is on. The layout names it among the listeners of that.
class VornToggle final : public platform::Component {
 public:
  void OnToggle(bool isOn) const {
    if (!text) return;
    text->SetColor(isOn ? txtColorOn : txtColorOff);
    text->SetFontSize(isOn ? txtSizeOn : txtSizeOff);
  }

  platform::Ref<platform::Label> text;
  platform::Color txtColorOn, txtColorOff;
  int32_t txtSizeOn = 0, txtSizeOff = 0;
};
