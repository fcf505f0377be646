#include "ui/widgets/particle_scaler.h"

#include "platform/render/particle_renderer.h"
#include "platform/scene/scene_object.h"

using namespace platform;

void ParticleScaler::RecalculateParticleScale(float newScale) {
  const Ref<ParticleRenderer> particles = GetOwner().Get<ParticleRenderer>();
  if (particles) {
    if (!isShrunk) size = particles->startSize;
    particles->startSize = size / scale * newScale;
  }
  isShrunk = particles && newScale == 0;
  if (newScale != 0) scale = newScale;
}

void ParticleScaler::OnSeen() {
  const float current = GetTransform().GetWorldScale().x;
  if (current != (isShrunk ? 0 : scale)) RecalculateParticleScale(current);
}

void ParticleScaler::FinishCopy(const Component& source) {
  const auto& original = static_cast<const ParticleScaler&>(source);
  scale = original.scale;
  size = original.size;
  isShrunk = original.isShrunk;
}
