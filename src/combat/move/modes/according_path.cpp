#include "combat/move/modes/according_path.h"

#include <cmath>

#include "act/actor/act_actor.h"
#include "combat/move/move_manager.h"
#include "platform/core/clock.h"
#include "platform/math/level.h"
#include "scene/path/find_path_manager.h"
#include "world/entity/entity_creature.h"

using platform::Vector3;

bool AccordingPath::Reset(Vector3 target, float speed, float endDistance, bool refresh) {
  constexpr float Same = 0.5f;
  const platform::Ref<ACTActor> actor = movingActor();
  if (!actor) return false;
  const Wish newWish{target, speed, endDistance, refresh};
  if (Distance(target, movingTo) <= Same) {
    wish = newWish;
    return false;
  }
  Path way = FindWay(*actor, target);
  if (way.empty()) return false;

  wish = newWish;
  movingTo = target;
  path = std::move(way);
  nextCorner = 0;
  lastDistance = stuckSince = 0;
  const float height = actor->GetPosition().y;
  TakeNextCorner(height);
  if (HasCornerLeft()) TakeNextCorner(height);  // the creature stands on the first
  return true;
}

// Empty also if the creature is there already.
AccordingPath::Path AccordingPath::FindWay(const ACTActor& actor, Vector3 target) const {
  const Vector3 place = actor.GetPosition();
  if (place.x == target.x && place.z == target.z) return {};
  FindPathManager& paths = FindPathManager::GetInstance();
  return paths.FixPath(paths.GetPath(place.x, place.z, target.x, target.z, owner.actor->ModifiesLayer()));
}

void AccordingPath::TakeNextCorner(float height) {
  start = goal;
  goal = {path[nextCorner], height, path[nextCorner + 1]};
  nextCorner += 2;
  partLength = Length(Level(goal - start));
}

bool AccordingPath::Drive(ACTActor& actor) {
  constexpr float Turning = 0.5f;  // metres before the end of a part, where the next one begins
  if (path.empty()) return false;
  if (wish.refresh) wish.speed = moves.curMoveSpeed();
  if (!owner.CanActiveMove()) return Halt(actor);

  const Vector3 place = actor.GetPosition();
  goal.y = place.y;
  const Vector3 way = goal - place;
  const float distance = Length(way);
  if (Distance(place, wish.target) < wish.endDistance) return Arrive(actor);
  const bool isThere = distance < wish.speed * FrameTime();
  if (isThere && !HasCornerLeft()) return ArriveAt(actor, goal);

  // A long frame may carry the creature past the place where it should turn.
  const float rest = std::abs(partLength - Length(Level(place - start)));
  if (HasCornerLeft() && (isThere || rest <= Turning)) TakeNextCorner(place.y);
  if (IsStuck(distance)) {
    actor.SetPosition(goal);
    if (!HasCornerLeft()) return false;
    TakeNextCorner(place.y);
  }
  actor.actorController->Move(Unit(way) * wish.speed);
  actor.actorController->SetSlowRate(wish.speed);
  Sync(actor);
  actor.FaceTo(goal, false);
  CutSkill();
  return true;
}

// True if the creature hasn't come nearer for some seconds, though the game has gone on.
bool AccordingPath::IsStuck(float distance) {
  constexpr float Standstill = 0.01f, Patience = 3;  // metres, seconds
  const double now = platform::Clock::RealTime();
  if (distance == 0 || FrameTime() == 0 || std::abs(distance - lastDistance) >= Standstill) {
    if (distance != 0) stuckSince = 0;
    lastDistance = distance;
    return false;
  }
  if (stuckSince == 0) stuckSince = now;
  if (now - stuckSince <= Patience) return false;
  lastDistance = stuckSince = 0;
  return true;
}

void AccordingPath::OnLeave() {
  path.clear();
  nextCorner = 0;
  movingTo = {};
}

AccordingPath::Path AccordingPath::GetPath() const {
  const platform::Ref<ACTActor> actor = movingActor();
  if (!actor) return path;
  const Vector3 place = actor->GetPosition();
  Path points{place.x, place.z};
  if (path.empty()) return points;
  const size_t present = nextCorner - 2;  // where `goal` is from
  points.insert(points.end(), path.begin() + present, path.end());
  return points;
}
