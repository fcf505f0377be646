#include "combat/equipment/equip_manager.h"

#include "act/actor/act_actor.h"
#include "act/equip/model_equip_tools.h"
#include "act/system/act_runtime_data.h"
#include "combat/state/creature_state_id.h"
#include "engine/core/constants/entity_config.h"
#include "engine/core/constants/entity_property_define.h"
#include "engine/core/entity/entity_mgr.h"
#include "engine/core/entity/entity_property_manager.h"
#include "foundation/log/logger_helper.h"
#include "foundation/text/a10001.h"
#include "foundation/time/timer_heap.h"
#include "world/entity/entity_player.h"
#include "world/player/player_setting_manager.h"

using platform::Ref;

namespace {
constexpr uint32_t SettlingMs = 3000;  // several changes in a row are one for the server

struct EquipNames : foundation::Names<EquipNames> {
  const std::string facade = Text(11043);
  const std::string set_facade_req = Text(11044);
};
}  // namespace

void EquipManager::SetOwner(EntityCreature& creature) {
  PooledManager::SetOwner(creature);
  EntityPropertyManager::Instance().AddEventListener<&EquipManager::OnFacadeChange>(
      creature, EntityPropertyDefine::Instance().facade, this);
  if (!TakeFacade() && !IsNpc()) shown = ModelEquipTools::CreateAvatarModelData(creature.vocation);
  isUntold = true;
  OnActorLoaded();
}

void EquipManager::Release() {
  if (owner) {
    EntityPropertyManager::Instance().RemoveEventListener<&EquipManager::OnFacadeChange>(
        owner, EntityPropertyDefine::Instance().facade, this);
  }
  TimerHeap::DelTimer(synTimerID);
  PooledManager::Release();
  curEquipInfo.clear();
  wished = shown = {};
  isUntold = false;
  synTimerID = TimerHeap::INVALID_ID;
}

// The model of a transformed creature isn't its own.
void EquipManager::OnActorLoaded() {
  if (!IsTransformed()) {
    RefreshEquip(true);
  } else if (owner->IsPlayer()) {
    RefreshEquip();
  }
}

// The player looks as his scripts wish, whatever comes back from the server.
void EquipManager::OnFacadeChange() {
  if (owner && !owner->IsPlayer() && TakeFacade()) ReloadEquip();
}

// Gives false if the attribute says nothing new.
bool EquipManager::TakeFacade() {
  if (owner->facade.empty() || owner->facade == curEquipInfo) return false;
  curEquipInfo = owner->facade;
  ModelEquipTools::ResetAvatarModelDataByString(shown, curEquipInfo);
  wished = shown;
  return true;
}

void EquipManager::SetCurEquip(ACTEquipmentType kind, const AvatarEquipInfo& wish) {
  const EquipSlot* slot = EquipSlot::Find(kind);
  if (!slot) return;
  AvatarEquipInfo info = wished.GetEquipInfo(kind);
  for (size_t i = 0; i < slot->choices; ++i) info.Set(i, wish.Get(i));
  wished.GetEquipInfo(kind) = info;
  RefreshEquip();
}

void EquipManager::AddEquip(const AvatarEquipInfo& wish) {
  if (const ACTEquip::Record record = ACTRunTimeData::GetEquipmentData(wish.equipID))
    SetCurEquip(record->EquipType, wish);
}

void EquipManager::RefreshEquip(bool isModelNew) {
  if (!owner || !owner->actor) return;
  const bool isScripted = IsDressedByScripts();
  const bool hasChanged = isScripted && TakeWishes();
  if (hasChanged || isModelNew) ReloadEquip();
  if (isScripted) CheckSynInfoToServer();
}

// Gives false if the wishes change nothing.
bool EquipManager::TakeWishes() {
  AvatarModelData next = wished;
  for (const EquipSlot& slot : EquipSlots) {
    AvatarEquipInfo& info = next.GetEquipInfo(slot.kind);
    if (info.equipID == 0) info.equipID = slot.GetDefault(owner->vocation);
    if (info.equipID == 0) info = {};
  }
  if (next == shown) return false;
  shown = next;
  isUntold = true;
  return true;
}

void EquipManager::ReloadEquip() try {
  if (!owner || !owner->actor || (IsNpc() && owner->facade.empty())) return;
  const Ref<ACTActor> actor = owner->actor;
  const int32_t vocation = owner->vocation;
  for (const EquipSlot& slot : EquipSlots) {
    ACTEquip& part = *actor->equipController->FindPart(slot.kind);
    part.defaultEquipID = slot.GetDefault(vocation);
    part.PutOn(slot.Choose(shown.GetEquipInfo(slot.kind)));
  }
} catch (const std::exception& error) {
  LoggerHelper::Except(error, "EquipManager.ReloadEquip");
}

void EquipManager::HideDataSynInfoToServer() {
  isUntold = true;
  CheckSynInfoToServer();
}

void EquipManager::CheckSynInfoToServer() {
  if (!owner) return;
  if (!owner->IsPlayer()) {
    curEquipInfo = owner->facade = GetEquipInfoStr();
    return;
  }
  if (!isUntold || IsTransformed()) return;
  isUntold = false;
  TimerHeap::DelTimer(synTimerID);
  synTimerID =
      TimerHeap::AddTimer(SettlingMs, 0, platform::Action<>::Of<&EquipManager::SynInfoToServer>(this));
  SyncShowPlayerFacade();
}

void EquipManager::SynInfoToServer() {
  synTimerID = TimerHeap::INVALID_ID;
  if (!owner) return;
  const std::string info = GetEquipInfoStr();
  if (info == owner->facade) return;
  owner->facade = info;
  owner->RpcCall(EquipNames::Instance().set_facade_req, {info});
}

void EquipManager::SyncShowPlayerFacade() {
  const Ref<EntityPlayer> player = EntityPlayer::Shared().Player;
  const Ref<EntityCreature> copy = EntityPlayer::Shared().ShowPlayer;
  if (!player || !copy || player->isPreviewState || !player->equipManager) return;
  EntityMgr::Instance().SetAttr(*copy, EquipNames::Instance().facade,
                                player->equipManager->GetEquipInfoStr(true));
}

std::string EquipManager::GetEquipInfoStr(bool isForCopy) const {
  const PlayerSettingManager& settings = PlayerSettingManager::GetInstance();
  AvatarModelData visible = shown;
  if (settings.hideMyManteau) visible.GetEquipInfo(ACTEquipmentType::Manteau) = {};
  if (settings.hideMyWing) visible.GetEquipInfo(ACTEquipmentType::Wing) = {};
  if (settings.hideMyGuard || isForCopy) visible.GetEquipInfo(ACTEquipmentType::Guard) = {};
  return ModelEquipTools::CalculateEquipInfoStr(visible);
}

bool EquipManager::IsNpc() const {
  return owner->entityType == EntityConfig::Instance().ENTITY_TYPE_NAME_NPC;
}

bool EquipManager::IsDressedByScripts() const {
  return owner->IsPlayer() || owner == EntityPlayer::Shared().ShowPlayer ||
         owner->entityType == EntityConfig::Instance().ENTITY_TYPE_NAME_CREATE_ROLE_AVATAR;
}

bool EquipManager::IsTransformed() const { return owner && owner->InState(CreatureStateId::Transform); }
