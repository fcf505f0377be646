/*
 * Moves a thrown model along an arc and ends its entity after a pick-up. `Bounce` works out the
 * speed and duration, and `OnFrame` then moves the model step by step until the time is up.
 */
#include "world/statics/static_model.h"

#include <cmath>
#include <utility>

#include "engine/core/entity/entity_mgr.h"
#include "platform/core/clock.h"
#include "platform/math/level.h"
#include "platform/math/scalar.h"
#include "platform/scene/transform.h"

using namespace platform;

void StaticModel::Renew() {
  flight.reset();
  pickedUpEntityId.reset();
  // The scale is noted once, at the first call, so a scale set by a later user never becomes the
  // model's own.
  if (!ownScale) ownScale = GetTransform().GetLocalScale();
  GetTransform().SetLocalScale(*ownScale);
}

void StaticModel::Bounce(Vector3 start, Vector3 destination, Action<> onEnd, float angle, float gravity) {
  GetTransform().SetPosition(start);
  flight = Flight{.onEnd = std::move(onEnd)};
  const Vector3 way = Level(destination - start);
  const float distance = Length(way), radians = ToRadians(angle);
  // With 10 m, 45 degrees and a gravity of 10, the speed is 10 m/s and the flight takes about 1.41
  // s, rising at first with 7.07 m/s.
  const float speed = std::sqrt(distance * gravity / std::sin(2 * radians));
  const float seconds = distance / (speed * std::sin(radians));
  // A distance of 0 gives NaN, which fails every comparison, hence the negated test. `secondsLeft`
  // is then still 0, so `OnFrame` calls `onEnd` next.
  if (!(seconds > 0) || std::isinf(seconds)) return;
  flight->velocity = way / seconds + Vector3::Up * speed * std::cos(radians);
  flight->gravity = gravity;
  flight->secondsLeft = seconds;
}

// `onEnd` may throw the model again, so the flight is over before that is called.
void StaticModel::OnFrame() {
  if (flight && flight->secondsLeft <= 0) return std::exchange(flight, std::nullopt)->onEnd();
  if (flight) {
    const float seconds = Clock::Delta();
    flight->secondsLeft -= seconds;
    flight->velocity.y -= seconds * flight->gravity;
    return GetTransform().Move(flight->velocity * seconds, Space::World);
  }
  if (pickedUpEntityId) EntityMgr::Instance().DestroyEntity(*std::exchange(pickedUpEntityId, std::nullopt));
}
