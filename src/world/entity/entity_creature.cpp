#include "world/entity/entity_creature.h"

#include <algorithm>

#include "act/actor/act_actor.h"
#include "combat/buff/buffer_manager.h"
#include "combat/buff/condition_event_manager.h"
#include "combat/death/actor_death_controller.h"
#include "combat/managers/creature_manager_object_pool.h"
#include "combat/move/move_manager.h"
#include "combat/move/ride_manager.h"
#include "combat/skill/skill_manager.h"
#include "combat/state/state_manager.h"
#include "combat/target/player_lock_target_manager.h"
#include "config/lookups/creature_lookups.h"
#include "config/lookups/global_params_helper.h"
#include "config/lookups/units.h"
#include "engine/core/constants/battle_attri_config.h"
#include "engine/core/constants/entity_config.h"
#include "engine/core/constants/entity_property_define.h"
#include "engine/core/world/vorn_world.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/engine_prop_utils.h"
#include "foundation/time/timer_heap.h"
#include "platform/math/scalar.h"
#include "platform/types/conversion.h"
#include "world/entity/entity_player.h"
#include "world/entity/sync_pos_manager.h"
#include "world/player/chosen_look.h"
#include "world/player/player_event_manager.h"

using namespace platform;

namespace {
constexpr float ShownWhileTarget = -1;  // in place of a time in `showEntityDict`

// The attributes of the servers that a property of the same name takes.
struct AttributeNames : foundation::Names<AttributeNames> {
  struct Row {
    std::string name;
    const Shape* shape;
  };
  template <class T> static Row Of(int32_t text) { return {Text(text), &Conversion<T>::shape}; }

  const Row rows[25] = {
      Of<float>(20024),        // speed
      Of<uint32_t>(20025),     // state_cell
      Of<uint16_t>(20026),     // vocation
      Of<int64_t>(20027),      // cur_hp
      Of<int64_t>(20028),      // max_hp
      Of<uint16_t>(20029),     // level
      Of<std::string>(20030),  // facade
      Of<std::string>(20031),  // name
      Of<uint8_t>(20032),      // fight_idle_state
      Of<std::string>(20033),  // buff_allclients
      Of<std::string>(20034),  // buff_client
      Of<uint8_t>(20035),      // pk_mode
      Of<int16_t>(20036),      // cur_mp
      Of<int16_t>(20037),      // max_mp
      Of<uint32_t>(20038),     // target_id
      Of<uint32_t>(20039),     // team_id
      Of<uint32_t>(20040),     // fabao_eid
      Of<uint8_t>(20041),      // faction_id
      Of<uint8_t>(20042),      // online_flag
      Of<uint16_t>(20043),     // pk_value
      Of<uint8_t>(20044),      // watch_war_status
      Of<uint32_t>(20045),     // server_id
      Of<std::string>(20046),  // guild_name
      Of<bool>(20047),         // isStatic
      Of<uint32_t>(20048),     // delegateEid
  };
  const std::string inAttackState = Text(20049);
};

// How long others may keep a dead creature as their target, in seconds. The config has this number in the
// list of the camera's, if at all.
float ClearTargetDelay() {
  constexpr size_t Place = 4;
  const std::vector<float>& values = global_params_helper::CameraInitial();
  return values.size() > Place ? values[Place] / config::MsPerSecond : 0;
}

template <class Call> void TellTargetLock(const Call& call) {
  const Ref<EntityPlayer> player = EntityPlayer::Shared().Player;
  if (player && player->lockTargetManager) call(*player->lockTargetManager);
}
}  // namespace

EntityCreature::EntityCreature() {
  RegisterForClass([this] {
    for (const auto& [name, shape] : AttributeNames::Instance().rows)
      RegisterPropertySetDelegate(*shape, name);
  });
}

EntityCreature::~EntityCreature() = default;

// ---- Attributes ----

void EntityCreature::SetTargetId(uint32_t newTarget) {
  if (newTarget == told.target_id) return;
  if (showEntityDict.erase(told.target_id) != 0) std::erase(showEntityList.items, told.target_id);
  if (newTarget != 0 && showEntityDict.insert_or_assign(newTarget, ShownWhileTarget).second)
    showEntityList.items.push_back(newTarget);
  told.target_id = newTarget;
  if (!IsPlayer()) return;
  TellTargetLock([newTarget](PlayerLockTargetManager& lock) { lock.SetTarget(newTarget); });
  CallLuaSelfFunction("RefreshTargetId", newTarget);
}

void EntityCreature::SetCurHp(int64_t hp) {
  if (hp == told.cur_hp) return;
  told.cur_hp = hp;
  const bool isDead = hp <= 0;
  if (stateManager && !isComingBack && stateManager->InState(CreatureStateId::Death) != isDead)
    stateManager->SetState(CreatureStateId::Death, isDead);
}

double EntityCreature::curHPRate() const {
  if (max_hp == 0) return 0;
  return RoundEven(static_cast<double>(told.cur_hp) / static_cast<double>(max_hp) * 100) / 100;
}

void EntityCreature::SetMapId(int32_t newMap) {
  if (IsPlayer()) ActorDeathController::DestroyAllDeadBody();
  if (newMap == told.map_id) return;
  told.map_id = newMap;
  if (IsPlayer()) TellTargetLock([](PlayerLockTargetManager& lock) { lock.OnMapIdChange(); });
}

void EntityCreature::SetFightIdleState(uint8_t state) {
  enum { AtEase, Fighting };
  if (state == told.fight_idle_state) return;
  told.fight_idle_state = state;
  if (IsPlayer()) return;
  if (state <= Fighting) SetActorMode(state);
  if (actor) actor->inSafeArea = state == AtEase;
}

void EntityCreature::SetDelegateEid(uint32_t newDelegate) {
  if (newDelegate == told.delegateEid) return;
  told.delegateEid = newDelegate;
  const Ref<EntityPlayer> player = EntityPlayer::Shared().Player;
  isClientControlServerEntity = player && player->id == newDelegate;
  if (isClientControlServerEntity) {
    if (!syncPosManager) syncPosManager = std::make_unique<SyncPosManager>(*this);
    syncPosManager->Start();
  } else if (syncPosManager) {
    syncPosManager->Stop();
  }
}

void EntityCreature::SetInAttackState(bool state) {
  if (state == isAttacking) return;
  isAttacking = state;
  SetAttr(AttributeNames::Instance().inAttackState, state);
}

// Only monsters and dummies have their row in that table.
void EntityCreature::SetMonsterId(int32_t newMonster) {
  monster = newMonster;
  const EntityConfig& types = EntityConfig::Instance();
  if (entityType != types.ENTITY_TYPE_NAME_MONSTER && entityType != types.ENTITY_TYPE_NAME_DUMMY) return;
  if (!monster_helper::GetMonsterData(monster)) return;  // the log tells
  monsterType = monster_helper::GetMonsterType(monster);
  hitRadius = monster_helper::GetBeHitRadius(monster);
  hitHeight = monster_helper::GetBeHitHeight(monster);
}

float EntityCreature::GetBattleAttribute(int32_t attribute) const {
  const auto found = battleAttributes.find(attribute);
  return found == battleAttributes.end() ? 0 : found->second;
}

void EntityCreature::SetBattleAttribute(int32_t attribute, float value) {
  battleAttributes[attribute] = value;
  const bool isSpeed = attribute == battle_attri_config::ATTRI_ID_MOVE_SPEED_RATE ||
                       attribute == battle_attri_config::ATTRI_ID_MOVE_SPEED_REDUCE_RATE;
  if (!isSpeed || !moveManager) return;
  moveManager->UpdateSpeedRate();
  moveManager->UpdateActorSpeedRate();
}

void EntityCreature::SetBattleAttributes(const std::vector<int32_t>& keys, const std::vector<float>& values) {
  if (keys.empty()) return;
  if (keys.size() != values.size())
    return LoggerHelper::Error("SetBattleAttributes keys.Length != values.Length");
  for (size_t i = 0; i < keys.size(); ++i) SetBattleAttribute(keys[i], values[i]);
  ResetHPMPAndRage();
}

void EntityCreature::ResetHPMPAndRage() {
  const auto whole = [this](int32_t attribute) {
    const auto found = battleAttributes.find(attribute);
    if (found == battleAttributes.end()) throw Error("entity {} has no battle attribute {}", id, attribute);
    return ToInt<int64_t>(found->second);
  };
  int64_t newMaxHp = max_hp, newCurHp = cur_hp();
  if (battleAttributes.contains(battle_attri_config::ATTRI_ID_MAX_HP)) {
    newMaxHp = whole(battle_attri_config::ATTRI_ID_MAX_HP);
    newCurHp = whole(battle_attri_config::ATTRI_ID_CUR_HP);
  }
  const EntityPropertyDefine& names = EntityPropertyDefine::Instance();
  VornWorld::SynEntityAttr(*this, names.max_hp, newMaxHp);
  if (!EntityMgr::Instance().HasLeft(*this)) VornWorld::SynEntityAttr(*this, names.cur_hp, newCurHp);
}

// ---- Fights ----

float EntityCreature::PlaySkillByPos(SkillSlot slot) try {
  const bool isCast = skillManager->PlaySkillByPos(slot) != 0;
  return isCast && skillManager ? skillManager->GetCommonCD() - EnginePropUtils::Now() : 0;
} catch (const std::exception& error) {
  LoggerHelper::Error("PlaySkillByPos:{0}", error.what());
  return -1;
}

void EntityCreature::BreakCurSkill() {
  if (skillManager) skillManager->BreakCurSkill();
}

bool EntityCreature::IsTriggerPlaySkillEvent(int32_t skillId) const {
  return watchedCasts.isOn && (watchedCasts.skillId == 0 || watchedCasts.skillId == skillId);
}

bool EntityCreature::CanSearch() const { return stateManager->CanDO(CharacterAction::SEARCH_ABLE); }
bool EntityCreature::CanActiveMove() const { return stateManager->CanDO(CharacterAction::ACTIVE_MOVE_ABLE); }
bool EntityCreature::CanMove() const { return stateManager->CanDO(CharacterAction::MOVE_ABLE); }
bool EntityCreature::CanTurn() const { return stateManager->CanDO(CharacterAction::TURN_ABLE); }
bool EntityCreature::CanAttack() const { return stateManager->CanDO(CharacterAction::ATTACK_ABLE); }
bool EntityCreature::InState(int32_t state) const { return stateManager && stateManager->InState(state); }

bool EntityCreature::AddBuffer(int32_t bufferId, float duration) {
  return bufferManager->AddBuffer(bufferId, duration, {.isClient = true});
}

void EntityCreature::SetRide(int32_t modelId, float modelScale) {
  if (!rideManager) rideManager = CreatureManagerObjectPool::Create<RideManager>(*this);
  rideManager->SetMount(modelId, modelScale);
}

bool EntityCreature::IsRiding() const { return rideManager && rideManager->isRiding(); }
bool EntityCreature::IsRidingValid() const { return rideManager && rideManager->ride(); }

uint8_t EntityCreature::realCamp() const {
  return skillManager && skillManager->inServerMode() ? faction_id : clientCamp;
}

bool EntityCreature::NeedHitFly() const {
  const EntityConfig& types = EntityConfig::Instance();
  return IsAvatar() || entityType == types.ENTITY_TYPE_NAME_FABAO ||
         entityType == types.ENTITY_TYPE_NAME_PET || entityType == types.ENTITY_TYPE_NAME_TRAP;
}

bool EntityCreature::CanExitMap() const {
  return EnginePropUtils::Now() - hitOrBeHitTime > global_params_helper::hit_state_exit_map_time();
}

void EntityCreature::OnChangeHp(uint32_t casterId, int64_t oldHp, int64_t newHp, int32_t attackType) {
  CallLuaSelfFunction("OnChangeHp", casterId, oldHp, newHp, attackType);
}

void EntityCreature::OnTouchEntity(uint32_t touched) {
  if (touched != id || !actor) return;
  CallLuaSelfFunction("OnTouchEntity");
  if (isInWorld) TellTargetLock([this](PlayerLockTargetManager& lock) { lock.OnTouchEntity(id); });
}

void EntityCreature::OnEnterDistance() { CallLuaSelfFunction("__OnEnterDistance"); }

// ---- Death ----

void EntityCreature::OnDeath() {
  constexpr uint32_t PetStaysMs = 1000;
  isLiving = false;
  clearTargetTime = EnginePropUtils::Now() + ClearTargetDelay();
  if (actor) {
    actor->animationController->Die();
    actor->soundController->PlayDeadSound();
  }
  if (deathController) deathController->OnDeath();
  CallLuaSelfFunction("OnDeath");
  if (IsPlayer()) PlayerEventManager::GetInstance().OnDeath();
  if (!isInWorld) return;  // a script has ended it
  if (entityType == EntityConfig::Instance().ENTITY_TYPE_NAME_PET)
    TimerHeap::AddTimer(PetStaysMs, 0, Action<>::Of<&EntityCreature::HideDeadPet>(this));
  OnDeathEvent.Raise();
}

void EntityCreature::HideDeadPet() {
  if (!isLiving) SetActorVisible(false);
}

void EntityCreature::OnRelive() {
  isLiving = true;
  clearTargetTime = 0;
  if (deathController) deathController->OnRelive();
  CallLuaSelfFunction("OnRelive");
  if (!isInWorld) return;
  if (entityType == EntityConfig::Instance().ENTITY_TYPE_NAME_PET) chosen_look::Show(*this);
}

void EntityCreature::OnEnterGhost() {
  if (actor) actor->animationController->Ghost();
}

bool EntityCreature::clearTarget() const {
  return !isLiving && clearTargetTime != 0 && EnginePropUtils::Now() > clearTargetTime;
}

// ---- Take-off and landing ----

// The buttons show other skills in the air.
void EntityCreature::OnAirChange(bool /*isOnAir*/) {
  if (skillManager) skillManager->OnSlotsChange();
}

// The model tells when it comes to the ground or leaves it. What waits for the ground happens now.
void EntityCreature::OnGroundChange(bool isOnGround) {
  if (!isOnGround) return;
  if (conditionEventManager) conditionEventManager->Trigger(ConditionEventType::OnGround);
  OnLanded();
  if (skillManager && InState(CreatureStateId::Glide)) CastGlideLandingSkill();
}

void EntityCreature::CastGlideLandingSkill() {
  const int32_t* const skill = global_params_helper::GetGlideLandingSkillId().Find(vocation);
  if (skill) skillManager->PlaySkill(*skill);
}
