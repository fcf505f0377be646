#include "combat/death/actor_death_base.h"

#include <limits>
#include <utility>

#include "act/actor/act_actor.h"
#include "combat/death/actor_death_controller.h"
#include "config/lookups/creature_lookups.h"
#include "config/lookups/global_params_helper.h"
#include "config/tables/xml_manager.h"
#include "engine/core/constants/entity_config.h"
#include "engine/core/constants/physics_layer_define.h"
#include "foundation/system/engine_prop_utils.h"
#include "world/entity/entity_creature.h"

namespace {
constexpr double Never = std::numeric_limits<double>::infinity();

ActorDeathBase::Times TimesOf(const EntityCreature* creature) {
  constexpr ActorDeathBase::Times OfNobody{0, 3};
  const ActorDeathBase::Settings& settings = ActorDeathBase::Shared();
  if (!creature) return OfNobody;
  if (settings.SpecialMonsters.contains(creature->monsterId())) return settings.special;
  return ActorDeathBase::FliesOff(*creature) ? settings.monster : settings.other;
}
}  // namespace

void ActorDeathBase::Init() {
  constexpr size_t TimeCount = 6;
  Settings& settings = Shared();
  const std::vector<float> times = global_params_helper::GetListFloat(GlobalParamId::death_times);
  if (times.size() == TimeCount) {
    settings.monster = {times[0], times[1]};
    settings.other = {times[2], times[3]};
    settings.special = {times[4], times[5]};
  }
  const std::vector<int32_t> special =
      global_params_helper::GetListInt(GlobalParamId::special_death_monsters);
  settings.SpecialMonsters.insert(special.begin(), special.end());
}

// A monster without a row falls like anybody.
bool ActorDeathBase::FliesOff(const EntityCreature& creature) {
  const int32_t monster = creature.monsterId();
  return creature.entityType == EntityConfig::Instance().ENTITY_TYPE_NAME_MONSTER &&
         XMLManager::monster().ContainsKey(monster) && monster_helper::GetShowDeathFly(monster);
}

ActorDeathBase::ActorDeathBase(ActorDeathController& controller)
    : controller(controller),
      actor(controller.GetOwner().Get<ACTActor>()),
      times(TimesOf(controller.GetCreature().Get())),
      sinkDue(Never),
      destroyDue(Never) {}

// The waits begin a frame after the death. What is over first counts: a body that has to go doesn't sink.
void ActorDeathBase::Update() {
  if (!std::exchange(hasBegun, true)) {
    OnEnterDisappear();
  } else if (EnginePropUtils::Now() >= destroyDue) {
    return controller.RemoveBody(canRelease);
  } else if (EnginePropUtils::Now() >= sinkDue) {
    actor->actorController->Sink();
  }
  OnUpdate();
}

void ActorDeathBase::OnEnterDisappear() {
  using enum ActorDeathController::DisappearType;
  const double now = EnginePropUtils::Now();
  switch (controller.disappearType) {
    case Sink:
      sinkDue = now + times.sink;
      destroyDue = now + GetDestroyDuration();
      break;
    case Directly: destroyDue = now + times.sink; break;
    case None: destroyDue = now;
  }
  actor->SetLayer(PhysicsLayerDefine::Instance().Ghost, false);
}

void ActorDeathBase::OnRelive() { actor->actorController->StopSinking(); }
