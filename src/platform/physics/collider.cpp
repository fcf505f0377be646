/*
 * Reports a collider's changes to the cast world and the trigger watch.
 */
#include "platform/physics/collider.h"

#include "platform/physics/cast_world.h"
#include "platform/physics/trigger_watch.h"

namespace platform {
Collider::Collider() = default;

Collider::~Collider() {
  // There is none if it never ran. Else the world could keep a pointer to it.
  if (body) CastWorld::Instance().Remove(*body);
}

void Collider::NoteChange() {
  if (!IsRunning()) return;
  if (!body) body = std::make_unique<Body>(*this);
  CastWorld::Instance().NoteChange(*body);
  TriggerWatch::NoteChange(*this);
}
}  // namespace platform
