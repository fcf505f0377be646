#include "combat/move/modes/following_modes.h"

#include "act/actor/act_actor.h"
#include "combat/move/move_manager.h"
#include "engine/core/world/vorn_world.h"
#include "world/entity/entity_creature.h"

using namespace platform;

bool AccordingEntity::Drive(ACTActor& actor) {
  constexpr float TooFar = 10, Near = 0.5f;  // metres
  constexpr float Patience = 0.96f;          // a model that is a little slower needn't stop so often
  constexpr float FramesAhead = 2;
  Vector3 way = owner.position - actor.GetPosition();
  if (!actor.isFly) way.y = 0;
  const float distance = Length(way), speed = moves.curMoveSpeed() * Patience;

  if (!owner.CanActiveMove()) return Halt(actor);
  if (distance > TooFar) {
    actor.SetPosition(owner.position);
    return false;
  }
  if (distance < Near || distance <= speed * FrameTime() * FramesAhead) {
    StandStill(actor);
    return false;
  }
  const Vector3 direction = way / distance;
  actor.actorController->Move(direction * speed, FaceOnTheWay(actor, direction));
  if (actor.isFly) actor.actorController->verticalSpeed = direction.y * speed;
  return true;
}

// Gives true if the model goes sideways.
bool AccordingEntity::FaceOnTheWay(ACTActor& actor, Vector3 direction) const {
  constexpr float LeastAside = 45, MostAside = 135;
  const Entity* const target = owner.target_id() == 0 ? nullptr : VornWorld::GetEntity(owner.target_id());
  if (!target) {
    if (owner.CanTurn()) actor.FaceTo(owner.position, false);
    return false;
  }
  const Vector3 toTarget = target->position - actor.GetPosition();
  owner.actor->GetTransform().SetForward(toTarget);
  const float angle = Angle(toTarget, direction);
  return angle > LeastAside && angle < MostAside;
}

void ModelLedMode::OnEnter() {
  if (modeType == AccordingMode::AccordingElevator && owner.actor) owner.actor->actorController->Stop();
}

bool ModelLedMode::Drive(ACTActor& actor) {
  Sync(actor);
  return true;
}
