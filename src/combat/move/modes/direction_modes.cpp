#include "combat/move/modes/direction_modes.h"

#include <cmath>

#include "act/actor/act_actor.h"
#include "engine/core/world/vorn_world.h"
#include "world/entity/entity_creature.h"

using namespace platform;

bool AccordingDirection::Reset(uint32_t newTarget, float newSpeed, float moveTime, bool newRight) {
  if (newSpeed == 0 || !movingActor()) return false;
  targetId = newTarget;
  speed = newSpeed;
  timeLeft = moveTime;
  right = newRight;
  return true;
}

bool AccordingDirection::Drive(ACTActor& actor) {
  if (const Entity* const target = VornWorld::GetEntity(targetId))
    owner.actor->GetTransform().SetForward(target->position - actor.GetPosition());
  if (!owner.CanActiveMove()) return Halt(actor);
  if (timeLeft <= 0) return Arrive(actor);
  timeLeft -= FrameTime();
  const Transform& body = actor.GetTransform();
  actor.actorController->Move((right ? body.GetRight() : body.GetForward()) * speed, right);
  Sync(actor);
  return true;
}

bool AccordingToDirection::Reset(Vector3 target, float newSpeed, float moveTime) {
  const Ref<ACTActor> actor = movingActor();
  if (newSpeed == 0 || !actor) return false;
  direction = (target - actor->GetPosition()) * (newSpeed > 0 ? 1.0f : -1.0f);
  owner.actor->FaceTo(owner.actor->GetPosition() + direction, false);
  speed = std::abs(newSpeed);
  timeLeft = moveTime;
  return true;
}

bool AccordingToDirection::Drive(ACTActor& actor) {
  if (!owner.CanActiveMove()) return Halt(actor);
  if (timeLeft <= 0) return Arrive(actor);
  timeLeft -= FrameTime();
  actor.GetTransform().SetForward(direction);
  actor.actorController->Move(Unit(direction) * speed);
  Sync(actor);
  return true;
}
