#include "world/entity/entity_creature.h"

#include "act/actor/act_actor.h"

platform::Transform* EntityCreature::GetTransform() const { return actor ? &actor->GetBody() : nullptr; }
