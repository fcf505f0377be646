/*
 * Runs a play as a routine that reports its progress each frame, then calls back and may switch
 * the component off.
 */
#include "graphics/post/playable_base.h"

#include "platform/core/clock.h"
#include "platform/core/waits.h"

using namespace platform;

void PlayableBase::PlayBase(const Action<float>& moveAction, float duration, const Action<>& callback,
                            bool disableOnPlayFinish) {
  playRoutine.Stop();  // the old routine may be calling this from its callback
  playRoutine = Start(Play(moveAction, duration, callback, disableOnPlayFinish));
}

Routine<> PlayableBase::Play(Action<float> moveAction, float duration, Action<> callback,
                             bool disableOnPlayFinish) {
  float progress = 0;
  do {
    // Without a duration the first step already gives 1, so `moveAction` runs just once.
    progress += duration > 0 ? Clock::Delta() / duration : 1;
    moveAction(progress);
    co_await NextFrame();
  } while (progress < 1);
  // If the callback begins a new play, this routine is stopped and never reaches the switching off
  // below.
  RunLogged("the end of a play", callback);
  co_await NextFrame();
  if (disableOnPlayFinish) SetEnabled(false);
}
