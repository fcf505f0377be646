#include "combat/death/actor_death_hit_fly.h"

#include "act/actor/act_actor.h"
#include "combat/death/actor_death_controller.h"
#include "combat/move/wall_check.h"
#include "engine/core/constants/physics_layer_define.h"
#include "foundation/system/engine_prop_utils.h"
#include "platform/math/level.h"

using namespace platform;

ActorDeathHitFly::ActorDeathHitFly(ActorDeathController& controller, const HitFlight& flight)
    : ActorDeathBase(controller) {
  actor->animationController->FlyOff();
  if (flight.baseSpeed != 0) SetOut(flight);
}

void ActorDeathHitFly::SetOut(const HitFlight& flight) {
  const Vector3 start = actor->GetPosition();
  target = flight.targetPosition;
  speed = flight.baseSpeed;
  acceleration = flight.accelerate;
  if (flight.needFix) {
    const WallCheck walls{.layers = Layers::Bit(PhysicsLayerDefine::Instance().LAYER_WALL)};
    const WallCheck::Result way = walls.Run(*actor, flight.targetPosition);
    target = way.target;
    if (flight.checkCrashWall && way.wall)
      rebound.emplace().SetInfo(way.middle, *way.wall, flight.targetPosition);
  }
  actor->SetLayer(PhysicsLayerDefine::Instance().Air, false);
  actor->FaceTo(start + (start - target), false);
}

void ActorDeathHitFly::OnUpdate() {
  if (!isFlying) return;
  if (speed <= 0) return Land();
  const float seconds = EnginePropUtils::Instance().deltaTime;
  const Vector3 way = Level(target - actor->GetPosition());
  if (Length(way) < speed * seconds) return Arrive();
  actor->actorController->Move(Unit(way) * speed);
  if (actor->actorState->GetOnGround()) speed += acceleration * seconds;
}

// At a wall the flight goes on to where the body bounces.
void ActorDeathHitFly::Arrive() {
  actor->SetPosition(target);
  if (!rebound) return Land();
  actor->actorController->Stop();
  target = rebound->CalcReflectPosition();
  acceleration = 0;
  if (rebound->IsChangeAvatarModel()) actor->GetTransform().SetForward(rebound->GetAvatarRotation());
  rebound.reset();
}

void ActorDeathHitFly::Land() {
  isFlying = false;
  actor->actorController->Stop();
}

void ActorDeathHitFly::OnRelive() {
  ActorDeathBase::OnRelive();
  if (isFlying) Land();
}

float ActorDeathHitFly::GetDestroyDuration() const { return controller.flyingTime + times.destroy; }
