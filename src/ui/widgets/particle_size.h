#pragma once

#include <cmath>

#include "platform/render/particle_renderer.h"

namespace ui {
// How large particles start, as that follows a factor. After a factor of 0, or one that is no number, they
// have no size from which to go on, so this remembers the last one.
class ParticleSize {
 public:
  float GetFactor() const { return isShrunk ? 0 : factor; }

  // There may be no particles yet.
  void Follow(platform::Ref<platform::ParticleRenderer> particles, float newFactor) {
    if (particles) {
      if (!isShrunk) size = particles->startSize;
      particles->startSize = size / factor * newFactor;
    }
    const bool isUsable = std::isnormal(newFactor);
    isShrunk = particles && !isUsable;
    if (isUsable) factor = newFactor;
  }

 private:
  float factor = 1;       // the last one of use
  float size = 0;         // of the particles then, while they have none
  bool isShrunk = false;  // their size is 0 or no number, since the factor is
};
}  // namespace ui
