#include "combat/move/modes/according_state_base.h"

#include "act/actor/act_actor.h"
#include "combat/move/move_manager.h"
#include "foundation/system/engine_prop_utils.h"
#include "world/entity/entity_creature.h"

using platform::Ref, platform::Vector3;

AccordingStateBase::AccordingStateBase(MoveManager& moves, AccordingMode mode)
    : modeType(mode), moves(moves), owner(*moves.owner) {}

bool AccordingStateBase::Update() {
  const Ref<ACTActor> actor = movingActor();
  return actor ? Drive(*actor) : WaitsForActor();
}

void AccordingStateBase::Stop() {
  if (const Ref<ACTActor> actor = movingActor()) actor->actorController->Stop();
}

void AccordingStateBase::StopVertical() {
  if (const Ref<ACTActor> actor = movingActor()) actor->actorController->StopVertical();
}

Ref<ACTActor> AccordingStateBase::movingActor() const { return owner.controlActor(); }

void AccordingStateBase::Sync(const ACTActor& actor) { owner.position = actor.GetPosition(); }

bool AccordingStateBase::Halt(ACTActor& actor) {
  actor.actorController->Stop();
  return false;
}

bool AccordingStateBase::Arrive(ACTActor& actor) {
  Sync(actor);
  return Halt(actor);
}

bool AccordingStateBase::ArriveAt(ACTActor& actor, Vector3 place) {
  actor.SetPosition(place);
  return Arrive(actor);
}

void AccordingStateBase::StandStill(ACTActor& actor) {
  actor.actorController->Stop();
  if (actor.isFly) actor.actorController->StopVertical();
}

void AccordingStateBase::Walk(ACTActor& actor, Vector3 movement) {
  actor.animationController->SetApplyRootMotion(false);
  actor.actorController->Move(movement);
}

std::optional<Vector3> AccordingStateBase::HeadFor(ACTActor& actor, Vector3 direction) {
  if (owner.CanTurn()) owner.actor->GetTransform().SetForward(direction);
  if (!owner.CanActiveMove()) {
    actor.actorController->Stop();
    return {};
  }
  const Vector3 movement = direction * moves.curMoveSpeed();
  Walk(actor, movement);
  return movement;
}

void AccordingStateBase::CutSkill() {
  if (!moves.canStopActionByMove) return;
  moves.canStopActionByMove = false;
  owner.actor->animationController->ReturnReady();
}

float AccordingStateBase::FrameTime() { return EnginePropUtils::Instance().deltaTime; }
