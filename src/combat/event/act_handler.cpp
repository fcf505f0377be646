#include "combat/event/act_handler.h"

#include "world/entity/entity_creature.h"

void ACTHandler::SetOwner(const EntityCreature& creature) {
  priority = creature.visualFXPriority;
  qualitySettingValue = EntityCreature::qualitySettingValue;
}
