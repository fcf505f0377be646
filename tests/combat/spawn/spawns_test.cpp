/*
 * Prepares a world in which spawns get their models at once and casts can be heard: skill N gives
 * its caster buff N, whose start says N.
 */
#include "combat/spawn/spawns_test.h"

#include "engine/core/world/vorn_world.h"

namespace combat {
using namespace platform;

SpawnsTest::SpawnsTest() {
  // Taking each model once and giving it back fills the pool before the first spawn needs it.
  for (const int32_t model : {Shard, Snare}) GiveBack(Take(model));
  for (int32_t id = 1; id <= 9; ++id) {
    Define(id, fmt::format("<total_time>1</total_time><start_effect>Say({})</start_effect>", id));
    DefineSkill(
        id, fmt::format("<pos>{0}</pos><cd>0,0,1</cd><add_buffs_on_cast>{0}:0,1</add_buffs_on_cast>", id));
  }
  Run(R"(
    local MODELS = {ThrowObject = 2001, Trap = 2003}
    function hooks.OnEnterWorld(it)
      it.canRelease, it.isLoadImmediately = true, true
      if MODELS[it.entityType] then it:SetActor(MODELS[it.entityType]) end
    end)");
  Set(Client);
  Step(0);
}

Ref<EntityCreature> SpawnsTest::Last() {
  return Ref<Entity>(VornWorld::GetEntity(VornWorld::EntityIDs().items.back())).As<EntityCreature>();
}

// The spawn must already have its actor, whose first child is switched off to hide it.
bool SpawnsTest::IsHidden(const Ref<EntityCreature>& spawn) {
  return !spawn->actor->GetOwner().GetChildren().front()->IsActive();
}
}  // namespace combat
