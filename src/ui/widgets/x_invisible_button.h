#pragma once

#include "platform/controls/button.h"
#include "ui/widgets/x_button_hit_area.h"

// A button that fingers meet even if nothing shows on its object.
class XInvisibleButton final : public platform::Button {
 private:
  void OnCreated() override {
    Button::OnCreated();
    if (!GetOwner().Get<platform::Graphic>()) GetOwner().Add<XButtonHitArea>();
  }
};
