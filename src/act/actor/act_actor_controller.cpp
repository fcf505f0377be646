#include "act/actor/act_actor_controller.h"

#include <algorithm>
#include <cmath>

#include "act/actor/act_actor.h"
#include "act/system/act_layer_utils.h"
#include "foundation/system/engine_prop_utils.h"
#include "platform/math/level.h"
#include "platform/physics/physics.h"

using namespace platform;

namespace {
// Metres. A character that is deeper below the ground is put back on it even while it jumps.
constexpr float Deep = 0.5f;

CharacterCapsule& CapsuleOf(SceneObject& object) {
  const Ref<CharacterCapsule> capsule = object.Get<CharacterCapsule>();
  return capsule ? *capsule : *object.Add<CharacterCapsule>();
}

// Gives the step that animators know for the speed along one of the character's own axes: `part` in m/s,
// rounded up, and negative if the character goes against the axis. Nearly across it counts as along it.
float SpeedStep(Vector3 speed, Vector3 axis, float part) {
  constexpr float Steps[] = {0, 2, 5, 10}, Slack = 0.1f, Across = -0.1f;
  const auto reaches = [&](float step) { return part <= step + Slack; };
  const float* step = std::ranges::find_if(Steps, reaches);
  const float size = step == std::end(Steps) ? Steps[std::size(Steps) - 1] : *step;
  return Dot(Unit(speed), axis) <= Across ? -size : size;
}

// Brings `value` one frame nearer to `target`. A change of sign comes at once.
void Ease(float& value, float target) {
  constexpr float Slowing = 0.3f, Quickening = 0.4f;
  const float rate = value > target ? Slowing : Quickening;
  const bool turnsBack = (target < 0) != (value < 0);
  value = turnsBack || std::abs(target - value) < rate ? target : Lerp(value, target, rate);
}
}  // namespace

ACTActorController::ACTActorController(ACTActor& actor)
    : actor(actor),
      capsule(CapsuleOf(actor.GetOwner())),
      ownRadius(capsule->GetRadius()),
      ownHeight(capsule->GetHeight()) {}

void ACTActorController::Update() {
  if (isStatic) return;
  const float seconds = EnginePropUtils::Instance().deltaTime;
  if (isLocked) {
    FlyLocked();
  } else if (isFlyingFree) {
    FlyFree(seconds);
  } else {
    Walk(seconds);
  }
}

// While a body sinks, `UpdateVerticalSpeed` lifts it to the ground in each frame, and `SinkDown` puts it as
// deep as it has sunk so far.
void ACTActorController::Walk(float seconds) {
  CheckGround();
  UpdateVerticalSpeed(seconds);
  MoveOn(seconds);
  SlowDown(seconds);
  ComeLevel();
  SinkDown(seconds);
}

// A jump up a slope may begin a little below the ground. So a character that rises has not landed.
void ACTActorController::CheckGround() {
  constexpr float Touching = 0.1f, InTheAir = 0.5f;  // metres above the ground
  ACTDataState& state = *actor.actorState;
  --framesToNextCheck;
  const bool looksSeldom = actor.VisiableLayer == ACTLayerUtils::Instance().Actor;
  if (looksSeldom && state.GetOnGround() && framesToNextCheck > 0) return;
  framesToNextCheck = checkOnGroundFrame;

  const Vector3 position = actor.GetPosition();
  if (alwaysCheckGround || groundSoughtAt != position) FindGround(position);
  const float above = position.y - groundHeight;
  state.SetOnAir(above > InTheAir);
  state.SetOnGround(above < -Deep || (above <= Touching && verticalSpeed <= 0));
}

// Where there is no terrain, the ground lies at height 0.
void ACTActorController::FindGround(Vector3 position) {
  constexpr float Top = 2000;
  groundSoughtAt = position;
  const std::optional<Hit> hit = Physics::CastRay({{position.x, Top, position.z}, -Vector3::Up}, Top,
                                                  Layers::Bit(ACTLayerUtils::Instance().Terrain));
  groundHeight = hit ? hit->point.y : 0;
}

void ACTActorController::UpdateVerticalSpeed(float seconds) {
  if (!actor.isFly && (actor.IsFlyingOnVehicle() || actor.IsRiding())) {
    movement.y = 0;
    return;
  }
  if (actor.actorState->GetOnGround()) verticalSpeed = std::max(verticalSpeed, 0.0f);
  floatTimeLeft -= seconds;
  const float above = actor.GetPosition().y - groundHeight;
  if (above > 0) {
    verticalSpeed -= gravity * seconds;
    if (!actor.isFly && floatTimeLeft > 0) verticalSpeed = std::max(verticalSpeed, 0.0f);
  } else if (above < 0 && (verticalSpeed <= 0 || above < -Deep)) {
    SetHeight(groundHeight);
    if (!actor.isFly) verticalSpeed = 0;
  }
  movement.y = verticalSpeed;
  actor.actorState->OnHitAir = verticalSpeed * ACTDataState::HitAirPerSpeed;
}

void ACTActorController::MoveOn(float seconds) {
  collisionFlags = 0;
  if (actor.IsRiding()) {
    movement = {};
    return;
  }
  movement = {horizontalSpeed.x, movement.y, horizontalSpeed.z};
  if (usePlayerController && capsule && capsule->IsEnabled()) {
    collisionFlags = capsule->Move(movement * seconds);
    if (collisionFlags & CharacterCapsule::Below) {
      actor.actorState->SetOnGround(true);
      verticalSpeed = 0;
    }
  } else if (movement != Vector3::Zero) {
    actor.GetBody().Move(movement * seconds, Space::World);
  }
  UpdateSpeedValues();
}

// A rider gets the speeds of its mount for its own animator.
void ACTActorController::UpdateSpeedValues() {
  ACTDataState& state = *actor.actorState;
  const Transform& body = actor.GetBody();
  const Vector3 forward = body.GetForward(), right = body.GetRight();
  const Vector3 ahead = Level(Project(horizontalSpeed, forward)), aside = Project(horizontalSpeed, right);
  state.forwardMovingSpeedState = SpeedStep(horizontalSpeed, forward, Length(ahead));
  state.rightMovingSpeedState = SpeedStep(horizontalSpeed, right, Length(aside));
  Ease(state.rightMovingSpeedTransition, state.rightMovingSpeedState);
  Ease(state.forwardMovingSpeedTransition, state.forwardMovingSpeedState);
  if (const Ref<ACTActor> rider = actor.GetRideOwner()) {
    rider->actorState->rightMovingSpeedTransition = state.rightMovingSpeedTransition;
    rider->actorState->forwardMovingSpeedTransition = state.forwardMovingSpeedTransition;
  }
}

void ACTActorController::SlowDown(float seconds) {
  constexpr float Least = 0.5f;  // m/s; what is slower stands
  if (slowRate == 0) return;
  for (float* speed : {&horizontalSpeed.x, &horizontalSpeed.z}) {
    const float size = std::abs(*speed);
    *speed = size < Least ? 0 : std::copysign(std::max(size - slowRate * seconds, 0.0f), *speed);
  }
}

void ACTActorController::ComeLevel() {
  constexpr float Share = 0.2f;  // of the tilt, in each frame
  Transform& stand = actor.GetTransform();
  const Quaternion rotation = stand.GetRotation();
  if (!keepsLevel || rotation.x == 0) return;
  const Quaternion level{0, rotation.y, 0, rotation.w};
  stand.SetRotation(rotation == level ? level : Slerp(rotation, level, Share));
}

void ACTActorController::SinkDown(float seconds) {
  if (!isSinkingDown || !actor.actorState->GetOnGround() || actor.IsRiding()) return;
  sunk += SinkSpeed * seconds;
  SetHeight(actor.GetPosition().y - sunk);
}

// A rider takes its mount along.
void ACTActorController::FlyFree(float seconds) {
  constexpr float Upright = 0.5f, LeanPerSpeed = 0.5f;
  actor.actorState->MovingSpeedTransition = Upright + horizontalSpeed.x * LeanPerSpeed;
  gainedSpeed += flight.hdeceleration * seconds;
  gainedVerticalSpeed -= flight.g * seconds;
  verticalSpeed = flight.vspeed + gainedVerticalSpeed;
  Transform& stand = actor.GetTransform();
  const Vector3 position = stand.GetPosition();
  if (position.y <= flight.minHeight) verticalSpeed = gainedVerticalSpeed = 0;
  movement = stand.GetForward() * (flight.hspeed + gainedSpeed);
  movement.y = verticalSpeed;
  stand.SetPosition(position + movement * seconds);

  const float size = Length(horizontalSpeed);
  const float side = size > 0 ? horizontalSpeed.x / size : 0;
  stand.SetRotation(
      Quaternion::FromEuler({0, stand.GetLocalEulerAngles().y + flight.rrate * seconds * side, 0}));
}

void ACTActorController::FlyLocked() {
  if (!leader) return;
  const Ref<SceneObject> holder = leader->GetOwner().GetParent();
  const float pitch = holder ? holder->GetTransform().GetLocalEulerAngles().x : 0;
  constexpr float LeanPerDegree = 0.2f;
  actor.actorState->MovingSpeedTransition = SignedDegrees(pitch) * LeanPerDegree;
  Transform& body = actor.GetBody();
  body.SetPosition(leader->GetPosition());
  body.SetRotation(leader->GetRotation());
}

void ACTActorController::Move(Vector3 newMovement, bool right) {
  horizontalSpeed = Level(newMovement);
  actor.actorState->RightMove = right;
}

void ACTActorController::Jump(float vSpeed, float keepFloatTime) {
  verticalSpeed = vSpeed;
  floatTimeLeft = keepFloatTime;
  actor.actorState->SetOnGround(false);
}

void ACTActorController::ToGround() {
  groundSoughtAt.reset();
  CheckGround();
  const bool needsRoom = capsule && needFixHeight;
  SetHeight(groundHeight + (needsRoom ? capsule->GetHeight() / 2 - capsule->GetCenter().y : 0));
  verticalSpeed = 0;
}

void ACTActorController::UpdateFreeFlyArgs(const FreeFlyArgs& args) {
  flight = args;
  gainedSpeed = gainedVerticalSpeed = 0;
}

void ACTActorController::SetLockToFly(Ref<Transform> target, bool must) {
  leader = target;
  isLocked = must;
}

void ACTActorController::UpdateBone() {
  constexpr float Most = 60;  // degrees
  const std::string& back = ACTBoneController::BoneNames::Instance().bone_spine;
  const Ref<Transform> bone = actor.boneController->GetBoneByName(back);
  if (!bone || horizontalSpeed == Vector3::Zero) return;
  Vector3 front = actor.GetBody().GetForward();
  const Vector3 way = Unit(horizontalSpeed);
  float angle = Angle(front, way);
  if (angle == 0 || angle == 180) return;
  if (angle > 90) {
    front = -front;
    angle = 180 - angle;
  }
  const Vector3 goal = Slerp(front, way, std::min(Most, angle) / angle);
  bone->SetRotation(Quaternion::FromTo(front, goal) * bone->GetRotation());
}

void ACTActorController::StopSinking() {
  isSinkingDown = false;
  sunk = 0;
}

void ACTActorController::Reset() {
  static_cast<ActorMovementSettings&>(*this) = {.alwaysCheckGround = false};
  static_cast<ActorMovementState&>(*this) = {};
  SetRadius(ownRadius);
  SetBoxHeight(ownHeight);
  SetControllerEnabled(true);
}

void ACTActorController::SetControllerEnabled(bool enabled) {
  if (capsule) capsule->SetEnabled(enabled);
}
void ACTActorController::SetRadius(float radius) {
  if (capsule) capsule->SetRadius(radius);
}
void ACTActorController::SetBoxHeight(float height) {
  if (capsule) capsule->SetHeight(height);
}

bool ACTActorController::HasCrashedWall() const { return collisionFlags & CharacterCapsule::Sides; }

void ACTActorController::SetHeight(float height) {
  const Vector3 position = actor.GetPosition();
  if (position.y != height) actor.SetPosition({position.x, height, position.z});
}
