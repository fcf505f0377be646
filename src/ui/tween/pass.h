#pragma once

#include <cstdint>
#include <utility>

#include "platform/math/color.h"
#include "platform/math/vector.h"

namespace ui {
// What comes after the end. With any other number that a script gives an eased value begins anew, and one of
// constant speed runs on past the end.
enum class WrapMode : int32_t { Once = 1, Loop = 2, PingPong = 4 };

// How an eased value is on its way. Any other number counts as `Linear`.
enum class TweenMode : int32_t { Linear = 1, InQuad = 2, OutQuad = 3 };

// The share of the way after that share of the time.
constexpr float Ease(TweenMode mode, float time) {
  if (mode == TweenMode::InQuad) return time * time;
  if (mode == TweenMode::OutQuad) return -time * (time - 2);
  return time;
}

// Whether the end still lies ahead. If that is where it all began, it always does.
constexpr bool IsAhead(float from, float to, float current) {
  return platform::Sign2(to - current) == platform::Sign2(to - from);
}
template <platform::Partwise T> constexpr bool IsAhead(T from, T to, T current) {
  return from == to || (current != to && Dot(to - current, to - from) > 0);
}
// All channels arrive together, so the first that changes decides.
constexpr bool IsAhead(platform::Color from, platform::Color to, platform::Color current) {
  if (from.r != to.r) return IsAhead(from.r, to.r, current.r);
  if (from.g != to.g) return IsAhead(from.g, to.g, current.g);
  if (from.b != to.b) return IsAhead(from.b, to.b, current.b);
  return IsAhead(from.a, to.a, current.a);
}

// A value that is led from a start to an end, and maybe back. Without a duration it is there in its first
// step, and stays. Who leads it calls one of the two `Advance...` in each frame while `isRunning`; they give
// whether the end was reached.
template <class Value> struct Pass {
  void Start(Value start, Value end, float seconds, WrapMode mode) {
    from = current = start;
    to = end;
    duration = seconds;
    wrapMode = seconds > 0 ? mode : WrapMode::Once;
    time = 0;
    isRunning = true;
  }

  bool AdvanceSteadily(float seconds, int steps = 1) {
    if (duration > 0) {
      const Value step = (to - from) / duration * seconds;
      for (int i = 0; i < steps; ++i) current += step;
      if (IsAhead(from, to, current)) return false;
    }
    Turn();
    return true;
  }

  bool AdvanceEased(float seconds, TweenMode mode) {
    time += seconds;
    if (duration > 0) {
      current = from + (to - from) * Ease(mode, time / duration);
      if (time < duration || (time == duration && !endsOnTime)) return false;
    }
    Turn();
    return true;
  }

  bool isRunning = false;
  bool endsOnTime = false;  // eased, it ends once it meets its duration, and shows the end also in a loop
  WrapMode wrapMode = WrapMode::Once;
  float duration = 0;  // seconds
  float time = 0;      // of the present way, if it is eased
  Value from{}, to{}, current{};

 private:
  void Turn() {
    time = 0;
    switch (wrapMode) {
      case WrapMode::Once:
        isRunning = false;
        current = to;
        break;
      case WrapMode::Loop:
        if (!endsOnTime) current = from;
        break;
      case WrapMode::PingPong:
        current = to;
        std::swap(from, to);
        break;
    }
  }
};
}  // namespace ui
