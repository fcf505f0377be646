#include "combat/move/ride_manager.h"

#include "act/actor/act_actor.h"
#include "act/actor/animation_event.h"
#include "act/system/act_system_tools.h"
#include "combat/move/move_manager.h"
#include "config/lookups/global_params_helper.h"
#include "engine/core/constants/physics_layer_define.h"
#include "foundation/log/logger_helper.h"
#include "view/camera/camera_manager.h"
#include "view/camera/camera_target_proxy.h"
#include "world/entity/entity_creature.h"
#include "world/entity/game_object_pool_manager.h"
#include "world/player/player_setting_manager.h"

using namespace platform;

namespace {
constexpr float OwnSize = -1;

void GiveBack(ACTActor& mount) { GameObjectPoolManager::GetInstance().EndActor(mount, true); }
}  // namespace

void RideManager::Release() {
  if (const Ref<ACTActor> mount = ride()) GiveBack(*mount);
  wanted = 0;
  modelScale = Vector3::One;
  rides = false;
  wish.End();
  PooledManager::Release();
}

void RideManager::SetMount(int32_t newActorID, float scale) {
  wanted = newActorID;
  modelScale = Vector3::One * scale;
  wish.End();
  RefreshRide();
}

void RideManager::RefreshRide() {
  wanted == 0 ? Change("Dismount", &RideManager::Dismount) : Change("Mount", &RideManager::Mount);
}

void RideManager::OnActorBeDestroyed() {
  wish.End();
  Change("Dismount", &RideManager::Dismount);
}

// Without a model nothing changes.
void RideManager::Change(const char* name, void (RideManager::*change)()) try {
  if (owner && owner->actor) (this->*change)();
} catch (const std::exception& error) {
  LoggerHelper::Error("{0} Error: {1}", name, error.what());
}

float RideManager::speed() const { return rides ? global_params_helper::map_mount_speed() : 0; }

Ref<ACTActor> RideManager::ride() const { return owner && owner->actor ? owner->actor->GetRide() : nullptr; }

// The end of a skill may change everything, so that comes last.
void RideManager::Mount() {
  rides = true;
  if (wish.IsOpen()) return;
  if (CarriesWanted()) return UpdateSpeedRate();
  GameObjectPoolManager::GetInstance().CreateActorGameObject(
      wanted, wish.Renew(ActorPool::Taker::Of<&RideManager::OnActorArrived>(this)), false);
  owner->BreakCurSkill();
}

bool RideManager::CarriesWanted() const {
  const Ref<ACTActor> mount = ride();
  return mount && mount->actorData && mount->actorData->ID == wanted &&
         mount->GetBody().GetLocalScale() == modelScale;
}

void RideManager::Dismount() {
  if (!rides) return;
  if (const Ref<ACTActor> mount = ride()) GiveBack(*mount);
  if (owner->IsPlayer()) {
    owner->actor->GetOwner().Persist();
    CameraTargetProxy::instance().SetTargetTransform(owner->actor->boneController->GetCameraSlot());
    CameraManager::GetInstance().SetFollowingTarget(CameraUtil::GetDefaultCameraTarget());
  }
  rides = false;
  UpdateSpeedRate();
}

void RideManager::UpdateSpeedRate() const {
  if (owner->moveManager) owner->moveManager->UpdateActorSpeedRate();
}

// ---- The mount comes ----

void RideManager::OnActorArrived(Ref<ACTActor> mount) {
  if (!mount) return LoggerHelper::Error("创建坐骑模型出错，坐骑模型id = {0}找不到对应的模型。", wanted);
  const Ref<ACTActor> former = ride();
  if (!TakeSeat(*mount)) return GiveBack(*mount);
  if (former) GiveBack(*former);
  SetUp(*mount);
}

// The rider may have lost its model meanwhile, and the mount may have no seat.
bool RideManager::TakeSeat(ACTActor& mount) {
  if (!owner || !owner->isInWorld || !owner->actor) return false;
  if (modelScale.x == OwnSize) modelScale = mount.GetBody().GetLocalScale();
  mount.GetBody().SetLocalScale(modelScale);
  Show(mount);
  owner->actor->rideController->Mount(mount);
  return ride() == mount;
}

// As long as nobody sits there, or this would change how its rider looks, too.
void RideManager::Show(ACTActor& mount) const {
  SceneObject& body = mount.GetOwner();
  ACTSystemTools::SetFxTag(body);
  const bool showsFx = !PlayerSettingManager::GetInstance().disableFx;
  ACTSystemTools::SetFxShow(body, showsFx && !ACTActor::Shared().HidesFxOf("Ride"));
  mount.SetVisible(!NeedHideOtherRide() && owner->actor->IsVisible());
}

void RideManager::SetUp(ACTActor& mount) {
  SceneObject& body = mount.GetOwner();
  body.SetName(fmt::format("Ride:{}-{}", owner->id, wanted));
  if (!body.Get<AnimationEvent>())
    body.Add<AnimationEvent>()->onFootEvent = Action<int32_t>::Of<&RideManager::OnFootEvent>(this);
  if (owner->IsPlayer()) LetPlayerSteer(mount);
  UpdateSpeedRate();
}

void RideManager::LetPlayerSteer(ACTActor& mount) {
  mount.VisiableLayer = PhysicsLayerDefine::Instance().LAYER_AVATAR;
  mount.footStep->canUse = true;
  mount.GetOwner().Persist();
  CameraTargetProxy::instance().SetTargetTransform(mount.boneController->GetCameraSlot());
  CameraManager::GetInstance().CheckSetFollowingTarget(CameraUtil::GetDefaultCameraTarget());
}

bool RideManager::NeedHideOtherRide() const {
  return !owner->IsPlayer() &&
         (PlayerSettingManager::GetInstance().hideOtherPlayer || owner->crowd.isHideEntity());
}

void RideManager::OnFootEvent(int32_t) {
  if (const Ref<ACTActor> mount = ride()) mount->footStep->OnFootEvent();
}
