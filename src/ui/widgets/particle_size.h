#pragma once

#include "platform/render/particle_renderer.h"

namespace ui {
// How large particles start, as that follows a factor. After a factor of 0 they have no size from which to
// go on, so this remembers the last one.
class ParticleSize {
 public:
  float GetFactor() const { return isShrunk ? 0 : factor; }

  // There may be no particles yet.
  void Follow(platform::Ref<platform::ParticleRenderer> particles, float newFactor) {
    if (particles) {
      if (!isShrunk) size = particles->startSize;
      particles->startSize = size / factor * newFactor;
    }
    isShrunk = particles && newFactor == 0;
    if (newFactor != 0) factor = newFactor;
  }

 private:
  float factor = 1;       // for which the particles have their size; the last one that was not 0
  float size = 0;         // of the particles then, while they have none
  bool isShrunk = false;  // their size is 0, since the factor is
};
}  // namespace ui
