#pragma once

#include "platform/scene/component.h"

// Moves what lies right at the left or the right edge of the screen inward, off the screen's cutout.
class XCutoutAdapter final : public platform::Component {
 private:
  void OnEnabled() override;
};
