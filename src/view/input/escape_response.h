#pragma once

#include "platform/scene/component.h"

// Tells the scripts of the back key. Outside an editor they hear of it once in half a second of game time.
class EscapeResponse final : public platform::Component {
 private:
  void OnFrame() override;

  double lastEscapeTime = 0;
};
