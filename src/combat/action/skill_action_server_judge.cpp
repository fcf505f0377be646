#include <algorithm>
#include <limits>

#include "act/actor/act_actor.h"
#include "combat/action/skill_action_server.h"
#include "combat/damage/hit_display.h"
#include "combat/data/item_of.h"
#include "combat/death/actor_death_controller.h"
#include "config/lookups/global_params_helper.h"
#include "config/lookups/units.h"
#include "engine/core/constants/entity_config.h"
#include "platform/scene/transform.h"
#include "world/entity/entity_player.h"
#include "world/player/player_event_manager.h"

// What one sees when the server has judged an action.

using namespace platform;
using config::CmPerMetre;

namespace {
// A hit on its way. By the time it lands, its action may serve another cast.
struct ToldHit {
  uint32_t casterID = 0, targetID = 0, mainTargetID = 0;
  int32_t actionID = 0;
  int64_t heldHp = 0;  // the target's hit points, as the client knew them when the hit was told
  bool isDamage = false, isDeadly = false;

  void Land() const;
  bool HasKilled(const EntityCreature& target) const;
  void LetFly(const EntityCreature& caster, EntityCreature& target) const;
};

void ToldHit::Land() const {
  const Ref<EntityCreature> caster = CombatSystemTools::GetCreatureByID(casterID),
                            target = CombatSystemTools::GetCreatureByID(targetID);
  if (!isDamage || !caster || !target) return;
  HitDisplay::TargetBeHit(*caster, *target);
  if (caster->IsPlayer()) PlayerEventManager::GetInstance().OnHitAndDamageOther(targetID);
  if (!caster || !target) return;  // a script has ended one of them
  if (HasKilled(*target) && caster->NeedHitFly() && ActorDeathBase::FliesOff(*target))
    LetFly(*caster, *target);
}

// If the server has told other hit points since, those count: the target may have survived.
bool ToldHit::HasKilled(const EntityCreature& target) const {
  return isDeadly && (target.cur_hp() == heldHp || target.cur_hp() <= 0);
}

// The target's body flies away from whoever has struck it down.
void ToldHit::LetFly(const EntityCreature& caster, EntityCreature& target) const {
  const Ref<ActorDeathController> death = target.actorDeathController();
  const Transform *const from = caster.GetTransform(), *const to = target.GetTransform();
  if (!target.actor || !death || !from || !to) return;
  const MovementPlan plan{.actionID = actionID,
                          .type = MovementType::AccordingTarget,
                          .values = global_params_helper::death_fly_move_args(),
                          .caster = caster,
                          .mainTargetID = mainTargetID,
                          .isOfStruck = true,
                          .source = from->GetLocalToWorld(),
                          .target = to->GetLocalToWorld()};
  const std::optional<SkillActionMovement> flight = plan.Make();
  if (!flight) return;
  target.checkCrashWall = true;
  death->flyingTime = global_params_helper::death_fly_time();
  death->MoveByMovement({.targetPosition = flight->EndFrom(target.position),
                         .baseSpeed = flight->baseSpeed,
                         .accelerate = flight->accelerate,
                         .needFix = false});
}
}  // namespace

// Messages come before the frame's own step, so what is due by now has to show first.
void SkillActionServer::Judge(const PbSpellDamageInfo& info) {
  Update();
  for (const PbSpellDamageUnit& unit : info.damages) Do([&] { JudgeTarget(info, unit); });
  Do([&] {
    const auto sum = [](int64_t place, int64_t offset) { return place + offset; };
    actHandler.actionJudgeOrigin = ToMetres(sum(info.ent_x, info.origin_x), sum(info.ent_y, info.origin_y),
                                            sum(info.ent_z, info.origin_z));
    actHandler.OnJudge(owner->actor);
  });
}

// The hit may land at once, and then end anybody.
void SkillActionServer::JudgeTarget(const PbSpellDamageInfo& info, const PbSpellDamageUnit& unit) {
  enum { KnockedBack = 1, KnockedUp };
  const Ref<EntityCreature> target = CombatSystemTools::GetCreatureByID(unit.target_id);
  const auto areThere = [&] { return owner && target && target->actor; };
  if (!areThere()) return;
  const int64_t loss = std::max<int64_t>(unit.damage, 0) - std::max(unit.userdata2, 0);
  const ToldHit hit{.casterID = owner->id,
                    .targetID = target->id,
                    .mainTargetID = mainTargetID(),
                    .actionID = actionID(),
                    .heldHp = target->cur_hp(),
                    .isDamage = unit.damage > 0,
                    .isDeadly = loss >= target->cur_hp() && (unit.events & DamageMode::Unyielding) == 0};
  actHandler.OnTargetBeHit(owner->actor, target, Action<>::Unowned([hit] { hit.Land(); }));
  if (areThere() && CombatSystemTools::CanShowDamage(*owner, *target)) ShowNumbers(*target, unit);
  if (!areThere()) return;

  if (unit.can_move == KnockedBack) SetTargetMovement(*target, info, unit);
  if (unit.can_move == KnockedUp) SetTargetUpSpeedMovement(*target);
  if (unit.can_move == KnockedBack || unit.can_move == KnockedUp)
    target->actor->FaceTo(owner->position, false);
}

// ---- Its numbers ----

namespace {
// Blows of the player's pet and treasure have kinds of their own, and those of monsters and traps are plain
// hits, however they strike.
AttackType KindFor(const EntityCreature& caster, AttackType ofHit) {
  const EntityConfig& types = EntityConfig::Instance();
  const Ref<EntityPlayer> player = EntityPlayer::Shared().Player;
  const bool isPlayers = player && caster.owner_id == player->id;
  if (isPlayers && caster.entityType == types.ENTITY_TYPE_NAME_PET) return AttackType::PET_HIT;
  if (isPlayers && caster.entityType == types.ENTITY_TYPE_NAME_FABAO) return AttackType::TREASURE_HIT;
  if (caster.entityType == types.ENTITY_TYPE_NAME_MONSTER || caster.entityType == types.ENTITY_TYPE_NAME_TRAP)
    return AttackType::ATTACK_HIT;
  return ofHit;
}
}  // namespace

// The player sees one sum over himself, and the parts of it over others.
void SkillActionServer::ShowNumbers(const EntityCreature& target, const PbSpellDamageUnit& unit) const {
  constexpr int64_t Most = std::numeric_limits<int64_t>::max() / 2;
  const int64_t damage = std::clamp(unit.damage, -Most, Most) - unit.userdata2;
  CombatSystemTools::DamageKind kind = CombatSystemTools::DamageMode2AttackType(unit.events);
  const auto show = [&](int64_t amount, CombatSystemTools::DamageKind of) {
    HitDisplay::ShowNumber(target, owner.Get(), amount, of);
  };
  if (target.IsPlayer()) {
    show(damage + unit.userdata, kind);
    if (kind.main != AttackType::TREAT) PlayerEventManager::GetInstance().BeHit(owner->id);
    return;
  }
  if (unit.userdata > 0) show(unit.userdata, {AttackType::DEADLY});
  if (unit.userdata2 > 0) show(unit.userdata2, {AttackType::ABSORB});
  kind.main = KindFor(*owner, kind.main);
  show(damage, kind);
}

// ---- Who is sent off ----

// The target is sent off at once, whatever the delay says.
void SkillActionServer::SetTargetMovement(EntityCreature& target, const PbSpellDamageInfo& info,
                                          const PbSpellDamageUnit& unit) const {
  using enum MovementType;
  const MovementType type{Effective<&Data::targetMovType>(*this)};
  if (type != AccordingSelf && type != AccordingTarget && type != AccordingJudgePoint &&
      type != AccordingJudgeTarget)
    return;
  target.checkCrashWall = true;
  SkillActionMovement::Told(
      unit, ToMetres(info.ent_x, info.ent_y, info.ent_z) + ToMetres(unit.dest_x, unit.dest_y, unit.dest_z))
      .Run(target);
}

// Here the row's values mean something else: the seventh is the speed upwards.
void SkillActionServer::SetTargetUpSpeedMovement(const EntityCreature& target) const {
  constexpr size_t UpSpeed = 6, SetSize = 8;
  const MovementType type{Effective<&Data::targetMovType>(*this)};
  if (type == MovementType::None) return;
  const auto values = Effective<&Data::targetMovArg>(*this);
  const bool usesSecond = MovementPlan::UsesSecondSet(type, *values, mainTargetID(), false);
  const float speed = ItemOf(*values, UpSpeed + (usesSecond ? SetSize : 0)) / CmPerMetre;
  if (speed > 0) target.actor->actorController->Jump(speed, 0);
}
