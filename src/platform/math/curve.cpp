#include "platform/math/curve.h"

#include <algorithm>
#include <cmath>

namespace platform {
namespace {
float Repeat(float time, float period) {
  const float rest = std::fmod(time, period);
  return rest < 0 ? rest + period : rest;
}

float Wrap(float time, float start, float end, CurveWrap wrap) {
  const float length = end - start;
  if (wrap == CurveWrap::Hold || length <= 0) return time;
  if (wrap == CurveWrap::Loop) return start + Repeat(time - start, length);
  return end - std::abs(Repeat(time - start, 2 * length) - length);
}

float Interpolate(const Keyframe& from, const Keyframe& to, float time) {
  if (!std::isfinite(from.outTangent) || !std::isfinite(to.inTangent)) return from.value;
  const float duration = to.time - from.time;
  const float rise = to.value - from.value;
  const float leaving = from.outTangent * duration;
  const float arriving = to.inTangent * duration;
  const float square = 3 * rise - 2 * leaving - arriving;
  const float cube = leaving + arriving - 2 * rise;
  const float t = (time - from.time) / duration;
  return from.value + t * (leaving + t * (square + t * cube));
}
}  // namespace

float Curve::Evaluate(float time) const {
  if (keys.empty()) return 0;
  const float start = keys.front().time, end = keys.back().time;
  if (time < start || time > end) time = Wrap(time, start, end, time < start ? before : after);

  // Keys are few, and those from a file may be out of order, which a binary search must not meet.
  const auto next = std::ranges::find_if(keys, [&](const Keyframe& key) { return !(key.time <= time); });
  if (next == keys.begin()) return keys.front().value;
  if (next == keys.end()) return keys.back().value;
  return Interpolate(next[-1], *next, time);
}
}  // namespace platform
