#include "hud/markers/entity_marker.h"

#include "act/actor/act_actor.h"

using namespace platform;

Vector3 EntityBubbleDialog::FindPlace(const EntityCreature& creature) { return slot.FindPlace(creature); }

Vector3 EntityPointingArrow::FindPlace(const EntityCreature& creature) {
  return creature.controlActor()->GetPosition();
}
