#pragma once

#include "platform/core/event.h"
#include "platform/scene/component.h"

namespace platform {
enum class TweenCurve { Linear, EaseIn, EaseOut, BounceIn };

// The base of what leads a value of its object from a start to an end. It plays while it is enabled, which a
// new one is not, and an end disables it.
class Tweener : public Component {
 public:
  // From where it stands to the end, or back to the start. Without a duration it is there inside the call.
  void PlayForward() { Play(1); }
  void PlayReverse() { Play(0); }
  // Back to the start, where the delay counts anew. The value itself waits for the next step.
  void Reset();

  float duration = 1;  // seconds
  float delay = 0;     // seconds
  TweenCurve curve = TweenCurve::Linear;
  bool ignoresTimeScale = false;

  // It has come to the start or the end. It rests by then, so a listener may play it again.
  Event<> finished;

 protected:
  Tweener() { SetEnabled(false); }

 private:
  // 0 is the start, 1 the end.
  virtual void Show(float factor) = 0;

  void OnFrame() final;

  void Play(float newGoal);
  void Finish();

  float progress = 0;  // 0 to 1, before the curve
  float goal = 1;
  float waited = 0;  // of the delay
};
}  // namespace platform
