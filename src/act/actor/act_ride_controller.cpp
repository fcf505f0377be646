#include "act/actor/act_ride_controller.h"

#include <fmt/format.h>

#include <utility>

#include "act/actor/act_actor.h"
#include "act/system/act_layer_utils.h"
#include "act/system/act_logger.h"
#include "foundation/text/a10001.h"

using namespace platform;

namespace {
// Where a character stands, and how it is turned.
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

// Once the rider sits.
void ACTRideController::Update() {
  const auto& names = ACTAnimationController::StateNames::Instance();
  if (!mustSettle || !actor.animationController->IsInState(names.rideidleName)) return;
  mustSettle = false;
  const Ref<ACTActor> ride = actor.GetRide();
  if (!ride) return;
  const auto play = [](const ACTActor& who, const std::string& state) {
    who.animationController->PlayActionByName(state, Animator::AnyLayer, 0.2f);
  };
  play(actor, names.rideidleName);
  play(*ride, actor.IsFlyingOnRide() ? names.fly_idleName : names.readyName);
}

// The weapons go first: while it rides, they stay where they are.
void ACTRideController::Mount(Ref<ACTActor> ride) {
  if (!ride) return;
  if (ride->IsVisible()) ride->SetLayer(ACTLayerUtils::Instance().Actor, false);
  ride->actorController->usePlayerController = true;
  const Ref<Transform> seat = ride->boneController->GetBoneByName(a10001::GetString(238));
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

// Whoever sits there has to get off, and its former mount is free. False if it is being destroyed: then it
// stays where it is.
bool ACTRideController::TakeSeat(ACTActor& ride, Transform& seat) {
  const Ref<ACTActor> other = ride.GetRideOwner();
  if (other && other->ID != actor.ID) other->rideController->Dismount();
  SceneObject& body = actor.GetOwner();
  body.SetParent(seat.GetOwner(), Keep::World);
  if (body.GetParent() != Ref(seat.GetOwner())) return false;
  actor.GetBody().SetLocalPosition({});
  actor.GetBody().SetLocalEulerAngles({90, 0, 0});
  ForgetRide();
  actor.rideId = ride.ID;
  ride.rideOwnerId = actor.ID;
  return true;
}

// Without its mount it stays where it is.
void ACTRideController::Dismount() {
  if (!actor.IsRiding()) return;
  const Stand stand(actor.GetTransform());
  actor.GetOwner().SetParent(nullptr, Keep::World);
  actor.actorController->SetControllerEnabled(true);
  actor.actorController->StopVertical();  // that of a jump in the saddle, or into it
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
  actor.rideOwnerId = 0;  // it may be gone
}

// While this one was being destroyed, somebody else may have taken its seat.
void ACTRideController::ForgetRide() {
  const Ref<ACTActor> ride = actor.GetRide();
  if (ride && ride->rideOwnerId == actor.ID) ride->rideOwnerId = 0;
  actor.rideId = 0;
}

// By so much in all, however low it was before.
void ACTRideController::LowerCamera(float height) {
  const float step = height - std::exchange(cameraLowered, height);
  const Ref<Transform> slot = actor.boneController->GetCameraSlot();
  if (slot) slot->SetLocalPosition(slot->GetLocalPosition() - Vector3::Up * step);
}

void ACTRideController::Fly(bool modifyLayer) { actor.SetIsFlyingOnRide(true, modifyLayer); }
void ACTRideController::Land() { actor.SetIsFlyingOnRide(false, false); }
