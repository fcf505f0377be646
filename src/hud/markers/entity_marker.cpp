#include "hud/markers/entity_marker.h"

#include "act/actor/act_actor.h"

using namespace platform;

Vector3 EntityBubbleDialog::FindPlace(const EntityCreature& creature) {
  const Ref<Transform> head = slot.Find(creature);
  return head ? head->GetPosition() : creature.position;
}

Vector3 EntityPointingArrow::FindPlace(const EntityCreature& creature) {
  return creature.controlActor()->GetPosition();
}
