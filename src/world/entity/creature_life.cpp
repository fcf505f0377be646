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
#include "world/entity/entity_creature.h"
#include "world/entity/position_upload.h"
#include "world/entity/projection_manager.h"
#include "world/entity/sync_pos_manager.h"
#include "world/player/performace_manager.h"

using namespace platform;

namespace {
using Pool = CreatureManagerObjectPool;

template <class Manager> void Take(Ref<Manager>& manager, EntityCreature& creature) {
  if (!manager) manager = Pool::Create<Manager>(creature);
}
template <class Manager> void GiveBack(Ref<Manager>& manager) {
  if (manager) Pool::Release(*manager);
  manager = nullptr;
}

bool IsPerson(const EntityCreature& creature) {
  return creature.entityType.find("Avatar") != std::string::npos ||
         creature.entityType == EntityConfig::Instance().ENTITY_TYPE_NAME_NPC;
}

// The managers that every creature takes when it enters the world.
void VisitManagers(EntityCreature& creature, const auto& visit) {
  visit(creature.moveManager);
  visit(creature.stateManager);
  visit(creature.skillManager);
  visit(creature.bufferManager);
  if (IsPerson(creature)) visit(creature.equipManager);
  visit(creature.conditionEventManager);
}

// A script that fails must not keep the rest of the creature in the world.
void TellOfLeaving(const EntityCreature& creature, const auto& tell) {
  RunLogged([&] { return fmt::format("leaving of {} {}", creature.entityType, creature.id); }, tell);
}

// The client's own code moves such creatures, and not the server.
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

// A creature that is asked into the world while it is there keeps its managers and its place in the crowd.
void EntityCreature::OnEnterWorld() {
  if (!isInWorld) crowd.Judge();
  TakeManagers();
  EntityLuaBase::OnEnterWorld();
  if (!isInWorld) return;
  TakeMoveMode();
  ProjectionManager::GetInstance().OnCreatureEnterWorld(*this);
  if (state_cell != 0) stateManager->OnStateChange();  // the word came before the manager
}

void EntityCreature::TakeManagers() {
  VisitManagers(*this, [this](auto& manager) { Take(manager, *this); });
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
  TellOfLeaving(*this, [this] { EntityLuaBase::OnLeaveWorld(); });
  EndStay();
}

void EntityCreature::ForgetManagers() {
  VisitManagers(*this, [](auto& manager) { GiveBack(manager); });
  actorWish.End();  // scripts that heard of the leaving may have wished for a model
}

void EntityCreature::OnRelease() {
  TellOfLeaving(*this, [this] { EntityLuaBase::OnRelease(); });
  EndStay();
  ClearData();
}

// Attributes and position come only after this. A model that would be there at once waits for them, until
// `OnEnterSpace`.
void EntityCreature::OnReuse(uint32_t newId) {
  isComingBack = true;
  VisitManagers(*this, [this](auto& manager) {
    if (!manager) return;
    manager->Release();  // a script may have turned to the creature while it waited
    manager->SetOwner(*this);
  });
  TakeManagers();                             // whoever ended before it entered the world has none
  if (equipManager) equipManager->Release();  // until its model comes, when its class is known
  crowd.Judge();
  if (actorID != 0) ChooseActor(replacedActorID != 0 ? replacedActorID : actorID);
  EntityLuaBase::OnReuse(newId);
  if (!isInWorld) return;
  TakeMoveMode();
  ProjectionManager::GetInstance().OnCreatureEnterWorld(*this);
  if (!isLoadImmediately) LoadMissingActor();
  OnRelive();
}

// Its script may hear of its death, and needs the attributes for that.
void EntityCreature::SetAttrsByLuaTable(std::string_view attributes) {
  EntityLuaBase::SetAttrsByLuaTable(attributes);
  if (std::exchange(isComingBack, false) && isInWorld && state_cell != 0) stateManager->OnStateChange();
}

// Ends what belongs to one stay in the world. The managers go before the model, on which buffs have effects.
void EntityCreature::EndStay() {
  VisitManagers(*this, [](auto& manager) {
    if (manager) manager->Release();
  });
  ProjectionManager::GetInstance().OnCreatureLeaveWorld(*this);
  crowd.Leave();
  GiveBack(rideManager);
  if (entityType == EntityConfig::Instance().ENTITY_TYPE_NAME_NPC)
    PerformaceManager::GetInstance().GetNPCHandler().OnNPCLeaveWorld(*this);
  if (!IsPlayer()) DestroyActor();
  npcIcon.Hide();
  GiveBack(trapManager);
  GiveBack(throwObjectManager);
  syncPosManager.reset();
  if (std::exchange(hearsTouches, false))
    EventDispatcher::RemoveEventListener<&EntityCreature::OnTouchEntity>(
        TouchEvents::Instance().ON_TOUCH_ENTITY, this);
  if (peri_eid != 0) VornWorld::DestroyEntity(std::exchange(peri_eid, 0));
}

// For the next life. `CreatureSettings` stay.
void EntityCreature::ClearData() {
  static_cast<CreatureAttributes&>(*this) = {};
  told = {};
  id = 0;
  isClientControlServerEntity = false;
  showEntityDict.clear();
  showEntityList.items.clear();
  isInit = isDramaEntity = initFabao = false;
  customControllerPath.clear();
  unknownActorID = 0;
  actorWish.End();  // the end of the spirit may have led to a wish
  watchedCasts = {};
  crowd.Forget();

  visible = show = isActorVisible = isCollidable = true;
  scale.Reset();
  superArmorLevel = 0;
  checkCrashWall = false;
  OnDeathEvent.RemoveAll();
}

// ---- Its first buffs ----

// Unlike other entities, creatures don't tell their scripts.
void EntityCreature::OnCellAttached() {
  isCellAttached = true;
  isInit = false;
  CheckCellAttachedAndActorLoaded();
}

// A buff may end the creature, or change its model.
void EntityCreature::CheckCellAttachedAndActorLoaded() {
  if (isInit || !isInWorld || !actor || (IsPlayer() && !isCellAttached)) return;
  isInit = true;
  if (IsPlayer()) bufferManager->ClearAllServerBuffer();
  for (const std::string& buffs : {buff_allclients, buff_client})
    RunLogged([&] { return fmt::format("first buffs of {} {}", entityType, id); },
              [&] { AddBuffOnEnterWorld(buffs); });
}

void EntityCreature::AddBuffOnEnterWorld(const std::string& buffs) {
  if (buffs.empty()) return;
  const uint64_t now = Global::serverTimeStamp();
  for (const auto& [buff, end] : data_parse_helper::ParseDictionaryIntUInt64(buffs)) {
    if (!isInWorld) return;
    if (end != 0 && end <= now) continue;
    const float duration = end == 0 ? BufferManager::WithoutEnd : static_cast<float>(end - now);
    bufferManager->AddBuffer(buff, duration, {});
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
  Entity* const spirit = VornWorld::GetEntity(peri_eid);
  if (spirit && spirit->position != newPosition) spirit->Teleport(newPosition);
}

void EntityCreature::TeleportClient(Vector3 newPosition) {
  position = newPosition;
  if (actor) actor->SetPosition(newPosition);
}

Vector3 EntityCreature::face() const {
  return actor ? actor->GetTransform().GetEulerAngles() / world::DegreesPerUnit : Vector3();
}
void EntityCreature::SetFace(Vector3 newFace) {
  SetRotation(Quaternion::FromEuler(newFace * world::DegreesPerUnit));
}
