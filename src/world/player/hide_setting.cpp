#include "world/player/hide_setting.h"

#include <algorithm>

#include "act/actor/act_actor.h"
#include "combat/data/combat_system_tools.h"
#include "combat/move/ride_manager.h"
#include "engine/core/constants/entity_config.h"
#include "world/entity/all_creatures.h"
#include "world/entity/entity_player.h"
#include "world/player/chosen_look.h"

using platform::Ref;

namespace {
const EntityConfig& Types() { return EntityConfig::Instance(); }

// ---- Whom a setting concerns ----

bool IsPlayer(const EntityCreature& creature) { return creature.IsPlayer(); }
bool IsAttached(const EntityCreature& creature) { return VornWorld::Player().Get() == &creature; }
bool IsAvatar(const EntityCreature& creature) {
  return creature.entityType == Types().ENTITY_TYPE_NAME_AVATAR;
}
// Not the client's own copies.
bool IsOtherPlayer(const EntityCreature& creature) {
  return IsAvatar(creature) && !VornWorld::IsClientEntity(creature);
}
bool IsPet(const EntityCreature& creature) { return creature.entityType == Types().ENTITY_TYPE_NAME_PET; }
bool IsMonster(const EntityCreature& creature) {
  return creature.entityType == Types().ENTITY_TYPE_NAME_MONSTER;
}
bool IsPerson(const EntityCreature& creature) {
  return creature.actor && (creature.entityType == Types().ENTITY_TYPE_NAME_NPC ||
                            creature.entityType == Types().ENTITY_TYPE_NAME_PERI);
}

// ---- What it does with them ----

using namespace chosen_look;

void ShowOther(EntityCreature& other) {
  Show(other);
  if (other.rideManager) other.rideManager->RefreshRide();
  // His mount may have come hidden while only he was shown.
  if (other.IsRidingValid()) other.rideManager->ride()->SetVisible(other.actor->IsVisible());
  ShowPetOf(other);
  ShowFabaoOf(other);
}

void ShowAllSkillFx(EntityCreature& other) {
  for (const uint32_t id : {other.id, other.fabao_eid, other.pet_eid}) {
    if (const Ref<EntityCreature> caster = CombatSystemTools::GetCreatureByID(id)) ShowSkillFx(*caster);
  }
}

// Camera and shadow follow his model, so that stays visible.
void ShowPlayer(EntityCreature& player) {
  ShowSkin(player);
  ShowWing(player);
  if (player.rideManager) player.rideManager->RefreshRide();
  ShowPetOf(player);
  ShowFabaoOf(player);
}

using Settings = PlayerSettingManager;
constexpr bool Keeps = true, Shows = false;

constexpr HideSetting Monsters = {"SetHideMonster", &Settings::hideMonster, Keeps, &IsMonster, &ShowMonster};
constexpr HideSetting Table[] = {
    {"SetHideNpc", &Settings::hideNpc, Shows, &IsPerson, &Show},
    {"SetHidePet", &Settings::hidePet, Shows, &IsPet, &Show},

    {"SetHidePlayer", &Settings::hidePlayer, Shows, &IsPlayer, &ShowPlayer},
    {"SetHideMyManteau", &Settings::hideMyManteau, Shows, &IsAttached, &ShowManteau},
    {"SetHideMyFabao", &Settings::hideMyFabao, Shows, &IsAttached, &ShowFabaoOf},
    {"SetHideOtherWing", &Settings::hideOtherWing, Keeps, &IsOtherPlayer, &ShowWing,
     &Settings::hideAllPeopelWing},
    {"SetHideMyWing", &Settings::hideMyWing, Shows, &IsAttached, &ShowWing, &Settings::hideAllPeopelWing},
    {"SetHideAllPeopelWing", &Settings::hideAllPeopelWing, Shows},
    {"SetHideOtherGuard", &Settings::hideOtherGuard, Keeps, &IsOtherPlayer, &ShowGuard,
     &Settings::hideAllPeopelGuard},
    {"SetHideMyGuard", &Settings::hideMyGuard, Shows, &IsAttached, &ShowGuard, &Settings::hideAllPeopelGuard},
    {"SetHideAllPeopelGuard", &Settings::hideAllPeopelGuard, Shows},

    {.name = "SetHideOtherPlayer",
     .flag = &Settings::hideOtherPlayer,
     .keeps = true,
     .concerns = &IsOtherPlayer,
     .apply = &ShowOther,
     .isLazy = true},
    {"SetHideOtherPet", &Settings::hideOtherPet, Keeps, &IsOtherPlayer, &ShowPetOf},
    {"SetHideOtherFabao", &Settings::hideOtherFabao, Keeps, &IsOtherPlayer, &ShowFabaoOf},
    {"SetHideOtherSkillFx", &Settings::hideOtherSkillFx, Keeps, &IsOtherPlayer, &ShowAllSkillFx},
    {"SetHideOtherFlow", &Settings::hideOtherFlow, Keeps, &IsAvatar, &ShowFlow},
};
}  // namespace

std::span<const HideSetting> HideSetting::All() { return Table; }

void HideSetting::Set(int32_t mode) const {
  Settings& settings = Settings::GetInstance();
  bool& isHidden = settings.*flag;
  if (isLazy && (mode == Hide) == isHidden) return;
  if (!keeps || mode == Hide || mode == Show) isHidden = mode == Hide;
  if (everybodys) isHidden |= settings.*everybodys;

  if (concerns) {
    ForEachCreature([this](EntityCreature& creature) {
      if (concerns(creature)) apply(creature);
    });
  }
  for (const HideSetting& single : All()) {
    if (single.everybodys == flag) single.Set(mode);
  }
}

void HideSetting::SetHideMonster(int32_t mode, bool notHideBoss) {
  bool& sparesBosses = Settings::GetInstance().notHideBoss;
  sparesBosses = notHideBoss && (mode == Hide || sparesBosses);
  Monsters.Set(mode);
}
