#include "platform/math/scalar.h"

#include <algorithm>

namespace platform {
float SmoothDamp(float current, float goal, float& velocity, float smoothSeconds, float deltaSeconds) {
  constexpr float ShortestSmoothing = 1e-4f;
  const float frequency = 2 / std::max(ShortestSmoothing, smoothSeconds);
  const float x = frequency * deltaSeconds;
  const float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);  // close to exp(-x)
  const float offset = current - goal;
  const float drift = (velocity + frequency * offset) * deltaSeconds;
  const float next = goal + (offset + drift) * decay;

  const bool overshot = (goal > current) == (next > goal);
  velocity = overshot ? 0 : (velocity - frequency * drift) * decay;
  return overshot ? goal : next;
}

float WrapDegrees(float degrees) {
  const float rest = std::fmod(degrees, 360.0f);
  const float wrapped = rest > 0 ? rest : rest + 360;
  // Zero of either sign has become 360 by now, and so has a negative angle too small to show beside it.
  return wrapped < 360 ? wrapped : 0;
}
}  // namespace platform
