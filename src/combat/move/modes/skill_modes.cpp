#include "combat/move/modes/skill_modes.h"

#include "act/actor/act_actor.h"
#include "combat/move/move_manager.h"
#include "foundation/system/engine_prop_utils.h"
#include "view/input/stick_states.h"
#include "world/entity/entity_creature.h"

bool AccordingSkill::Reset(float duration) {
  endTime = EnginePropUtils::Now() + duration;
  return true;
}

bool AccordingSkill::Drive(ACTActor& actor) {
  return EnginePropUtils::Now() <= endTime && DriveInSkill(actor);
}

bool AccordingStickInSkill::DriveInSkill(ACTActor& actor) {
  const StickState& stick = ControlStickState::Instance();
  if (stick.strength < 0) return false;
  if (stick.strength == 0) {
    actor.actorController->Stop();
  } else {
    HeadFor(actor, stick.GetMoveDirection());
  }
  return true;
}

void AccordingTouchInSkill::OnEnter() { owner.isMovingByTouch = true; }
void AccordingTouchInSkill::OnLeave() { owner.isMovingByTouch = false; }

bool AccordingTouchInSkill::DriveInSkill(ACTActor& actor) {
  owner.isMovingByTouch = false;
  return Halt(actor);
}

void AccordingTouch::OnEnter() { owner.isMovingByTouch = true; }
void AccordingTouch::OnLeave() { owner.isMovingByTouch = false; }

bool AccordingTouch::Drive(ACTActor& actor) {
  owner.isMovingByTouch = false;
  return Arrive(actor);
}
