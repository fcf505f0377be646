#include "platform/physics/collider.h"

#include "platform/physics/cast_world.h"

namespace platform {
Collider::Collider() = default;

// The world of casts may be gone before the last colliders.
Collider::~Collider() {
  CastWorld* world = SingletonIfMade<CastWorld>();
  if (world && body) world->Remove(*body);
}

void Collider::NoteChange() {
  if (!IsRunning()) return;
  if (!body) body = std::make_unique<Body>(*this);
  CastWorld::Instance().NoteChange(*body);
}
}  // namespace platform
