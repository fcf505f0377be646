#pragma once

#include <optional>

#include "combat/death/actor_death_base.h"
#include "combat/move/ray_refection_info.h"

// Where somebody is knocked to, and how.
struct HitFlight {
  platform::Vector3 targetPosition;
  float baseSpeed = 0;          // metres a second; with 0 the body stays where it is
  float accelerate = 0;         // added to that in a second, but only on the ground
  bool needFix = true;          // it stops in front of walls,
  bool checkCrashWall = false;  // and then bounces
};

// The body flies off backwards, and falls where it lands.
class ActorDeathHitFly final : public ActorDeathBase {
 public:
  ActorDeathHitFly(ActorDeathController& controller, const HitFlight& flight);

  void OnRelive() override;

 private:
  using Vector3 = platform::Vector3;

  void OnUpdate() override;
  float GetDestroyDuration() const override;

  void SetOut(const HitFlight& flight);
  void Arrive();
  void Land();

  bool isFlying = true;
  Vector3 target;
  float speed = 0;
  float acceleration = 0;
  std::optional<RayRefectionInfo> rebound;  // off the wall at the end of its way
};
