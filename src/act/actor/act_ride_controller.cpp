#include "act/actor/act_ride_controller.h"

#include <fmt/format.h>

#include <utility>

#include "act/actor/act_actor.h"
#include "act/system/act_layer_utils.h"
#include "act/system/act_logger.h"

using namespace platform;

namespace {
// The place and rotation of a character, to be handed on.
struct Stand {
  explicit Stand(const Transform& transform)
      : position(transform.GetPosition()), rotation(transform.GetRotation()) {}
  void GiveTo(Transform& transform) const {
    transform.SetPosition(position);
    transform.SetRotation(rotation);
  }

  Vector3 position;
  Quaternion rotation;
};
}  // namespace

// Gives both their poses once the rider has come to sit.
void ACTRideController::Update() {
  constexpr float Transition = 0.2f;  // seconds
  const auto& names = ACTAnimationController::StateNames::Instance();
  if (!mustSettle || !actor.animationController->IsInState(names.ride_idle)) return;
  mustSettle = false;
  const Ref<ACTActor> ride = actor.GetRide();
  if (!ride) return;
  const auto play = [](const ACTActor& who, const std::string& state) {
    who.animationController->PlayActionByName(state, Animator::AnyLayer, Transition);
  };
  play(actor, names.ride_idle);
  play(*ride, actor.IsFlyingOnRide() ? names.fly_idle : names.ready);
}

// The weapons are packed up before the riding state begins, since a rider can't pack them up any more.
void ACTRideController::Mount(Ref<ACTActor> ride) {
  if (!ride) return;
  if (ride->IsVisible()) ride->SetLayer(ACTLayerUtils::Instance().Actor, false);
  ride->actorController->usePlayerController = true;
  const std::string& bone = ACTBoneController::BoneNames::Instance().bip_ride;
  const Ref<Transform> seat = ride->boneController->GetBoneByName(bone);
  const std::shared_ptr<const ACTDataActor> record = ride->actorData;
  if (!seat)
    return ACTLogger::Error(
        fmt::format("坐骑模型出错，坐骑模型id = {}没有ride_slot挂载点。", record ? record->ID : 0));

  const Stand stand(actor.GetTransform());
  if (!TakeSeat(*ride, *seat)) return;
  actor.equipController->PackUpWeapon(true);
  actor.actorController->Stop();
  actor.animationController->SetRidingState(true);
  actor.animationController->SetRidingType(record ? record->RideType : 0);
  stand.GiveTo(ride->GetTransform());
  LowerCamera(seat->GetPosition().y - ride->GetPosition().y);
  mustSettle = true;
}

// Has the seat's last rider get off, and frees the former mount of this character. False if this character is
// being destroyed, and so can't move.
bool ACTRideController::TakeSeat(ACTActor& ride, Transform& seat) {
  const Ref<ACTActor> other = ride.GetRideOwner();
  if (other && other->ID != actor.ID) other->rideController->Dismount();
  SceneObject& body = actor.GetOwner();
  body.SetParent(seat.GetOwner(), Keep::World);
  if (body.GetParent() != Ref(seat.GetOwner())) return false;
  actor.GetBody().SetLocalPosition({});
  actor.GetBody().SetLocalEulerAngles(ACTBoneController::UprightOnBone);
  ForgetRide();
  actor.rideId = ride.ID;
  ride.rideOwnerId = actor.ID;
  return true;
}

// If the mount is gone, the rider stays at its place in the air, and falls.
void ACTRideController::Dismount() {
  if (!actor.IsRiding()) return;
  const Stand stand(actor.GetTransform());
  actor.GetOwner().SetParent(nullptr, Keep::World);
  actor.actorController->SetControllerEnabled(true);
  actor.actorController->StopVertical();  // a jump in the saddle, or into it, is over
  ForgetRide();

  actor.animationController->SetRidingState(false);
  actor.animationController->SetRidingType(0);
  actor.animationController->ReturnReady();
  actor.equipController->PackUpWeapon(actor.inSafeArea);
  stand.GiveTo(actor.GetBody());
  LowerCamera(0);
}

void ACTRideController::Part() {
  Dismount();
  if (const Ref<ACTActor> rider = actor.GetRideOwner()) rider->rideController->Dismount();
  actor.rideOwnerId = 0;  // the rider may be gone, and so couldn't dismount
}

// The mount may have another rider by now, if this one was being destroyed.
void ACTRideController::ForgetRide() {
  const Ref<ACTActor> ride = actor.GetRide();
  if (ride && ride->rideOwnerId == actor.ID) ride->rideOwnerId = 0;
  actor.rideId = 0;
}

// Puts the camera slot `height` metres below its usual place, wherever it was before.
void ACTRideController::LowerCamera(float height) {
  const float step = height - std::exchange(cameraLowered, height);
  const Ref<Transform> slot = actor.boneController->GetCameraSlot();
  if (slot) slot->SetLocalPosition(slot->GetLocalPosition() - Vector3::Up * step);
}

void ACTRideController::Fly(bool modifyLayer) { actor.SetIsFlyingOnRide(true, modifyLayer); }
void ACTRideController::Land() { actor.SetIsFlyingOnRide(false, false); }
