// How a creature comes into the world and leaves it, and where it is.

#include <algorithm>
#include <utility>

#include "act/actor/act_actor.h"
#include "combat/buff/buffer_manager.h"
#include "combat/buff/condition_event_manager.h"
#include "combat/equipment/equip_manager.h"
#include "combat/managers/creature_manager_object_pool.h"
#include "combat/move/move_manager.h"
#include "combat/move/ride_manager.h"
#include "combat/skill/skill_manager.h"
#include "combat/spawn/throw_object_manager.h"
#include "combat/spawn/trap_manager.h"
#include "combat/state/state_manager.h"
#include "config/lookups/data_parse_helper.h"
#include "engine/core/constants/entity_config.h"
#include "engine/core/world/vorn_world.h"
#include "foundation/events/event_dispatcher.h"
#include "foundation/events/event_names.h"
#include "foundation/time/global.h"
#include "platform/core/go_on.h"
#include "world/entity/entity_creature.h"
#include "world/entity/projection_manager.h"
#include "world/entity/sync_pos_manager.h"
#include "world/player/performace_manager.h"
#include "world/player/player_setting_manager.h"

using namespace platform;

namespace {
using Pool = CreatureManagerObjectPool;

// How many monsters, and how many players of the servers, are shown.
struct Crowds {
  int32_t monsters = 0;
  int32_t players = 0;
};

template <class Manager> void Take(Ref<Manager>& manager, EntityCreature& creature) {
  if (!manager) manager = Pool::Create<Manager>(creature);
}
template <class Manager> void GiveBack(Ref<Manager>& manager) {
  if (manager) Pool::Release(*manager);
  manager = nullptr;
}

// Those that it has taken when it came. Effects of buffs end before their model goes.
void VisitManagers(const EntityCreature& creature, const auto& visit) {
  const auto visitOne = [&](const auto& manager) {
    if (manager) visit(*manager);
  };
  visitOne(creature.moveManager);
  visitOne(creature.stateManager);
  visitOne(creature.skillManager);
  visitOne(creature.bufferManager);
  visitOne(creature.equipManager);
  visitOne(creature.conditionEventManager);
}

bool IsPerson(const EntityCreature& creature) {
  return creature.entityType.find("Avatar") != std::string::npos ||
         creature.entityType == EntityConfig::Instance().ENTITY_TYPE_NAME_NPC;
}

// Those that whoever has made the creature moves, and not the server.
bool IsMovedByItsMaker(const EntityCreature& creature) {
  static constexpr const std::string EntityConfig::*Types[] = {
      &EntityConfig::ENTITY_TYPE_NAME_DUMMY,
      &EntityConfig::ENTITY_TYPE_NAME_SKILL_SHOW_AVATAR,
      &EntityConfig::ENTITY_TYPE_NAME_PET,
      &EntityConfig::ENTITY_TYPE_NAME_FABAO,
      &EntityConfig::ENTITY_TYPE_NAME_CREATE_ROLE_AVATAR,
      &EntityConfig::ENTITY_TYPE_NAME_TRAP,
      &EntityConfig::ENTITY_TYPE_NAME_THROWOBJECT};
  return std::ranges::any_of(
      Types, [&](auto type) { return creature.entityType == EntityConfig::Instance().*type; });
}
}  // namespace

// Its attributes may have come before the managers that listen to them.
void EntityCreature::OnEnterWorld() {
  JudgeCrowd();
  TakeManagers();
  EntityLuaBase::OnEnterWorld();
  if (!isInWorld) return;
  TakeMoveMode();
  ProjectionManager::GetInstance().OnCreatureEnterWorld(*this);
  stateManager->OnStateChange();
}

// One that is asked into the world once more keeps those that it has.
void EntityCreature::TakeManagers() {
  Take(conditionEventManager, *this);
  Take(moveManager, *this);
  Take(stateManager, *this);
  Take(skillManager, *this);
  Take(bufferManager, *this);
  if (IsPerson(*this)) Take(equipManager, *this);
}

void EntityCreature::TakeMoveMode() {
  using enum AccordingMode;
  moveManager->defaultAccordingMode = IsMovedByItsMaker(*this) ? AccordingActor : AccordingEntity;
  moveManager->SetAccordingMode(moveManager->defaultAccordingMode);
}

void EntityCreature::OnLeaveWorld() {
  Leave();
  ForgetManagers();
}

void EntityCreature::Leave() {
  EntityLuaBase::OnLeaveWorld();
  VisitManagers(*this, Pool::Release);
  EndStay();
}

void EntityCreature::ForgetManagers() {
  moveManager = nullptr;
  stateManager = nullptr;
  skillManager = nullptr;
  bufferManager = nullptr;
  equipManager = nullptr;
  conditionEventManager = nullptr;
}

void EntityCreature::OnRelease() {
  EntityLuaBase::OnRelease();
  VisitManagers(*this, [](PooledManager& manager) { manager.Release(); });
  EndStay();
  ClearData();
}

// Its attributes come after this.
void EntityCreature::OnReuse(uint32_t newId) {
  VisitManagers(*this, [this](PooledManager& manager) { manager.SetOwner(*this); });
  EntityLuaBase::OnReuse(newId);
  if (!isInWorld) return;
  TakeMoveMode();
  JoinCrowd();
  ProjectionManager::GetInstance().OnCreatureEnterWorld(*this);
  if (!actor && actorRequest.expired()) CreateActor();
  OnRelive();
}

// What ends with each of its lives.
void EntityCreature::EndStay() {
  const EntityConfig& types = EntityConfig::Instance();
  ProjectionManager::GetInstance().OnCreatureLeaveWorld(*this);
  LeaveCrowd();
  GiveBack(rideManager);
  if (entityType == types.ENTITY_TYPE_NAME_NPC)
    GoOn([this] { PerformaceManager::GetInstance().GetNPCHandler().OnNPCLeaveWorld(*this); });
  if (!IsPlayer()) DestroyActor();
  npcIcon.Hide();
  GiveBack(trapManager);
  GiveBack(throwObjectManager);
  syncPosManager.reset();
  if (peri_eid != 0) VornWorld::DestroyEntity(std::exchange(peri_eid, 0));
  if (std::exchange(hearsTouches, false))
    EventDispatcher::RemoveEventListener<&EntityCreature::OnTouchEntity>(
        TouchEvents::Instance().ON_TOUCH_ENTITY, this);
}

// For its next life. What scripts have set stays.
void EntityCreature::ClearData() {
  static_cast<CreatureAttributes&>(*this) = {};
  told = {};
  id = 0;
  isClientControlServerEntity = false;
  showEntityDict.clear();
  showEntityList.items.clear();
  isInit = isDramaEntity = false;
  customControllerPath.clear();
  watchedCasts = {};

  visible = show = isActorVisible = isCollidable = true;
  scaleMlps.clear();
  superArmorLevel = 0;
}

// ---- Crowds ----

// A monster counts itself, too.
void EntityCreature::JudgeCrowd() {
  const EntityConfig& types = EntityConfig::Instance();
  const PlayerSettingManager& settings = PlayerSettingManager::GetInstance();
  LeaveCrowd();
  const auto [monsters, players] = Singleton<Crowds>();
  if (entityType == types.ENTITY_TYPE_NAME_MONSTER)
    isHiddenMonster = monsters + 1 >= settings.maxScreenMonsterCount;
  if (entityType == types.ENTITY_TYPE_NAME_AVATAR)
    isHiddenPlayer = players >= settings.maxScreenPlayerCount && !VornWorld::IsClientEntity(*this);
  JoinCrowd();
}

void EntityCreature::SetIsHideEntity(bool isHidden) {
  isHiddenPlayer = isHidden;
  JoinCrowd();
}

void EntityCreature::SetIsHideMonster(bool isHidden) {
  isHiddenMonster = isHidden;
  JoinCrowd();
}

// If it is shown.
void EntityCreature::JoinCrowd() {
  const EntityConfig& types = EntityConfig::Instance();
  LeaveCrowd();
  if (entityType == types.ENTITY_TYPE_NAME_MONSTER && !isHiddenMonster) crowd = &Singleton<Crowds>().monsters;
  if (entityType == types.ENTITY_TYPE_NAME_AVATAR && !isHiddenPlayer && !VornWorld::IsClientEntity(*this))
    crowd = &Singleton<Crowds>().players;
  if (crowd) ++*crowd;
}

void EntityCreature::LeaveCrowd() {
  if (crowd) --*crowd;
  crowd = nullptr;
}

// ---- Its first buffs ----

// The scripts don't hear of this.
void EntityCreature::OnCellAttached() {
  isCellAttached = true;
  isInit = false;
  CheckCellAttachedAndActorLoaded();
}

void EntityCreature::CheckCellAttachedAndActorLoaded() {
  if (isInit || !actor || !bufferManager || (IsPlayer() && !isCellAttached)) return;
  if (IsPlayer()) bufferManager->ClearAllServerBuffer();
  AddBuffOnEnterWorld(buff_allclients);
  AddBuffOnEnterWorld(buff_client);
  isInit = true;
}

void EntityCreature::AddBuffOnEnterWorld(const std::string& buffs) {
  if (buffs.empty()) return;
  const uint64_t now = Global::serverTimeStamp();
  for (const auto& [buff, end] : data_parse_helper::ParseDictionaryIntUInt64(buffs)) {
    if (end != 0 && end <= now) continue;
    const float duration = end == 0 ? BufferManager::WithoutEnd : static_cast<float>(end - now);
    GoOn([&] { bufferManager->AddBuffer(buff, duration, {}); });
  }
}

// ---- Its place ----

void EntityCreature::SetRotation(Quaternion newRotation) {
  Entity::SetRotation(newRotation);
  if (actor) actor->GetTransform().SetRotation(newRotation);
}

void EntityCreature::Teleport(Vector3 newPosition) {
  Entity::Teleport(newPosition);
  if (!actor) return;
  actor->SetPosition(newPosition);
  actor->ToGround();
  if (Entity* const spirit = VornWorld::GetEntity(peri_eid)) spirit->Teleport(newPosition);
}

void EntityCreature::TeleportClient(Vector3 newPosition) {
  position = newPosition;
  if (actor) actor->SetPosition(newPosition);
}

Vector3 EntityCreature::face() const {
  return actor ? actor->GetTransform().GetEulerAngles() / 2 : Vector3();
}
void EntityCreature::SetFace(Vector3 newFace) { SetRotation(Quaternion::FromEuler(newFace * 2)); }
