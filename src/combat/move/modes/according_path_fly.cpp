#include "combat/move/modes/according_path_fly.h"

#include <cmath>

#include "act/actor/act_actor.h"
#include "platform/math/level.h"
#include "platform/math/scalar.h"
#include "world/entity/entity_creature.h"

using namespace platform;

namespace {
const AccordingPathFly::Route& RouteForEverybody() {
  static const AccordingPathFly::Route route{{432, 75, 506}, {432, 75, 477}, {422, 75, 467}, {432, 75, 457}};
  return route;
}
}  // namespace

bool AccordingPathFly::Reset(const Route& newRoute, float newSpeed, float newEndDistance) {
  constexpr float AtOrigin = 0.5f;  // metres from the world's origin: nobody flies there
  const Ref<ACTActor> actor = movingActor();
  if (!actor) return false;
  const Vector3 place = actor->GetPosition();
  const Route& points = newRoute.empty() ? RouteForEverybody() : newRoute;
  const Vector3 last = points.back();
  if (Length(last) <= AtOrigin || Level(last) == Level(place)) return false;

  route.assign(1, place);
  route.insert(route.end(), points.begin(), points.end());
  speed = newSpeed;
  endDistance = newEndDistance;
  isPause = false;
  next = 0;
  heading = Level(owner.actor->GetForward());
  BeginLeg();
  owner.actor->GetTransform().SetForward(heading);
  return true;
}

void AccordingPathFly::BeginLeg() {
  constexpr float TurnSeconds = 0.5f;
  ++next;
  const Vector3 way = Level(route[next] - route[next - 1]);
  if (way == Vector3::Zero) return;  // on the way straight up or down the model doesn't turn
  turnSpeed = Angle(way, heading) / TurnSeconds;
  heading = Unit(way);
}

bool AccordingPathFly::Drive(ACTActor& actor) {
  constexpr float Turning = 0.5f;  // metres before the end of a leg, where the next one begins
  if (route.empty()) return false;
  Sync(actor);
  const bool canMove = owner.CanActiveMove();
  if (!canMove || isPause) {
    StandStill(actor);
    return canMove;
  }
  Turn();
  const Vector3 place = actor.GetPosition(), way = route[next] - place;
  const bool isNear = Distance(place, route.back()) < endDistance;
  const bool isThere = Length(way) < speed * FrameTime();
  if (isNear || (isThere && !HasPointLeft())) {
    StandStill(actor);
    return ArriveAt(actor, isNear ? place : route.back());
  }

  // A long frame may carry the creature past the place where it should turn.
  const float legLength = Distance(route[next - 1], route[next]);
  const float rest = std::abs(legLength - Distance(route[next - 1], place));
  if (HasPointLeft() && (isThere || rest <= Turning)) BeginLeg();
  const Vector3 movement = Unit(way) * speed;
  actor.actorController->verticalSpeed = movement.y;
  Walk(actor, movement);
  return true;
}

void AccordingPathFly::Turn() const {
  Transform& body = owner.actor->GetTransform();
  body.SetForward(RotateToward(body.GetForward(), heading, ToRadians(turnSpeed) * FrameTime()));
}
