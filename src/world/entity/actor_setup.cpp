// How a loaded model becomes that of its creature.

#include <algorithm>

#include "act/actor/act_actor.h"
#include "act/actor/animation_event.h"
#include "act/system/act_system_adapter.h"
#include "act/system/act_system_tools.h"
#include "audio/audio_manager.h"
#include "combat/data/combat_system_tools.h"
#include "combat/death/actor_death_controller.h"
#include "combat/equipment/equip_manager.h"
#include "combat/managers/creature_manager_object_pool.h"
#include "combat/move/move_manager.h"
#include "combat/skill/skill_manager.h"
#include "combat/spawn/throw_object_manager.h"
#include "config/lookups/global_params_helper.h"
#include "engine/core/constants/entity_config.h"
#include "engine/core/constants/physics_layer_define.h"
#include "engine/core/world/vorn_world.h"
#include "foundation/log/logger_helper.h"
#include "platform/core/go_on.h"
#include "platform/media/audio_listener.h"
#include "world/entity/entity_player.h"
#include "world/player/performace_manager.h"
#include "world/player/player_setting_manager.h"
#include "world/player/player_skill_preview_manager.h"

using namespace platform;

namespace {
const PlayerSettingManager& Settings() { return PlayerSettingManager::GetInstance(); }

Ref<EntityCreature> OwnerOf(const Entity& entity) {
  return CombatSystemTools::GetCreatureByID(entity.owner_id);
}

// What belongs to another player goes with him.
bool IsHiddenWithOwner(const EntityCreature& creature) {
  const Ref<EntityCreature> owner = OwnerOf(creature);
  return Settings().hideOtherPlayer || (owner && owner->isHideEntity());
}

bool IsShownMonster(const EntityCreature& monster) {
  if (!Settings().hideMonster) return true;
  const Ref<EntityPlayer> player = EntityPlayer::Shared().Player;
  return Settings().notHideBoss && (!player || player->showBossBloodType.contains(monster.monsterType));
}

bool IsShownPlayer(const EntityCreature& player) {
  const bool isOfServer = !VornWorld::IsClientEntity(player);
  return !(Settings().hideOtherPlayer && isOfServer) && !player.isHideEntity();
}
}  // namespace

// The steps go on when one of them fails. A script that takes the model away ends them all.
class ActorSetup {
 public:
  explicit ActorSetup(EntityCreature& creature)
      : creature(creature), actor(creature.actor), body(actor->GetOwner()), start(creature.position) {}

  void Run() {
    for (const auto& [tag, step] : Steps) {
      if (!creature.isInWorld || !actor || creature.actor != actor) return;
      try {
        (this->*step)();
      } catch (const std::exception& error) {
        LoggerHelper::Error("{0}{1}", tag, error.what());
      }
    }
  }

 private:
  struct Step {
    std::string_view tag;
    void (ActorSetup::*run)();
  };
  static const Step Steps[12];

  template <class... Types> bool Is(Types... types) const {
    return ((creature.entityType == EntityConfig::Instance().*types) || ...);
  }
  bool BelongsToPlayer() const {
    const Ref<EntityPlayer> player = EntityPlayer::Shared().Player;
    return player && creature.owner_id == player->id;
  }

  void StandInWorld() {
    actor->SetPosition(creature.position);
    actor->GetBody().SetRotation(creature.rotation);
    if (creature.equipManager) creature.equipManager->OnActorLoaded();
    body.SetName(fmt::format("{} - {}", creature.entityType, creature.id));
    actor->ToGround();
    if (const Ref<AudioListener> listener = body.Get<AudioListener>()) listener->SetEnabled(false);

    ACTActorController& movement = *actor->actorController;
    creature.boxHeight = movement.GetHeight();
    movement.isStatic = creature.isStatic;
    movement.gravity = creature.Gravity == -1 ? global_params_helper::defaultGravity() : creature.Gravity;
    creature.position.y = actor->GetPosition().y;

    creature.ResetCityState();
    actor->actorState->OnGroundChange.Add<&EntityCreature::OnGroundChange>(&creature);
    creature.RefreshActorVisible();  // it may have been hidden before its model came
    EntityCreature::Inspect(creature);
  }

  void BeginCreatedRole() {
    if (!Is(&EntityConfig::ENTITY_TYPE_NAME_CREATE_ROLE_AVATAR)) return;
    actor->actorState->IsReady = false;
    creature.ListenHere();
    actor->equipController->SetGuardShow(false);
  }

  void BeginPanelModel() {
    if (!Is(&EntityConfig::ENTITY_TYPE_NAME_UISHOWENTITY)) return;
    body.Persist();
    creature.position = start;
    actor->SetPosition(start);
    actor->actorController->gravity = 0;
    creature.moveManager->SetAccordingMode(AccordingMode::AccordingActor);
    actor->SetLayer(PhysicsLayerDefine::Instance().UI, true);
  }

  void BeginPet() {
    if (!Is(&EntityConfig::ENTITY_TYPE_NAME_PET)) return;
    if (BelongsToPlayer()) return body.Persist();
    actor->isHideFX = Settings().hideOtherSkillFx;
    creature.SetActorVisible(!Settings().hideOtherPet && !IsHiddenWithOwner(creature));
  }

  void BeginFabao() {
    if (!Is(&EntityConfig::ENTITY_TYPE_NAME_FABAO)) return;
    actor->actorController->needFixHeight = true;
    actor->ToGround();
    if (const Ref<EntityCreature> wearer = OwnerOf(creature)) wearer->WearFabao(creature);
    if (BelongsToPlayer()) return creature.SetActorVisible(!Settings().hideMyFabao);
    actor->isHideFX = Settings().hideOtherSkillFx;
    creature.SetActorVisible(!Settings().hideOtherFabao && !IsHiddenWithOwner(creature));
  }

  void BeginAvatar() {
    if (!creature.IsAvatar()) return;
    if (const Ref<EntityCreature> fabao = CombatSystemTools::GetCreatureByID(creature.fabao_eid))
      creature.WearFabao(*fabao);
  }

  void BeginSpawned() {
    if (Is(&EntityConfig::ENTITY_TYPE_NAME_PERI) && BelongsToPlayer()) {
      body.Persist();
      creature.moveManager->SetAccordingMode(AccordingMode::AccordingActor);
    }
    if (Is(&EntityConfig::ENTITY_TYPE_NAME_TRAP)) actor->actorController->gravity = 0;
    if (!Is(&EntityConfig::ENTITY_TYPE_NAME_THROWOBJECT)) return;
    if (const Ref<Animator> animator = actor->animationController->GetAnimator()) animator->SetEnabled(false);
    actor->actorController->gravity = 0;
    if (!creature.skillManager->inServerMode() && !creature.throwObjectManager)
      creature.throwObjectManager = CreatureManagerObjectPool::Create<ThrowObjectManager>(creature);
  }

  void TellScript() {
    creature.CallLuaSelfFunction("OnActorLoaded");
    if (actor && creature.actor == actor) actor->soundController->PlayBornSound();
  }

  void TakeHabits() {
    if (Is(&EntityConfig::ENTITY_TYPE_NAME_MONSTER) && actor->actorData &&
        !actor->actorData->FootSoundList.empty())
      actor->IsUseFootSmoke = false;
    if (!creature.hasActorDeathController) return;
    Ref<ActorDeathController> death = body.Get<ActorDeathController>();  // the model may bring one
    if (!death) death = body.Add<ActorDeathController>();
    death->SetEntityInfo(creature);
    creature.deathController = death;
  }

  void ShowAsSettingsWant() {
    ACTEquipController& wears = *actor->equipController;
    if (Is(&EntityConfig::ENTITY_TYPE_NAME_SKILL_SHOW_AVATAR)) {
      StandOnStage();
    } else if (Is(&EntityConfig::ENTITY_TYPE_NAME_AVATAR)) {
      creature.SetActorMode(creature.fight_idle_state());
      wears.SetGuardShow(!Settings().hideOtherGuard);
      wears.SetWingShow(!Settings().hideOtherWing);
      wears.SetEquipFlowShow(!Settings().hideOtherFlow);
      actor->isHideFX = Settings().hideOtherSkillFx;
      creature.SetActorVisible(IsShownPlayer(creature));
      ShowPet();
    } else if (Is(&EntityConfig::ENTITY_TYPE_NAME_PLAYER_AVATAR)) {
      creature.SetActorMode(creature.fight_idle_state());
      wears.SetGuardShow(!Settings().hideMyGuard);
      wears.SetWingShow(!Settings().hideMyWing);
      wears.SetManteauShow(!Settings().hideMyManteau);
      if (const Ref<EntityCreature> fabao = CombatSystemTools::GetCreatureByID(creature.fabao_eid))
        fabao->SetActorVisible(!Settings().hideMyFabao);
      ShowPet();
    }
  }

  void ShowIfSettingsAllow() {
    if (Is(&EntityConfig::ENTITY_TYPE_NAME_MONSTER)) creature.SetActorVisible(IsShownMonster(creature));
    const bool isPerson = Is(&EntityConfig::ENTITY_TYPE_NAME_NPC, &EntityConfig::ENTITY_TYPE_NAME_PERI);
    if (isPerson && !creature.IsDefaultModel()) creature.SetActorVisible(!Settings().hideNpc);
    if (Is(&EntityConfig::ENTITY_TYPE_NAME_PET) && Settings().hidePet) creature.SetActorVisible(false);
  }

  void ShowEffects() {
    using Config = EntityConfig;
    if (Is(&Config::ENTITY_TYPE_NAME_PET, &Config::ENTITY_TYPE_NAME_FABAO)) ACTSystemTools::SetFxTag(body);
    if (creature.IsAvatar() ||
        Is(&Config::ENTITY_TYPE_NAME_MONSTER, &Config::ENTITY_TYPE_NAME_DUMMY, &Config::ENTITY_TYPE_NAME_PET,
           &Config::ENTITY_TYPE_NAME_FABAO, &Config::ENTITY_TYPE_NAME_NPC))
      creature.RefreshActorFxShow(!Settings().disableFx);
    if (Is(&Config::ENTITY_TYPE_NAME_NPC))
      GoOn([&] { PerformaceManager::GetInstance().GetNPCHandler().OnNPCActorLoaded(creature); });
    creature.CheckCellAttachedAndActorLoaded();
  }

  void StandOnStage() {
    body.Persist();
    actor->SetPosition(PlayerSkillPreviewManager::GetInstance().initPos);
    actor->GetBody().SetLocalEulerAngles({0, 180, 0});
  }

  void ShowPet() {
    const Ref<EntityCreature> pet = CombatSystemTools::GetCreatureByID(creature.pet_eid);
    if (pet && pet->actor) pet->SetActorVisible(creature.actorVisible());
  }

  EntityCreature& creature;
  const Ref<ACTActor> actor;
  SceneObject& body;
  const Vector3 start;  // before it found the ground
};

const ActorSetup::Step ActorSetup::Steps[] = {
    {"OnActorLoaded1: ", &ActorSetup::StandInWorld},
    {"OnActorLoaded2: ", &ActorSetup::BeginCreatedRole},
    {"OnActorLoaded3: ", &ActorSetup::BeginPanelModel},
    {"OnActorLoaded4: ", &ActorSetup::BeginPet},
    {"OnActorLoaded5: ", &ActorSetup::BeginFabao},
    {"OnActorLoaded6: ", &ActorSetup::BeginAvatar},
    {"OnActorLoaded: ", &ActorSetup::BeginSpawned},
    {"OnActorLoaded7: ", &ActorSetup::TellScript},
    {"OnActorLoaded8: ", &ActorSetup::TakeHabits},
    {"OnActorLoaded8: ", &ActorSetup::ShowAsSettingsWant},
    {"OnActorLoaded9: ", &ActorSetup::ShowIfSettingsAllow},
    {"OnActorLoaded10: ", &ActorSetup::ShowEffects},
};

void EntityCreature::OnActorLoaded() {
  if (isInWorld) {
    ActorSetup(*this).Run();
  } else {
    DestroyActor();
  }
}

// It hangs on its wearer from now on.
void EntityCreature::WearFabao(EntityCreature& fabao) {
  if (!actor || !fabao.actor || initFabao) return;
  fabao.actor->GetOwner().SetParent(actor->GetOwner(), Keep::World);
  fabao.actor->GetBody().SetLocalPosition({});
  fabao.actor->GetBody().SetLocalRotation({});
  fabao.actor->actorController->SetControllerEnabled(false);
  initFabao = true;
}

void EntityCreature::ListenHere() {
  SceneObject& body = actor->GetOwner();
  if (body.Get<AudioListener>()) return;
  body.Add<AudioListener>();
  GoOn([] { AudioManager::SetAudioListener(false); });
}

// ---- Its animations ----

void EntityCreature::ResetCityState() {
  if (!actor) return;
  const EntityConfig& types = EntityConfig::Instance();
  const auto loaded = Action<>::Of<&EntityCreature::OnControllerLoaded>(this);
  if (IsAvatar()) {
    RefreshCustomAnimatorControl();
    actor->equipController->PackUpWeapon(false);
    HearAnimations();
    if (IsPlayer()) actor->footStep->canUse = true;
  } else if (entityType == types.ENTITY_TYPE_NAME_SKILL_SHOW_AVATAR) {
    actor->equipController->PackUpWeapon(false);
    HearAnimations();
  } else if (entityType == types.ENTITY_TYPE_NAME_NPC && vocation != 0) {
    if (inCity) {
      ACTSystemAdapter::SetUIActorController(actor, false, vocation, loaded);
    } else {
      ACTSystemAdapter::SetActorCityState(actor, true, vocation, loaded);
      SetActorMode(fight_idle_state());
    }
    HearAnimations();
  } else if (entityType == types.ENTITY_TYPE_NAME_CREATE_ROLE_AVATAR) {
    actor->equipController->PackUpWeapon(false);
    if (createRoleType != 0) {
      ACTSystemAdapter::SetUIActorController(actor, false, vocation, {});
    } else {
      ACTSystemAdapter::SetCreateActorController(actor, false, vocation, loaded);
    }
    HearAnimations();
  }
}

// Steps of a character that is being created leave nothing.
void EntityCreature::HearAnimations() {
  SceneObject& body = actor->GetOwner();
  if (body.Get<AnimationEvent>()) return;
  const Ref<AnimationEvent> animations = body.Add<AnimationEvent>();
  animations->onEvent = Action<std::string>::Of<&EntityCreature::OnEvent>(this);
  if (entityType != EntityConfig::Instance().ENTITY_TYPE_NAME_CREATE_ROLE_AVATAR)
    animations->onFootEvent = Action<int32_t>::Of<&EntityCreature::OnFootEvent>(this);
}

void EntityCreature::SetCityState(bool isInCity) {
  inCity = isInCity;
  ResetCityState();
}

void EntityCreature::RefreshCustomAnimatorControl() {
  if (!actor) return;
  if (customControllerPath.empty()) {
    ACTSystemAdapter::SetActorCityState(actor, false, vocation, {});
  } else {
    ACTSystemAdapter::SetTransformActorCityState(actor, false, customControllerPath, {});
  }
}

void EntityCreature::SetActorMode(int32_t mode) {
  enum { Idle, Fight, SafeArea };
  if (!actor || mode < Idle || mode > SafeArea) return;
  ACTAnimationController& animation = *actor->animationController;
  actor->inSafeArea = mode == SafeArea;
  if (mode == SafeArea) animation.ReturnReady();
  if (mode == Fight) animation.IdleToReady();
  if (mode == Idle) animation.ReadyToIdle();
  actor->equipController->PackUpWeapon(mode != Fight);
  if (entityType == EntityConfig::Instance().ENTITY_TYPE_NAME_SKILL_SHOW_AVATAR)
    ACTSystemAdapter::SetActorCityState(actor, mode == SafeArea, vocation, {});
}
