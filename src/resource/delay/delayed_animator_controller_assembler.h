#pragma once

#include <string>
#include <vector>

#include "platform/scene/component.h"
#include "resource/delay/delayed_animator_controller.h"
#include "resource/delay/frame_countdown.h"

// Gives an animator a controller whose clips come when they play. Those of a "face" come all at once.
class DelayedAnimatorControllerAssembler final : public platform::Component {
 public:
  std::vector<std::string> tokens;  // the description of the controller

 private:
  void OnFirstFrame() override;
  void OnFrame() override;

  platform::Ref<DelayedAnimatorController> delayedAnimatorController;
  FrameCountdown countdown;
};
