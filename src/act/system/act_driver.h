#pragma once

#include "platform/scene/component.h"

// Steps what the action system shares, frame by frame: first the held time scale, then the effects.
class ACTDriver final : public platform::Component {
 private:
  void OnCreated() override;
  void OnFrame() override;
};
