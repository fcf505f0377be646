// How a loaded model becomes that of its creature.

#include <algorithm>

#include "act/actor/act_actor.h"
#include "act/actor/animation_event.h"
#include "act/system/act_system_adapter.h"
#include "act/system/act_system_tools.h"
#include "audio/audio_manager.h"
#include "combat/buff/buffer_manager.h"
#include "combat/data/combat_system_tools.h"
#include "combat/death/actor_death_controller.h"
#include "combat/equipment/equip_manager.h"
#include "combat/managers/creature_manager_object_pool.h"
#include "combat/move/move_manager.h"
#include "combat/move/ride_manager.h"
#include "combat/skill/skill_manager.h"
#include "combat/spawn/throw_object_manager.h"
#include "combat/spawn/trap_manager.h"
#include "combat/state/creature_state_id.h"
#include "config/lookups/global_params_helper.h"
#include "engine/core/constants/entity_config.h"
#include "engine/core/constants/physics_layer_define.h"
#include "foundation/log/logger_helper.h"
#include "platform/media/audio_listener.h"
#include "world/entity/entity_player.h"
#include "world/player/chosen_look.h"
#include "world/player/performace_manager.h"
#include "world/player/player_skill_preview_manager.h"

using namespace platform;

namespace {
Ref<EntityCreature> OwnerOf(const Entity& entity) {
  return CombatSystemTools::GetCreatureByID(entity.owner_id);
}
}  // namespace

// Runs the steps in order. One that fails costs a line of the log, and a script that takes the model away
// ends them all.
class ActorSetup {
 public:
  explicit ActorSetup(EntityCreature& creature)
      : creature(creature), actor(creature.actor), body(actor->GetOwner()), start(creature.position) {}

  void Run() {
    for (const Step& step : Steps) {
      if (!IsThere()) return;
      if (!Concerns(step)) continue;
      try {
        (this->*step.run)();
      } catch (const std::exception& error) {
        LoggerHelper::Error("{0}{1}", step.tag, error.what());
      }
    }
  }

 private:
  struct Step {
    std::string_view tag;  // begins the log's line if the step fails
    void (ActorSetup::*run)();
    std::vector<const std::string EntityConfig::*> types = {};  // which creatures have it; empty for all
  };
  static const std::vector<Step> Steps;

  bool Concerns(const Step& step) const {
    const auto isType = [&](auto type) { return creature.entityType == EntityConfig::Instance().*type; };
    return step.types.empty() || std::ranges::any_of(step.types, isType);
  }
  bool IsThere() const { return creature.isInWorld && actor && creature.actor == actor; }
  bool BelongsToPlayer() const {
    const Ref<EntityPlayer> player = EntityPlayer::Shared().Player;
    return player && creature.owner_id == player->id;
  }

  void StandInWorld() {
    constexpr float UsualGravity = -1;
    actor->SetPosition(creature.position);
    actor->GetBody().SetRotation(creature.rotation);
    body.SetName(fmt::format("{} - {}", creature.entityType, creature.id));
    actor->ToGround();
    creature.position.y = actor->GetPosition().y;
    if (const Ref<AudioListener> listener = body.Get<AudioListener>()) listener->SetEnabled(false);

    ACTActorController& movement = *actor->actorController;
    creature.boxHeight = movement.GetHeight();
    movement.isStatic = creature.isStatic;
    movement.gravity =
        creature.Gravity == UsualGravity ? global_params_helper::defaultGravity() : creature.Gravity;

    actor->actorState->OnGroundChange.Add<&EntityCreature::OnGroundChange>(&creature);
    actor->actorState->OnAirChange.Add<&EntityCreature::OnAirChange>(&creature);
    creature.RefreshActorVisible();  // the creature may have been hidden before its model came
    EntityCreature::Inspect(creature);
  }

  // The player's copy takes his look, too, and the copy's script hears of that.
  void TakeLook() {
    if (const Ref<EquipManager> look = creature.equipManager)
      look->owner ? look->OnActorLoaded() : look->SetOwner(creature);
  }

  void TakePose() { creature.ResetCityState(); }

  // ---- What it is ----

  void BeginCreatedRole() {
    actor->actorState->IsReady = false;
    creature.ListenHere();
    actor->equipController->SetGuardShow(false);
  }

  void BeginPanelModel() {
    body.Persist();
    creature.position = start;
    actor->SetPosition(start);
    actor->actorController->gravity = 0;
    creature.moveManager->SetAccordingMode(AccordingMode::AccordingActor);
    actor->SetLayer(PhysicsLayerDefine::Instance().UI, true);
  }

  void BeginPet() {
    if (BelongsToPlayer()) return body.Persist();
    chosen_look::ShowSkillFx(creature);
  }

  void BeginFabao() {
    actor->actorController->needFixHeight = true;
    actor->ToGround();
    if (const Ref<EntityCreature> wearer = OwnerOf(creature)) wearer->WearFabao(creature);
    if (!BelongsToPlayer()) chosen_look::ShowSkillFx(creature);
    chosen_look::Show(creature);
  }

  void BeginAvatar() {
    if (const Ref<EntityCreature> fabao = CombatSystemTools::GetCreatureByID(creature.fabao_eid))
      creature.WearFabao(*fabao);
  }

  void BeginSpirit() {
    if (!BelongsToPlayer()) return;
    body.Persist();
    creature.moveManager->SetAccordingMode(AccordingMode::AccordingActor);
  }

  // Traps and thrown objects live by themselves where the client decides the fights.
  template <class Manager> void BeginSpawn(Ref<Manager>& life) {
    actor->actorController->gravity = 0;
    if (!creature.skillManager->inServerMode() && !life)
      life = CreatureManagerObjectPool::Create<Manager>(creature);
  }
  void BeginTrap() { BeginSpawn(creature.trapManager); }
  void BeginThrownObject() {
    if (const Ref<Animator> animator = actor->animationController->GetAnimator()) animator->SetEnabled(false);
    BeginSpawn(creature.throwObjectManager);
  }

  void TellScript() {
    creature.CallLuaSelfFunction("OnActorLoaded");
    if (IsThere()) actor->soundController->PlayBornSound();
  }

  // After the script, whose `InitActorScale` leaves out the factors of buffs.
  void TakeScale() { creature.scale.OnActorLoaded(); }

  // Scripts may name a mount before its rider has a model.
  void TakeMount() {
    if (creature.rideManager) creature.rideManager->RefreshRide();
  }

  // Monsters whose steps one hears raise no dust.
  void TakeSteps() {
    if (actor->actorData && !actor->actorData->FootSoundList.empty()) actor->IsUseFootSmoke = false;
  }

  void TakeDeath() {
    if (!creature.hasActorDeathController) return;
    const Ref<ActorDeathController> death = body.GetOrAdd<ActorDeathController>();  // the model may bring one
    death->SetEntityInfo(creature);
    creature.deathController = death;
  }

  // Shows the states that began before the model came. A ghost is up again.
  void TakeStates() {
    if (creature.InState(CreatureStateId::NotFaceDefault))
      actor->actorController->SetUpdateFaceEnabled(false);
    if (creature.isLiving || creature.InState(CreatureStateId::Ghost)) return;
    actor->animationController->Die();
    if (creature.deathController) creature.deathController->OnDeath();
  }

  // ---- What the player wants to see ----

  void StandOnStage() {
    body.Persist();
    actor->SetPosition(PlayerSkillPreviewManager::GetInstance().initPos);
    actor->GetBody().SetLocalEulerAngles({0, 180, 0});
  }

  void ShowOther() {
    creature.SetActorMode(creature.fight_idle_state());
    chosen_look::ShowGuard(creature);
    chosen_look::ShowWing(creature);
    chosen_look::ShowFlow(creature);
    chosen_look::ShowSkillFx(creature);
    chosen_look::Show(creature);
    ShowPet();
  }

  void ShowPlayer() {
    creature.SetActorMode(creature.fight_idle_state());
    chosen_look::ShowGuard(creature);
    chosen_look::ShowWing(creature);
    chosen_look::ShowManteau(creature);
    chosen_look::ShowFabaoOf(creature);
    ShowPet();
  }

  // A pet comes and goes with its owner, unless the player doesn't want to see it anyway.
  void ShowPet() {
    const Ref<EntityCreature> pet = CombatSystemTools::GetCreatureByID(creature.pet_eid);
    if (pet && pet->actor) pet->SetActorVisible(creature.actorVisible() && chosen_look::IsWanted(*pet));
  }

  void Show() { chosen_look::Show(creature); }

  void TagEffects() { ACTSystemTools::SetFxTag(body); }
  void ShowEffects() { chosen_look::ShowEquipFx(creature); }
  void TellGreeter() { PerformaceManager::GetInstance().GetNPCHandler().OnNPCActorLoaded(creature); }
  void ShowBuffs() { creature.bufferManager->PlayBuffFX(); }
  void BeginBuffs() { creature.CheckCellAttachedAndActorLoaded(); }

  EntityCreature& creature;
  const Ref<ACTActor> actor;
  SceneObject& body;
  const Vector3 start;  // where the creature was before its model found the ground
};

using Types = EntityConfig;
const std::vector<ActorSetup::Step> ActorSetup::Steps = {
    {"OnActorLoaded1: ", &ActorSetup::StandInWorld},
    {"OnActorLoaded1: ", &ActorSetup::TakeLook},
    {"OnActorLoaded1: ", &ActorSetup::TakePose},
    {"OnActorLoaded2: ", &ActorSetup::BeginCreatedRole, {&Types::ENTITY_TYPE_NAME_CREATE_ROLE_AVATAR}},
    {"OnActorLoaded3: ", &ActorSetup::BeginPanelModel, {&Types::ENTITY_TYPE_NAME_UISHOWENTITY}},
    {"OnActorLoaded4: ", &ActorSetup::BeginPet, {&Types::ENTITY_TYPE_NAME_PET}},
    {"OnActorLoaded5: ", &ActorSetup::BeginFabao, {&Types::ENTITY_TYPE_NAME_FABAO}},
    {"OnActorLoaded6: ",
     &ActorSetup::BeginAvatar,
     {&Types::ENTITY_TYPE_NAME_AVATAR, &Types::ENTITY_TYPE_NAME_PLAYER_AVATAR}},
    {"OnActorLoaded: ", &ActorSetup::BeginSpirit, {&Types::ENTITY_TYPE_NAME_PERI}},
    {"OnActorLoaded: ", &ActorSetup::BeginTrap, {&Types::ENTITY_TYPE_NAME_TRAP}},
    {"OnActorLoaded: ", &ActorSetup::BeginThrownObject, {&Types::ENTITY_TYPE_NAME_THROWOBJECT}},
    {"OnActorLoaded7: ", &ActorSetup::TellScript},
    {"OnActorLoaded8: ", &ActorSetup::TakeScale},
    {"OnActorLoaded8: ", &ActorSetup::TakeMount},
    {"OnActorLoaded8: ", &ActorSetup::TakeSteps, {&Types::ENTITY_TYPE_NAME_MONSTER}},
    {"OnActorLoaded8: ", &ActorSetup::TakeDeath},
    {"OnActorLoaded8: ", &ActorSetup::StandOnStage, {&Types::ENTITY_TYPE_NAME_SKILL_SHOW_AVATAR}},
    {"OnActorLoaded8: ", &ActorSetup::ShowOther, {&Types::ENTITY_TYPE_NAME_AVATAR}},
    {"OnActorLoaded8: ", &ActorSetup::ShowPlayer, {&Types::ENTITY_TYPE_NAME_PLAYER_AVATAR}},
    {"OnActorLoaded9: ",
     &ActorSetup::Show,
     {&Types::ENTITY_TYPE_NAME_MONSTER, &Types::ENTITY_TYPE_NAME_NPC, &Types::ENTITY_TYPE_NAME_PERI,
      &Types::ENTITY_TYPE_NAME_PET}},
    {"OnActorLoaded10: ",
     &ActorSetup::TagEffects,
     {&Types::ENTITY_TYPE_NAME_PET, &Types::ENTITY_TYPE_NAME_FABAO}},
    {"OnActorLoaded10: ", &ActorSetup::ShowEffects},
    {"OnActorLoaded10: ", &ActorSetup::TellGreeter, {&Types::ENTITY_TYPE_NAME_NPC}},
    {"OnActorLoaded10: ", &ActorSetup::ShowBuffs},
    {"OnActorLoaded10: ", &ActorSetup::BeginBuffs},
    {"OnActorLoaded10: ", &ActorSetup::TakeStates},
};

void EntityCreature::OnActorLoaded() {
  if (isInWorld) {
    ActorSetup(*this).Run();
  } else {
    DestroyActor();
  }
}

// From now on the treasure hangs on its wearer, and on no mount.
void EntityCreature::WearFabao(EntityCreature& fabao) {
  constexpr int32_t NoMount = 0;
  if (!actor || !fabao.actor || initFabao) return;
  if (fabao.rideManager) fabao.rideManager->SetMount(NoMount, 1);
  fabao.actor->GetOwner().SetParent(actor->GetOwner(), Keep::World);
  fabao.actor->GetBody().SetLocalPosition({});
  fabao.actor->GetBody().SetLocalRotation({});
  fabao.actor->actorController->SetControllerEnabled(false);
  initFabao = true;
}

// A listener that the model brings is off, and stays so.
void EntityCreature::ListenHere() {
  SceneObject& body = actor->GetOwner();
  if (body.Get<AudioListener>()) return;
  body.Add<AudioListener>();
  AudioManager::Instance().SetAudioListener(false);
}

void EntityCreature::StopListening(ACTActor& model) {
  const Ref<AudioListener> listener = model.GetOwner().Get<AudioListener>();
  if (!listener || !listener->IsEnabled()) return;
  Destroy(listener);
  AudioManager::Instance().SetAudioListener(true);
}

// ---- Its animations ----

void EntityCreature::ResetCityState() {
  const EntityConfig& types = EntityConfig::Instance();
  const bool isNpc = entityType == types.ENTITY_TYPE_NAME_NPC && vocation != 0;
  const bool isCopy = entityType == types.ENTITY_TYPE_NAME_SKILL_SHOW_AVATAR;
  const bool isNewRole = entityType == types.ENTITY_TYPE_NAME_CREATE_ROLE_AVATAR;
  if (!actor || !(IsAvatar() || isNpc || isCopy || isNewRole)) return;

  HearAnimations();
  const auto loaded = Action<>::Of<&EntityCreature::OnControllerLoaded>(this);  // maybe at once
  if (isNpc && inCity) {
    ACTSystemAdapter::SetUIActorController(actor, false, vocation, loaded);
  } else if (isNpc) {
    ACTSystemAdapter::SetActorCityState(actor, true, vocation, loaded);
    SetActorMode(fight_idle_state());
  } else {
    actor->equipController->PackUpWeapon(false);
    if (IsAvatar()) RefreshCustomAnimatorControl();
    if (isNewRole && createRoleType != 0) ACTSystemAdapter::SetUIActorController(actor, false, vocation, {});
    if (isNewRole && createRoleType == 0)
      ACTSystemAdapter::SetCreateActorController(actor, false, vocation, loaded);
  }
}

// The steps of a character that is being created are neither seen nor heard.
void EntityCreature::HearAnimations() {
  SceneObject& body = actor->GetOwner();
  if (body.Get<AnimationEvent>()) return;
  const Ref<AnimationEvent> animations = body.Add<AnimationEvent>();
  animations->onEvent = Action<std::string>::Of<&EntityCreature::OnEvent>(this);
  if (entityType != EntityConfig::Instance().ENTITY_TYPE_NAME_CREATE_ROLE_AVATAR)
    animations->onFootEvent = Action<int32_t>::Of<&EntityCreature::OnFootEvent>(this);
  if (IsPlayer()) actor->footStep->canUse = true;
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
