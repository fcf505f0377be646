#pragma once

#include "platform/scene/component.h"

// Keeps the size of the particles that its object throws in step with its scale in the world, of which only x
// counts. They follow when a camera sees the object.
class ParticleScaler final : public platform::Component {
 public:
  void RecalculateParticleScale(float newScale);

 private:
  void OnSeen() override;
  // The particles are copied with the size that they have.
  void FinishCopy(const Component& source) override;

  float scale = 1;        // for which the particles have their size; the last one that was not 0
  float size = 0;         // of the particles then, while they have none
  bool isShrunk = false;  // their size is 0, since the scale is
};
