#include "platform/tween/tweener.h"

#include <algorithm>
#include <iterator>

#include "platform/core/clock.h"

namespace platform {
namespace {
float BeLinear(float time) { return time; }
float EaseIn(float time) { return time * time; }
float EaseOut(float time) { return time * (2 - time); }

// Hops like a ball, each time twice as long and four times as high. The last hop ends at its top.
float BounceIn(float time) {
  constexpr float AllHops = 2.75f;  // the first takes 0.25 of that, the last one half of 2
  const float place = time * AllHops;
  float start = 0, half = 0.125f;
  while (half < 1 && place > start + 2 * half) {
    start += 2 * half;
    half *= 2;
  }
  const float fromTop = place - start - half;
  return half * half - fromTop * fromTop;
}

// By `TweenCurve`. All begin at 0 and end at 1.
constexpr float (*Curves[])(float time) = {BeLinear, EaseIn, EaseOut, BounceIn};

// A description may give any number for the curve.
float Bend(TweenCurve curve, float time) {
  const auto index = static_cast<size_t>(curve);
  return index < std::size(Curves) ? Curves[index](time) : time;
}
}  // namespace

void Tweener::Reset() {
  progress = 0;
  waited = 0;
}

void Tweener::Play(float newGoal) {
  goal = newGoal;
  if (duration <= 0) return Finish();
  SetEnabled(true);
}

void Tweener::OnFrame() {
  float seconds = ignoresTimeScale ? Clock::RealDelta() : Clock::Delta();
  if (waited < delay) {
    waited += seconds;
    seconds = waited - delay;
    if (seconds <= 0) return;
  }
  const float step = duration > 0 ? seconds / duration : 1;
  progress = std::clamp(goal > 0 ? progress + step : progress - step, 0.0f, 1.0f);
  if (progress == goal) return Finish();
  Show(Bend(curve, progress));
}

void Tweener::Finish() {
  progress = goal;
  SetEnabled(false);
  Show(goal);
  finished.Raise();
}
}  // namespace platform
