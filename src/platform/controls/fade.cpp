/*
 * Blends towards the wanted colour over the given seconds, advancing with each look.
 */
#include "platform/controls/fade.h"

#include "platform/core/clock.h"

namespace platform {
Color Fade::Look(Color wanted, float seconds) {
  const double now = Clock::RealTime();
  if (wanted != goal) {
    // A new goal during a fade starts from the colour last shown, so nothing jumps.
    from = shown;
    goal = wanted;
    // Starting at the previous look lets this one already show some progress.
    begunAt = lastLookAt;
  }
  lastLookAt = now;
  const double share = seconds > 0 ? (now - begunAt) / seconds : 1;
  shown = Lerp(from, goal, static_cast<float>(share));
  return shown;
}
}  // namespace platform
