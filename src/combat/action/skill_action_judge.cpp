#include <algorithm>
#include <cmath>

#include "act/actor/act_actor.h"
#include "combat/action/skill_action.h"
#include "combat/damage/landing_hit.h"
#include "combat/damage/skill_calculate.h"
#include "combat/data/combat_system_tools.h"
#include "combat/data/item_of.h"
#include "combat/range/entity_filter.h"
#include "combat/range/matrix_tools.h"
#include "combat/skill/skill_manager.h"
#include "combat/spawn/skill_drop_item.h"
#include "combat/spawn/spawner.h"
#include "combat/state/creature_state_id.h"
#include "combat/target/target_filter.h"
#include "foundation/system/random_utils.h"
#include "platform/core/singleton.h"
#include "platform/scene/transform.h"
#include "world/entity/entity_creature.h"

// What an action does to those whom it strikes.

using namespace platform;

void SkillAction::Judge() {
  using Action = SkillAction;
  DoAll(*this, {&Action::DetectTargets, &Action::CalculateDamage, &Action::TriggerAction,
                &Action::ChangeTargetBuffs, &Action::CalcSuperArmor, &Action::SpawnObject});
}

// ---- Whom ----

namespace {
// All actions share these lists: between the search and the choice nothing calls scripts, so no other action
// strikes meanwhile.
struct JudgeLists {
  std::vector<uint32_t> near, possible;
  std::vector<int32_t> sizes;
};
}  // namespace

void SkillAction::DetectTargets() {
  constexpr int32_t UsualHeight = 200;  // for a region without one
  Note(onJudge);
  judgePointMatrix = GetRegionJudgeMatrix();
  auto& [near, possible, sizes] = Singleton<JudgeLists>();
  sizes = *Effective<&Data::attackRegionArg>(*this);
  if (!sizes.empty()) sizes.push_back(UsualHeight);
  EntityFilter::GetEntitiesByRangeType(near, judgePointMatrix,
                                       TargetRangeType{Effective<&Data::attackRegionType>(*this)}, sizes,
                                       fixOriginAdjust, EntityFilterType::SKILL_ACTION_FILTER);
  TargetFilter::GetCreaturesByTargetType(possible, *owner, near, *Effective<&Data::targetType>(*this),
                                         assignTargetID);
  TargetFilter::FilterTarget(targetIDs, *owner, possible, *Effective<&Data::targetFilterOrders>(*this),
                             *Effective<&Data::targetFilterArgs>(*this),
                             Effective<&Data::targetMaxCount>(*this));
  Do([this] { TargetFilter::FilterTargetWithShieldAgainst(targetIDs, *owner); });
  Do([this] {
    actHandler.actionJudgeOrigin = MatrixTools::position(judgePointMatrix);
    actHandler.OnJudge(owner->actor);
  });
}

template <class Visit> void SkillAction::ForTargets(const Visit& visit) const {
  for (const uint32_t id : targetIDs) {
    Do([&] {
      if (const Ref<EntityCreature> target = CombatSystemTools::GetCreatureByID(id)) visit(*target);
    });
  }
}

// ---- What that does ----

// A miss also saves all further targets.
void SkillAction::CalculateDamage() {
  bool hasMissed = false;
  ForTargets([&](EntityCreature& target) {
    if (hasMissed) return;
    const SkillDamage damage = SkillCalculate::CalculateDamage(*owner, target, *this);
    hasMissed = damage.mode == 0;
    if (hasMissed) return;
    const LandingHit hit{.casterID = owner->id, .targetID = target.id, .damage = damage};
    actHandler.OnTargetBeHit(owner->actor, target, Action<>::Unowned([hit] { hit.Land(); }));
  });
}

// The chances of further actions go from 0 to 1.
void SkillAction::TriggerAction() {
  if (targetIDs.empty()) return;
  for (const auto& [id, chance] : Effective<&Data::fireAction>(*this)) {
    Do([&, id = id, chance = chance] {
      if (chance >= RandomUtils::GetRandomFloat())
        owner->skillManager->AddSkillActionToSkillSubject(skillID, id, ownerWorldMatrixOnSkillActive,
                                                          mainTargetID());
    });
  }
}

// A new buff comes to all targets or to none. Whether one goes is drawn for each target.
void SkillAction::ChangeTargetBuffs() {
  const auto forLiving = [this](const auto& visit) {
    ForTargets([&](EntityCreature& target) {
      if (!target.InState(CreatureStateId::Death)) visit(*target.bufferManager);
    });
  };
  if (targetIDs.empty()) return;
  for (const auto& [id, entry] : Effective<&Data::addBuffTarget>(*this)) {
    if (ItemOf(entry, Data::Chance) / Certain < RandomUtils::GetRandomFloat()) continue;
    forLiving(
        [&, id = id](BufferManager& buffs) { buffs.AddBuffer(id, ItemOf(entry, Data::Duration), HitBuff); });
  }
  for (const auto& [id, chance] : Effective<&Data::delBuffTarget>(*this)) {
    forLiving([&, id = id](BufferManager& buffs) {
      if (RandomUtils::GetRandomFloat() <= static_cast<float>(chance) / Certain) buffs.RemoveBuffer(id);
    });
  }
}

void SkillAction::CalcSuperArmor() {
  const int32_t strength = std::max(Effective<&Data::superArmorDestroyLevel>(*this), 1);
  ForTargets([&](EntityCreature& target) {
    if (target.superArmorLevel >= strength)
      return AddBuffers(target, *Effective<&Data::targetSuperArmorBehitBuff>(*this));
    AddBuffers(target, *Effective<&Data::targetBehitBuff>(*this));
    SetTargetMovPreBuff(target);
  });
}

void SkillAction::AddBuffers(const EntityCreature& creature, const Buffs& buffs) {
  for (const auto& [id, entry] : buffs) {
    if (creature.bufferManager && ItemOf(entry, Data::Chance) / Certain >= RandomUtils::GetRandomFloat())
      creature.bufferManager->AddBuffer(id, ItemOf(entry, Data::Duration), HitBuff);
  }
}

// ---- Who is sent off ----

// Gives the target at most one of the buffs, each by its own chance. With it he turns to the caster, and if
// the buff's entry has a third value, he is sent off, too.
void SkillAction::SetTargetMovPreBuff(EntityCreature& target) const {
  if (!owner || !target.actor || target.InState(CreatureStateId::Death)) return;
  float left = 1;
  for (const auto& [id, entry] : Effective<&Data::targetMovPreBuff>(*this)) {
    const float chance = ItemOf(entry, Data::Chance) / Certain, draw = RandomUtils::GetRandomFloat(0, left);
    left -= chance;
    if (draw > chance) continue;
    const bool isAdded = target.bufferManager->AddBuffer(id, ItemOf(entry, Data::Duration), HitBuff);
    if (!isAdded || !owner || !target.actor) return;
    target.actor->FaceTo(owner->position, false);
    if (entry.size() > Data::SendsOff) SetTargetMovement(target);
    return;
  }
}

void SkillAction::SetTargetMovement(EntityCreature& target) const {
  const Transform *const own = owner->GetTransform(), *const its = target.GetTransform();
  if (!own || !its) return;
  const Matrix here = own->GetLocalToWorld(), there = its->GetLocalToWorld();
  const MovementType type{Effective<&Data::targetMovType>(*this)};
  const auto move = [&](const Matrix& from, const Matrix& to) {
    const auto movement = PlanMovement(type, *Effective<&Data::targetMovArg>(*this), true, from, to);
    if (!movement) return;
    movement->TurnAgainst(target);
    movement->Run(target);
  };
  switch (type) {
    case MovementType::AccordingSelf: return move(here, here);
    case MovementType::AccordingTarget: target.checkCrashWall = true; return move(here, there);
    case MovementType::AccordingJudgePoint: return move(judgePointMatrix, judgePointMatrix);
    case MovementType::AccordingJudgeTarget: return move(judgePointMatrix, there);
    default: return;  // the other types are for casters
  }
}

std::optional<SkillActionMovement> SkillAction::PlanMovement(MovementType type, const Data::Floats& values,
                                                             bool isOfStruck, const Matrix& source,
                                                             const Matrix& target) const {
  const MovementPlan plan{.actionID = actionID(),
                          .type = type,
                          .values = values,
                          .caster = *owner,
                          .mainTargetID = mainTargetID(),
                          .isOfStruck = isOfStruck,
                          .source = source,
                          .target = target};
  std::optional<SkillActionMovement> movement = plan.Make();
  if (movement) movement->maxMoveDistance = std::abs(movement->maxMoveDistance);
  return movement;
}

// ---- What it leaves behind ----

void SkillAction::SpawnObject() {
  const auto spawn = [this](SpawnType type, const auto& make) {
    const int32_t* const id = row->spawnType.Find(static_cast<int32_t>(type));
    if (id) Do([&] { make(*id, activeOrigin, *owner); });
  };
  spawn(SpawnType::ThrowObject, Spawner::ThrowObject);
  spawn(SpawnType::Trap, Spawner::LayTrap);
}

std::vector<Vector2> SkillAction::HandleSingleDropItem(int32_t id, const Data::Floats& args) const {
  SkillDropItem item(id, args);
  if (!item.CanDrop()) return {};
  item.SetOriginalPosition(GetOriginalPosition(item.originalPointType));
  return item.GetRandomPositionList(owner->actor && owner->actor->ModifiesLayer());
}

// The edge of a target is the one towards the caster.
Vector3 SkillAction::GetOriginalPosition(SkillDropItemOriginalPointType type) const {
  using enum SkillDropItemOriginalPointType;
  if (type == ATTACKER || targetIDs.empty()) return owner->position;
  const Ref<EntityCreature> target = CombatSystemTools::GetCreatureByID(RandomUtils::Choice(targetIDs));
  if (!target) return owner->position;
  const Vector3 inward = Unit(owner->position - target->position) * target->hitRadius;
  return type == RANDOM_TARGET_EDGE ? target->position + inward : target->position;
}
