#pragma once

#include "platform/core/delegate.h"
#include "platform/scene/component.h"

// Runs one action after a delay, and then forgets it. An action that raises runs again in the next frame.
class DelayHandler final : public platform::Component {
 public:
  float delay = 0;  // seconds of game time; they run down only while there is an action
  platform::Action<> action;

 private:
  void OnFrame() override;
};
