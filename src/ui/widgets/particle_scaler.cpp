#include "ui/widgets/particle_scaler.h"

#include "platform/scene/scene_object.h"

using namespace platform;

void ParticleScaler::RecalculateParticleScale(float newScale) {
  size.Follow(GetOwner().Get<ParticleRenderer>(), newScale);
}

void ParticleScaler::OnSeen() {
  const float current = GetTransform().GetWorldScale().x;
  if (current != size.GetFactor()) RecalculateParticleScale(current);
}

void ParticleScaler::FinishCopy(const Component& source) {
  size = static_cast<const ParticleScaler&>(source).size;
}
