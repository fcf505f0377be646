// The model of a creature: how it comes, how it is set up and how it goes.

#include "act/actor/act_actor.h"
#include "combat/buff/buffer_manager.h"
#include "combat/data/combat_system_tools.h"
#include "combat/death/actor_death_controller.h"
#include "combat/move/ride_manager.h"
#include "engine/core/constants/entity_config.h"
#include "engine/core/constants/physics_layer_define.h"
#include "foundation/log/logger_helper.h"
#include "world/entity/entity_creature.h"
#include "world/entity/game_object_pool_manager.h"

using namespace platform;

Transform* EntityCreature::GetTransform() const { return actor ? &actor->GetBody() : nullptr; }

Ref<ACTActor> EntityCreature::controlActor() const {
  const Ref<ACTActor> mount = rideManager ? rideManager->ride() : nullptr;
  return mount ? mount : actor;
}

// ---- It comes ----

void EntityCreature::SetActor(int32_t newActorID) {
  if (newActorID == actorID) return;
  ChooseActor(newActorID);
  if (!IsPlayer()) DestroyActor();  // the player keeps his until the next one is there
  CreateActor();
}

void EntityCreature::ChooseActor(int32_t ownActorID) {
  const bool isOneTooMany = crowd.isHideMonster();
  replacedActorID = isOneTooMany ? ownActorID : 0;
  actorID = isOneTooMany ? default_model_id : ownActorID;
}

// One that comes from its pool has no attributes yet, so its model can't be there at once.
void EntityCreature::CreateActor() {
  if (actorID == 0) return;
  const bool immediately = (isLoadImmediately || isDramaEntity) && !isComingBack;
  const auto take = [this, wanted = actorID](Ref<ACTActor> model) { OnActorArrived(wanted, model); };
  GameObjectPoolManager::GetInstance().CreateActorGameObject(
      actorID, actorWish.Renew(ActorPool::Taker::Of(Ref(*this), take)), immediately);
}

void EntityCreature::OnActorArrived(int32_t arrivedID, Ref<ACTActor> model) {
  if (!model) {
    unknownActorID = arrivedID;
    return LoggerHelper::Error("CreateActor error by {0}", arrivedID);
  }
  if (isInWorld && arrivedID == actorID) return TakeActor(*model);
  GameObjectPoolManager::GetInstance().ReleaseActorGameObject(arrivedID, *model);
}

void EntityCreature::TakeActor(ACTActor& model) {
  constexpr float SettlingSeconds = 0.2f;  // until the animator has a pose
  DestroyActor();
  actor = model;
  model.owner = *this;
  if (entityType == EntityConfig::Instance().ENTITY_TYPE_NAME_MONSTER)
    model.SetSkinVisibleDelay(SettlingSeconds);
  if (IsPlayer()) model.VisiableLayer = PhysicsLayerDefine::Instance().LAYER_AVATAR;
  RefreshActorCollidable();
  OnActorLoaded();
}

// The player may still have his last model.
void EntityCreature::LoadMissingActor() {
  const bool isLastOne = IsPlayer() && actor && actor->actorData && actor->actorData->ID != actorID;
  const bool isMissing = !actor || isLastOne;
  if (isMissing && !actorWish.IsOpen() && actorID != unknownActorID) CreateActor();
}

// A change of scene takes its model, its effects and its sign along, and drops what was asked for. All of
// that comes again.
void EntityCreature::OnEnterSpace() {
  EntityLuaBase::OnEnterSpace();
  if (!isInWorld) return;
  if (!actor) ForgetActor();  // nobody was told that it went
  LoadMissingActor();
  if (isInWorld) bufferManager->PlayBuffFX();
  if (rideManager) rideManager->RefreshRide();
  npcIcon.ComeBack();
}

// ---- It goes ----

void EntityCreature::ForgetActor() {
  if (bufferManager) bufferManager->StopBuffFX();
  if (rideManager) rideManager->OnActorBeDestroyed();
  LetFabaoGo();
  const Ref<ACTActor> model = actor;
  actor = nullptr;
  deathController = nullptr;
  if (!model) return;
  model->actorState->OnGroundChange.Remove<&EntityCreature::OnGroundChange>(this);
  model->actorState->OnAirChange.Remove<&EntityCreature::OnAirChange>(this);
  model->owner = nullptr;  // the creature may live again while its body still lies there
  StopListening(*model);   // last, for the game has no other ear while the player has a model
}

// Parts a treasure and its wearer, whichever of them this is.
void EntityCreature::LetFabaoGo() {
  if (entityType == EntityConfig::Instance().ENTITY_TYPE_NAME_FABAO) {
    if (const Ref<EntityCreature> wearer = CombatSystemTools::GetCreatureByID(owner_id))
      wearer->initFabao = false;
  }
  if (!IsAvatar()) return;
  const Ref<EntityCreature> fabao = CombatSystemTools::GetCreatureByID(fabao_eid);
  if (fabao && fabao->actor) fabao->actor->GetOwner().SetParent(nullptr, Keep::World);
  initFabao = false;
}

void EntityCreature::DestroyActor() {
  if (!actor) return;
  const Ref<ACTActor> model = actor;
  const Ref<ActorDeathController> death = deathController;
  ForgetActor();
  if (death) return death->DestroyActor(canRelease);
  GameObjectPoolManager::GetInstance().EndActor(*model, canRelease);
}

// ---- Its animations ----

void EntityCreature::OnControllerLoaded() { CallLuaSelfFunction("OnControllerLoaded"); }
void EntityCreature::OnFootEvent(int32_t) {
  if (actor) actor->footStep->OnFootEvent();
}
void EntityCreature::OnEvent(std::string event) {
  if (actor) CallLuaSelfFunction("OnAnimationEvent", event);
}
