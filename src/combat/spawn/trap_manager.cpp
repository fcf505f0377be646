#include "combat/spawn/trap_manager.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "combat/buff/buffer_manager.h"
#include "combat/data/combat_logic_object_pool.h"
#include "combat/data/combat_system_tools.h"
#include "combat/data/item_of.h"
#include "combat/skill/skill_manager.h"
#include "config/lookups/units.h"
#include "engine/core/constants/entity_config.h"
#include "engine/core/world/vorn_world.h"
#include "foundation/system/engine_prop_utils.h"
#include "foundation/system/random_utils.h"
#include "foundation/text/a10001.h"
#include "platform/math/level.h"
#include "world/entity/entity_creature.h"

using namespace platform;

namespace {
struct TrapNames : foundation::Names<TrapNames> {
  const std::string update = Text(11110);
};

float Seconds(int32_t ms) { return static_cast<float>(ms) / config::MsPerSecond; }
float Metres(int32_t cm) { return static_cast<float>(cm) / config::CmPerMetre; }

int32_t ChanceOf(int32_t chance) { return chance; }
int32_t ChanceOf(const TrapData::Ids& buff) { return ItemOf(buff, 0); }
}  // namespace

void TrapManager::SetOwner(EntityCreature& creature) {
  SpawnManager::SetOwner(creature);
  data = CombatLogicObjectPool::GetTrapObjectData(creature.spawnObjectId);
  if (!data) return Vanish(0);
  lastLook = startTime;
  armedTime = startTime + Seconds(data->startTime);
  endTime = armedTime + Seconds(data->duration + data->delayTime);
  castTimes = {TrapData::WhenSteppedInto, TrapData::WhenOver};
  StartLooping(TrapNames::Instance().update);
}

void TrapManager::Release() {
  SpawnManager::Release();
  data = nullptr;
  hasCaught = isOver = false;
  inside.clear();
}

// Whoever is inside when the trap ends can still step out.
void TrapManager::Update() {
  constexpr float Period = 0.1f;
  const double now = EnginePropUtils::Now();
  if (now - lastLook < Period) return;
  lastLook = now;
  if (armedTime > now) return;

  const std::shared_ptr<const TrapData> row = data;  // which has to outlast all casts below
  if (!CastDue(row->triggerSelfDict)) return;
  if (endTime < now && !std::exchange(isOver, true)) {
    if (!Cast(SkillAt(TrapData::WhenOver))) return;
    Vanish(row->delEntityDelayTime);
  }
  LookAround();
}

void TrapManager::PlaySkill(int32_t skill, uint32_t targetId) {
  owner->skillManager->PlaySkill(skill, targetId);
}

int32_t TrapManager::SkillAt(TrapData::Moment moment) const {
  const int32_t* const skill = data->triggerSelfDict.Find(moment);
  return skill ? *skill : 0;
}

// ---- Whom it catches ----

// The list of the world changes when a cast takes somebody away.
void TrapManager::LookAround() {
  ForgetAbsent();
  const Stay stay(*this);
  const std::vector<uint32_t>& ids = VornWorld::EntityIDs().items;
  for (size_t i = 0; stay && i < ids.size(); ++i) {
    const Ref<EntityCreature> creature = CombatSystemTools::GetCreatureByID(ids[i]);
    if (!creature || !IsTarget(*creature)) continue;
    const bool wasInside = inside.contains(creature->id);
    if (IsInTrap(*creature)) {
      wasInside ? InTrap(*creature) : EnterTrap(*creature);
    } else if (wasInside) {
      ExitTrap(*creature);
    }
  }
}

// Somebody new may come under the id of one who has left.
void TrapManager::ForgetAbsent() {
  std::erase_if(inside, [](const auto& visit) { return !VornWorld::GetEntity(visit.first); });
}

bool TrapManager::IsTarget(const EntityCreature& creature) const {
  const EntityConfig& types = EntityConfig::Instance();
  if (creature.entityType == types.ENTITY_TYPE_NAME_TRAP ||
      creature.entityType == types.ENTITY_TYPE_NAME_THROWOBJECT)
    return false;
  const auto isFor = [this](TrapData::Target who) {
    return std::ranges::count(data->targetTypeList, who) != 0;
  };
  const bool isOfOwnCamp = creature.realCamp() == owner->realCamp();
  return isFor(isOfOwnCamp ? TrapData::OwnCamp : TrapData::OtherCamps) ||
         (isFor(TrapData::ItsCaster) && creature.id == owner->castEntityId);
}

bool TrapManager::IsInTrap(const EntityCreature& creature) const {
  const Vector3 way = creature.position - owner->position;
  const bool isLevel = way.y <= 0 ? -way.y <= creature.hitHeight : way.y <= Metres(data->height);
  return isLevel && Length(Level(way)) < Metres(data->range) + creature.hitRadius;
}

// ---- What becomes of him ----

void TrapManager::EnterTrap(EntityCreature& creature) {
  constexpr size_t Duration = 1;
  const double now = EnginePropUtils::Now();
  if (!std::exchange(hasCaught, true) && !Cast(SkillAt(TrapData::WhenSteppedInto))) return;
  inside[creature.id].startTime = now;
  if (data->delType == TrapData::EndsWhenSteppedInto) endTime = now + Seconds(data->delayTime);
  ChangeBuffs(data->addBuffDict, creature, [](BufferManager& buffs, int32_t id, const TrapData::Ids& buff) {
    buffs.AddBuffer(id, static_cast<float>(ItemOf(buff, Duration)), {.isClient = true});
  });
}

void TrapManager::InTrap(const EntityCreature& creature) {
  constexpr size_t Skill = 0, Interval = 1;
  constexpr double Never = std::numeric_limits<double>::infinity();
  const double now = EnginePropUtils::Now();
  const uint32_t id = creature.id;
  TriggerTargetData& visit = inside[id];
  for (const auto& [time, skill] : data->triggerTargetDict) {
    double& next = visit.next.try_emplace(time, visit.startTime + Seconds(time)).first->second;
    if (now <= next) continue;
    const int32_t interval = ItemOf(skill, Interval);
    next = interval == 0 ? Never : now + Seconds(interval);
    if (!Cast(ItemOf(skill, Skill), id)) return;
  }
}

void TrapManager::ExitTrap(EntityCreature& creature) {
  inside.erase(creature.id);
  ChangeBuffs(data->delBuffDict, creature,
              [](BufferManager& buffs, int32_t id, int32_t /*chance*/) { buffs.RemoveBuffer(id); });
}

// A buff may end the trap, or take the creature away.
template <class Buffs, class Change>
void TrapManager::ChangeBuffs(const Buffs& buffs, EntityCreature& creature, const Change& change) {
  constexpr float Whole = 10000;
  const Stay stay(*this);
  for (const auto& [id, buff] : buffs) {
    if (!stay || !creature.isInWorld) return;
    if (static_cast<float>(ChanceOf(buff)) / Whole >= RandomUtils::GetRandomFloat())
      change(*creature.bufferManager, id, buff);
  }
}
