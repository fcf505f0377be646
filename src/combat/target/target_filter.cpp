#include "combat/target/target_filter.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <iterator>
#include <optional>
#include <ranges>
#include <span>
#include <utility>

#include "combat/buff/buffer_manager.h"
#include "combat/data/combat_system_tools.h"
#include "combat/skill/skill_manager.h"
#include "combat/state/state_manager.h"
#include "config/lookups/units.h"
#include "engine/core/constants/entity_config.h"
#include "engine/core/world/vorn_world.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/random_utils.h"
#include "platform/core/singleton.h"
#include "platform/data/contains.h"
#include "platform/scene/transform.h"
#include "world/entity/entity_creature.h"

using namespace platform;
using Creature = EntityCreature;
using Numbers = TargetFilter::Numbers;

// ---- Whom it is for ----

namespace {
struct Pair {
  const Creature &caster, &target;
  uint32_t assignedId;
};

bool IsMySelf(const Pair& pair) { return pair.caster.id == pair.target.id; }
bool IsEnemy(const Pair& pair) {
  const std::string& monster = EntityConfig::Instance().ENTITY_TYPE_NAME_MONSTER;
  const bool areMonsters = pair.caster.entityType == monster && pair.target.entityType == monster;
  return !areMonsters && pair.caster.realCamp() != pair.target.realCamp();
}
bool IsFriend(const Pair& pair) { return !IsMySelf(pair) && !IsEnemy(pair); }
bool IsAssign(const Pair& pair) { return pair.target.id == pair.assignedId; }
bool IsCaller(const Pair& pair) { return pair.target.id == pair.caster.castEntityId; }

constexpr std::pair<TargetType, bool (*)(const Pair&)> TypeTests[] = {
    {TargetType::Enemy, IsEnemy},   {TargetType::Friend, IsFriend}, {TargetType::MySelf, IsMySelf},
    {TargetType::Assign, IsAssign}, {TargetType::Caller, IsCaller},
};

bool IsTarget(const Numbers& types, const Pair& pair) {
  const auto has = [&](TargetType type) { return Contains(types, static_cast<int32_t>(type)); };
  return !has(TargetType::None) && std::ranges::any_of(TypeTests, [&](const auto& row) {
    const auto [type, accepts] = row;
    return has(type) && accepts(pair);
  });
}

// A creature that has yet to enter the world has no states.
bool CanBeHit(const Creature& creature) {
  const EntityConfig& types = EntityConfig::Instance();
  return creature.stateManager && creature.entityType != types.ENTITY_TYPE_NAME_TRAP &&
         creature.entityType != types.ENTITY_TYPE_NAME_THROWOBJECT &&
         creature.stateManager->CanDO(CharacterAction::HIT_ABLE);
}
}  // namespace

void TargetFilter::GetCreaturesByTargetType(Ids& found, const Creature& caster, const Ids& candidates,
                                            const Numbers& targetTypes, uint32_t assignedId) {
  found.clear();
  std::ranges::copy_if(candidates, std::back_inserter(found), [&](uint32_t id) {
    const Ref<Creature> creature = CombatSystemTools::GetCreatureByID(id);
    return creature && CanBeHit(*creature) && IsTarget(targetTypes, {caster, *creature, assignedId});
  });
}

void TargetFilter::GetCanSearchCreaturesByTargetType(Ids& found, const Creature& caster,
                                                     const Ids& candidates, const Numbers& targetTypes,
                                                     uint32_t assignedId) {
  GetCreaturesByTargetType(found, caster, candidates, targetTypes, assignedId);
  std::erase_if(found, [](uint32_t id) { return !CombatSystemTools::GetCreatureByID(id)->CanSearch(); });
}

// ---- Who comes first ----

namespace {
using Given = std::span<const int32_t>;  // the arguments of a rule

struct Candidate {
  uint32_t id;
  int32_t place;     // among all
  float weight = 0;  // the lowest comes first
};
// All searches share this list, so that none allocates. No rule calls anybody who could search meanwhile.
struct Ranking {
  std::vector<Candidate> candidates;
};

// A rule at work.
struct Ordering {
  const Creature& caster;
  std::vector<Candidate>& candidates;
  float factor = 1;

  template <class Weigh> void Add(const Weigh& weigh) const {
    for (Candidate& candidate : candidates)
      candidate.weight += factor * weigh(*VornWorld::GetEntity(candidate.id));
  }
};

constexpr float Outweighing = 10000;  // so much more a rule counts than the one before it
constexpr float FarAway = 100;        // metres, from where on all are alike

float ToHundredths(float value) { return std::trunc(value * 100) / 100; }

float DistanceBetween(const Entity& a, const Entity& b) {
  return ToHundredths(Distance(a.position, b.position));
}

// By how many degrees one would have to turn to look at the other. None if one of them has no model.
std::optional<float> AngleBetween(const Entity& looking, const Entity& other) {
  const Transform *const eye = looking.GetTransform(), *const seen = other.GetTransform();
  if (!eye || !seen) return std::nullopt;
  return Angle(eye->GetForward(), seen->GetPosition() - eye->GetPosition());
}

void PreferAhead(const Ordering& ordering, Given) {
  ordering.Add(
      [&](const Entity& entity) { return ToHundredths(AngleBetween(ordering.caster, entity).value_or(0)); });
}

void PreferNear(const Ordering& ordering, Given) {
  ordering.Add(
      [&](const Entity& entity) { return std::min(FarAway, DistanceBetween(ordering.caster, entity)); });
}

void PreferFar(const Ordering& ordering, Given) {
  ordering.Add([&](const Entity& entity) {
    return FarAway - std::min(FarAway, DistanceBetween(ordering.caster, entity));
  });
}

void KeepBuffed(const Ordering& ordering, Given arguments) {
  std::erase_if(ordering.candidates, [&](const Candidate& candidate) {
    const Ref<Creature> creature = CombatSystemTools::GetCreatureByID(candidate.id);
    return !creature || !creature->bufferManager || !creature->bufferManager->ContainsBuffer(arguments[0]);
  });
}

// The less the caster must turn, the farther the zone reaches.
void PreferZone(const Ordering& ordering, Given arguments) {
  constexpr float Outside = 100;
  const auto range = static_cast<float>(arguments[0]), widest = static_cast<float>(arguments[1]);
  ordering.Add([&](const Entity& entity) {
    const std::optional<float> exact = AngleBetween(ordering.caster, entity);
    if (!exact) return 0.0f;
    const float angle = ToHundredths(*exact), distance = DistanceBetween(ordering.caster, entity);
    const bool isInside = angle <= widest && angle * distance * config::CmPerMetre <= range;
    return std::min(FarAway, distance) * (isInside ? 1 : Outside);
  });
}

void Shuffle(const Ordering& ordering, Given) {
  const auto last = static_cast<int32_t>(ordering.candidates.size()) - 1;
  const std::vector<int32_t> places = RandomUtils::RandomSequence(0, last);
  auto place = places.begin();
  ordering.Add([&](const Entity&) { return static_cast<float>(*place++); });
}

void KeepTypes(const Ordering& ordering, Given arguments) {
  if (arguments.empty()) ordering.candidates.clear();
}

struct Rule {
  TargetFilterType type;
  void (*apply)(const Ordering& ordering, Given arguments);
  std::optional<size_t> argumentCount = {};  // the least; some need no list of them at all
};
constexpr Rule Rules[] = {
    {TargetFilterType::MinAngle, PreferAhead},     {TargetFilterType::Closest, PreferNear},
    {TargetFilterType::HaveBuffer, KeepBuffed, 1}, {TargetFilterType::RangeAndAngle, PreferZone, 2},
    {TargetFilterType::Random, Shuffle},           {TargetFilterType::Farthest, PreferFar},
    {TargetFilterType::EntityType, KeepTypes, 0},
};

// Null for a number that means none.
const Rule* FindRule(int32_t number) {
  const auto* const found = std::ranges::find(Rules, static_cast<TargetFilterType>(number), &Rule::type);
  return found == std::end(Rules) ? nullptr : found;
}

bool HasArguments(const Rule& rule, const Numbers* arguments) {
  return !rule.argumentCount || (arguments && arguments->size() >= *rule.argumentCount);
}
}  // namespace

void TargetFilter::FilterTarget(Ids& found, const Creature& caster, const Ids& candidates,
                                const Numbers& rules, const Arguments& arguments, int32_t maxCount) {
  std::vector<Candidate>& ranked = Singleton<Ranking>().candidates;
  ranked.clear();
  for (const uint32_t id : candidates) {
    if (VornWorld::GetEntity(id)) ranked.push_back({id, static_cast<int32_t>(ranked.size())});
  }
  Ordering ordering{caster, ranked};
  for (const int32_t number : rules) {
    const Rule* const rule = FindRule(number);
    const Numbers* const own = arguments.Find(number);
    if (rule && HasArguments(*rule, own)) rule->apply(ordering, own ? Given(*own) : Given());
    ordering.factor *= Outweighing;
  }
  const auto end = ranked.begin() + std::clamp(maxCount, 0, static_cast<int32_t>(ranked.size()));
  std::ranges::partial_sort(ranked, end, {}, [](const Candidate& candidate) {
    return std::pair(candidate.weight, candidate.place);
  });
  found.clear();
  std::transform(ranked.begin(), end, std::back_inserter(found), std::mem_fn(&Candidate::id));
}

void TargetFilter::CheckRules(std::string_view record, int32_t id, const Numbers& rules,
                              const Arguments& arguments) {
  for (const int32_t number : rules) {
    const Rule* const rule = FindRule(number);
    if (rule && !HasArguments(*rule, arguments.Find(number)))
      LoggerHelper::Error("{0} {1}: the target filter {2} lacks its arguments", record, id, number);
  }
}

// ---- Who holds up a shield ----

namespace {
bool IsShielded(const Creature& defender, const Creature& attacker) {
  if (!defender.skillManager) return false;
  const ShieldAgainstData& shield = defender.skillManager->shieldAgainstData;
  const float angle = AngleBetween(defender, attacker).value_or(0);
  return shield.isShieldAgainst && angle < static_cast<float>(shield.angle);
}

// The buffs' scripts may take the defender out of the world, or lower his shield.
void StrikeShield(uint32_t id) {
  enum { Unbroken = 2, Broken };  // how many buffs that gives
  const Ref<Creature> defender = CombatSystemTools::GetCreatureByID(id);
  if (!defender || !defender->skillManager) return;
  const PooledManager::Stay stay(*defender->skillManager);
  ShieldAgainstData& shield = defender->skillManager->shieldAgainstData;
  const bool isBroken = ++shield.curHitCount >= shield.maxHitCount;
  const std::vector<int32_t> buffs = shield.buffIdList;
  for (const int32_t buff : buffs | std::views::take(isBroken ? Broken : Unbroken)) {
    if (stay) defender->AddBuffer(buff, BufferManager::TableTime);
  }
}
}  // namespace

void TargetFilter::FilterTargetWithShieldAgainst(Ids& targets, const Creature& attacker) {
  Ids defenders;
  std::erase_if(targets, [&](uint32_t id) {
    const Ref<Creature> target = CombatSystemTools::GetCreatureByID(id);
    const bool isShielded = target && IsShielded(*target, attacker);
    if (isShielded) defenders.push_back(id);
    return !target || isShielded;
  });
  for (const uint32_t id : defenders) StrikeShield(id);
}
