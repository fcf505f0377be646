#include "combat/spawn/spawner.h"

#include "act/actor/act_actor.h"
#include "combat/data/combat_logic_object_pool.h"
#include "combat/skill/skill_manager.h"
#include "combat/spawn/throw_object_data.h"
#include "combat/spawn/trap_data.h"
#include "engine/core/constants/entity_config.h"
#include "engine/core/entity/entity_mgr.h"
#include "world/entity/entity_creature.h"

using namespace platform;

namespace {
// The entity's script asks for a model as soon as it enters the world, and may get it at once. So the entity
// must know everything by then, but for its skills: the manager for them comes only as it enters.
template <class Data>
void Spawn(const std::shared_ptr<Data>& data, const std::string& type, Vector3 place,
           const EntityCreature& caster, uint32_t casterId) {
  if (!data) return;
  const Vector3 face = caster.actor ? caster.actor->GetForward() : caster.rotation * Vector3::Forward;
  const auto settle = [&](Entity& entity) {
    auto& made = dynamic_cast<EntityCreature&>(entity);
    made.spawnObjectId = data->id;
    made.castEntityId = casterId;
    made.clientCamp = caster.clientCamp;
    made.spawnEntityFace = face;
    made.SetPosition(place);
    made.SetRotation(Quaternion::Look(face));
  };
  Entity& entity = EntityMgr::Instance().CreateClientEntity(type, EntityMgr::AttrSet::Unowned(settle));
  const auto* const made = dynamic_cast<const EntityCreature*>(&entity);
  if (made && made->isInWorld) made->skillManager->SetLearnedSkillList(data->spells);
}
}  // namespace

void Spawner::ThrowObject(int32_t id, Vector3 place, const EntityCreature& caster) {
  Spawn(CombatLogicObjectPool::GetThrowObjectData(id), EntityConfig::Instance().ENTITY_TYPE_NAME_THROWOBJECT,
        place, caster, caster.id);
}

void Spawner::LayTrap(int32_t id, Vector3 place, const EntityCreature& caster) {
  const std::string& type = EntityConfig::Instance().ENTITY_TYPE_NAME_TRAP;
  Spawn(CombatLogicObjectPool::GetTrapObjectData(id), type, place, caster,
        caster.entityType == type ? caster.castEntityId : caster.id);
}
