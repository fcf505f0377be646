#include "world/player/chosen_look.h"

#include <algorithm>
#include <string>

#include "act/actor/act_actor.h"
#include "combat/data/combat_system_tools.h"
#include "combat/state/creature_state_id.h"
#include "engine/core/constants/entity_config.h"
#include "engine/core/world/vorn_world.h"
#include "world/entity/entity_player.h"
#include "world/player/player_setting_manager.h"

using platform::Ref;

namespace chosen_look {
namespace {
const PlayerSettingManager& Wishes() { return PlayerSettingManager::GetInstance(); }
const EntityConfig& Types() { return EntityConfig::Instance(); }

// Only the player knows the bosses. Without him any monster may be one.
bool IsSpared(const EntityCreature& monster) {
  if (!Wishes().hideMonster || !Wishes().notHideBoss) return false;
  const Ref<EntityPlayer> player = EntityPlayer::Shared().Player;
  return !player || player->showBossBloodType.contains(monster.monsterType);
}

// What belongs to a player goes with him.
bool IsWantedWithOwner(const EntityCreature& creature, bool isHiddenIfMine, bool isHiddenIfOthers) {
  const Ref<EntityPlayer> player = EntityPlayer::Shared().Player;
  if (player && creature.owner_id == player->id) return !isHiddenIfMine && !Wishes().hidePlayer;
  const Ref<EntityCreature> owner = CombatSystemTools::GetCreatureByID(creature.owner_id);
  return !isHiddenIfOthers && !Wishes().hideOtherPlayer && !(owner && owner->crowd.isHideEntity());
}

bool IsWantedPlayer(const EntityCreature& other) {
  const bool isOfServer = !VornWorld::IsClientEntity(other);
  return !(Wishes().hideOtherPlayer && isOfServer) && !other.crowd.isHideEntity();
}
}  // namespace

bool IsWanted(const EntityCreature& creature) {
  const std::string& type = creature.entityType;
  if (type == Types().ENTITY_TYPE_NAME_AVATAR) return IsWantedPlayer(creature);
  if (type == Types().ENTITY_TYPE_NAME_MONSTER) return !Wishes().hideMonster || IsSpared(creature);
  if (type == Types().ENTITY_TYPE_NAME_NPC || type == Types().ENTITY_TYPE_NAME_PERI)
    return creature.IsDefaultModel() ? creature.actorVisible() : !Wishes().hideNpc;
  if (type == Types().ENTITY_TYPE_NAME_PET)
    return !creature.InState(CreatureStateId::Death) && !Wishes().hidePet &&
           IsWantedWithOwner(creature, false, Wishes().hideOtherPet);
  if (type == Types().ENTITY_TYPE_NAME_FABAO)
    return IsWantedWithOwner(creature, Wishes().hideMyFabao, Wishes().hideOtherFabao);
  return true;
}

void Show(EntityCreature& creature) { creature.SetActorVisible(IsWanted(creature)); }

void ShowMonster(EntityCreature& monster) {
  if (!IsSpared(monster)) Show(monster);
}

void ShowPetOf(EntityCreature& owner) {
  if (const Ref<EntityCreature> pet = CombatSystemTools::GetCreatureByID(owner.pet_eid)) Show(*pet);
}
void ShowFabaoOf(EntityCreature& owner) {
  if (const Ref<EntityCreature> fabao = CombatSystemTools::GetCreatureByID(owner.fabao_eid)) Show(*fabao);
}

// ---- On its model ----

void ShowSkin(EntityCreature& player) {
  if (player.actor) player.actor->SetHideSkin(Wishes().hidePlayer);
}

void ShowManteau(EntityCreature& player) {
  if (player.actor) player.actor->equipController->SetManteauShow(!Wishes().hideMyManteau);
}

void ShowGuard(EntityCreature& wearer) {
  const bool isHidden = wearer.IsPlayer() ? Wishes().hideMyGuard : Wishes().hideOtherGuard;
  if (wearer.actor) wearer.actor->equipController->SetGuardShow(!isHidden);
}

void ShowWing(EntityCreature& wearer) {
  const bool isHidden =
      wearer.IsPlayer() ? Wishes().hideMyWing || Wishes().hidePlayer : Wishes().hideOtherWing;
  if (wearer.actor) wearer.actor->equipController->SetWingShow(!isHidden);
}

void ShowFlow(EntityCreature& other) {
  if (other.actor) other.actor->equipController->SetEquipFlowShow(!Wishes().hideOtherFlow);
}

void ShowSkillFx(EntityCreature& other) {
  if (other.actor) other.actor->isHideFX = Wishes().hideOtherSkillFx;
}

void ShowEquipFx(EntityCreature& wearer) {
  const std::string* const types[] = {
      &Types().ENTITY_TYPE_NAME_AVATAR,  &Types().ENTITY_TYPE_NAME_PLAYER_AVATAR,
      &Types().ENTITY_TYPE_NAME_MONSTER, &Types().ENTITY_TYPE_NAME_DUMMY,
      &Types().ENTITY_TYPE_NAME_PET,     &Types().ENTITY_TYPE_NAME_FABAO,
      &Types().ENTITY_TYPE_NAME_NPC};
  const bool isConcerned = std::ranges::any_of(types, [&](auto type) { return *type == wearer.entityType; });
  if (isConcerned) wearer.RefreshActorFxShow(!Wishes().disableFx);
}
}  // namespace chosen_look
