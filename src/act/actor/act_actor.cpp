#include "act/actor/act_actor.h"

#include "act/actor/act_animation_action_id.h"
#include "act/skill/act_do_skill.h"
#include "act/system/act_event_listener.h"
#include "act/system/act_system_driver.h"
#include "act/system/act_system_tools.h"
#include "foundation/system/engine_prop_utils.h"
#include "net/entity/entity.h"

using namespace platform;

// The order matters: `fxController` listens to `actorState`, and `boneController` measures the capsule, which
// `actorController` adds to a model without one.
void ACTActor::OnCreated() {
  actorState = std::make_unique<ACTDataState>();
  actorController = std::make_unique<ACTActorController>(*this);
  animationController = std::make_unique<ACTAnimationController>(*this);
  soundController = std::make_unique<ACTSoundController>(*this);
  fxController = std::make_unique<ACTFXController>(*this);
  boneController = std::make_unique<ACTBoneController>(GetOwner());
  weaponController = std::make_unique<ACTWeaponController>(*this);
  equipController = std::make_unique<ACTEquipController>(*this);
  rideController = std::make_unique<ACTRideController>(*this);
  materialAnimationController = std::make_unique<ACTMaterialAnimationController>(*this);
  footStep = std::make_unique<ACTFootStep>(*this);
  ACTEventListener::Get(GetOwner());
  NoteModel();
}

// The animation comes last: the callback of an action may destroy this character or give it back to its pool.
void ACTActor::OnFrame() {
  equipController->Update();
  rideController->Update();
  fxController->Update();
  materialAnimationController->Update();
  ShowSkinInTime();
  animationController->Update();
}

// If only the component goes, the model gets off its mount.
void ACTActor::OnDestroyed() {
  if (equipController) equipController->OnActorDestroy();
  if (!ACTSystemDriver::GetInstance()) return;
  if (rideController) rideController->Dismount();
  ACTSystemDriver::actorManager().OnActorDestroy(ID);
}

Ref<ACTActor> ACTActor::Of(const Entity& entity) {
  const Transform* transform = entity.GetTransform();
  return transform ? transform->GetOwner().Get<ACTActor>() : nullptr;
}

// A mount may itself ride. Where one in that chain is gone, the chain ends before it.
Transform& ACTActor::GetTransform() const {
  const Ref<ACTActor> ride = GetRide();
  return ride ? ride->GetTransform() : GetBody();
}

void ACTActor::FaceTo(Ref<ACTActor> target, bool includeVertical) {
  if (target) FaceTo(target->GetBody().GetPosition(), includeVertical);
}

void ACTActor::FaceTo(Vector3 targetPos, bool includeVertical) {
  if (!includeVertical) targetPos.y = GetBody().GetPosition().y;
  GetTransform().LookAt(targetPos);
}

void ACTActor::ToGround() {
  const Ref<ACTActor> ride = GetRide();
  (ride ? *ride : *this).actorController->ToGround();
}

Ref<ACTActor> ACTActor::GetRide() const {
  return rideId > 0 ? ACTSystemDriver::actorManager().GetActor(rideId) : nullptr;
}

Ref<ACTActor> ACTActor::GetRideOwner() const {
  return rideOwnerId > 0 ? ACTSystemDriver::actorManager().GetActor(rideOwnerId) : nullptr;
}

void ACTActor::SetVisible(bool isShown) {
  if (visible == isShown) return;
  visible = isShown;
  if (const Ref<ACTActor> ride = GetRide()) ride->SetVisible(isShown);

  const ACTLayerUtils& layers = ACTLayerUtils::Instance();
  for (const Ref<SceneObject>& child : GetOwner().GetChildren()) {
    const int layer = child->GetLayer();
    const Ref<ACTActor> worn = child->Get<ACTActor>();  // a treasure, which may be hidden by itself
    if ((layer == layers.TransparentFX || layer == layers.Actor) && (!worn || worn->visible))
      ACTSystemTools::SetLayer(*child, isShown ? layers.Actor : layers.TransparentFX, true);
  }
  SetLayer(isShown ? VisiableLayer : layers.TransparentFX, false);
  equipController->RefreshLayers();
  if (isShown && IsRiding()) animationController->SetRidingState(true);
}

void ACTActor::SetLayer(int layer, bool includeChildren) {
  ACTSystemTools::SetLayer(GetOwner(), layer, includeChildren);
}
void ACTActor::SetLayer(std::string_view layerName, bool includeChildren) {
  SetLayer(ACTSystemTools::NameToLayer(layerName), includeChildren);
}
std::string_view ACTActor::GetLayer() const { return ACTSystemTools::LayerToName(GetOwner().GetLayer()); }

void ACTActor::SetSkinVisibleDelay(float duration) {
  isSkinShown = false;
  equipController->SkinVisible(false);
  skinDueTime = EnginePropUtils::Now() + duration;
}

void ACTActor::SetHideSkin(bool isHidden) {
  hidesSkin = isHidden;
  isSkinShown = true;  // keeps the next frame from showing the skin
  equipController->SkinVisible(!isHidden);
  boneController->EnableMeshRender(isHidden);
}

void ACTActor::ShowSkinInTime() {
  if (isSkinShown || skinDueTime > EnginePropUtils::Now()) return;
  isSkinShown = true;
  equipController->SkinVisible(true);
}

void ACTActor::SetFlyingOnVehicle(bool isFlying) {
  isFlyingOnVehicle = isFlying;
  actorController->Stop();
}

void ACTActor::SetIsFlyingOnRide(bool state, bool modifyLayer) {
  const Ref<ACTActor> ride = GetRide();
  if (state != isFlyingOnRide) {
    isFlyingOnRide = state;
    modifiesLayer = modifyLayer;
    if (ride)
      ride->animationController->PlayAction(state ? ACTAnimationActionID::FLY_UP
                                                  : ACTAnimationActionID::FLY_DOWN);
    actorController->Stop();
  }
  const ACTLayerUtils& layers = ACTLayerUtils::Instance();
  if (ride) ride->SetLayer(state && modifyLayer ? layers.ActorFly : layers.Actor, false);
}

void ACTActor::NoteModel() {
  model = {.rotation = GetBody().GetLocalRotation(), .scale = GetBody().GetLocalScale(), .parts = {}};
  for (const Ref<Transform>& part : GetOwner().GetAllInChildren<Transform>(true)) {
    SceneObject& object = part->GetOwner();
    model.parts.push_back({object, object.GetLayer(), object.IsActive()});
  }
}

void ACTActor::RestoreModel() {
  GetBody().SetLocalPlacement({{}, model.rotation, model.scale});
  SetVisible(true);
  for (const auto& [part, layer, isActive] : model.parts) {
    if (!part) continue;
    part->SetLayer(layer);
    part->SetActive(isActive);
  }
}

void ACTActor::ForgetOwner() {
  if (const std::shared_ptr<ACTDoSkill> skill = action) skill->End();
  ++life;
  owner = nullptr;
  equipController->ForgetOwner();
  static_cast<ActorSettings&>(*this) = {};
  fxController->Reset();
  actorState->Reset();
}

void ACTActor::Reset() {
  ForgetOwner();
  RestoreModel();
  isFlyingOnVehicle = isFlyingOnRide = modifiesLayer = false;
  actorController->Reset();
  animationController->Reset();
  soundController->Reset();
  materialAnimationController->Reset();
  boneController->Reset();
  weaponController->Reset();
  equipController->Reset();
  footStep->canUse = false;
  isSkinShown = false;
  skinDueTime = 0;
}
