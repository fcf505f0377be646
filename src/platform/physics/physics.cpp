#include "platform/physics/physics.h"

#include "platform/core/not_built.h"

namespace platform {
std::optional<Hit> Physics::CastRay(const Ray&, float, LayerMask) { throw NotBuilt("Physics.CastRay"); }
}  // namespace platform
