#pragma once

#include "platform/scene/component.h"
#include "ui/widgets/particle_size.h"

// Keeps the size of the particles that its object throws in step with its scale in the world, of which only x
// counts. They follow when a camera sees the object.
class ParticleScaler final : public platform::Component {
 public:
  void RecalculateParticleScale(float newScale);

 private:
  void OnSeen() override;
  // The particles are copied with the size that they have.
  void FinishCopy(const Component& source) override;

  ui::ParticleSize size;
};
