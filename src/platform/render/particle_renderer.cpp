#include "platform/render/particle_renderer.h"

#include "platform/core/not_built.h"

namespace platform {
void ParticleRenderer::Play() { throw NotBuilt("ParticleRenderer.Play"); }
void ParticleRenderer::Stop() { throw NotBuilt("ParticleRenderer.Stop"); }
}  // namespace platform
