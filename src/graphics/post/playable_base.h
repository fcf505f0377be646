#pragma once

#include "platform/core/delegate.h"
#include "platform/scene/component.h"

// An effect that plays one change at a time. A play begins at once and goes on while the component is
// switched off. A new one stops it, and its `callback` is never called.
class PlayableBase : public platform::Component {
 protected:
  // `moveAction` gets how much has passed, each frame: at the end 1 or more. The duration is in seconds of
  // game time. `callback` follows in the frame after that, and one frame later `disableOnPlayFinish` switches
  // the component off.
  void PlayBase(const platform::Action<float>& moveAction, float duration, const platform::Action<>& callback,
                bool disableOnPlayFinish);

 private:
  platform::Routine<> Play(platform::Action<float> moveAction, float duration, platform::Action<> callback,
                           bool disableOnPlayFinish);

  platform::RoutineHandle playRoutine;
};
