#pragma once

#include <vector>

namespace platform {
// Tangents are slopes, in value per unit of time. An infinite one makes a step: the value of the earlier key
// holds until the later one.
struct Keyframe {
  float time = 0, value = 0, inTangent = 0, outTangent = 0;
};

enum class CurveWrap { Hold, Loop, PingPong };

// A value over time, cubic from key to key; by default the straight line from (0, 0) to (1, 1).
struct Curve {
  std::vector<Keyframe> keys = {{0, 0, 1, 1}, {1, 1, 1, 1}};  // in order of time
  CurveWrap before = CurveWrap::Hold;
  CurveWrap after = CurveWrap::Hold;

  // 0 without keys.
  float Evaluate(float time) const;
};
}  // namespace platform
