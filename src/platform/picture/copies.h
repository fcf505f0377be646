#pragma once

#include <string>
#include <vector>

#include "platform/picture/pass.h"

namespace platform {
// A square that was drawn into a texture, or onto the screen.
struct CopyStep {
  // The step for people, without what the shader brings itself, nor what is as in the step before it:
  // "320 x 180: PostEffect 1, BLOOM_ON RB_OFF, _MainTex 1280 x 720, _Threshold (4.95 4.95 0 0)"
  std::string ToText(const CopyStep* before = nullptr) const;

  int width, height;  // of what it was drawn into
  Draw draw;
};

// The copies on the way to these passes, in the order in which they were made. None is left of what has been
// painted.
std::vector<CopyStep> ListCopies(const std::vector<Pass>& passes, int width, int height);
}  // namespace platform
