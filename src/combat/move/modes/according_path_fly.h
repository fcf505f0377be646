#pragma once

#include <vector>

#include "combat/move/modes/according_state_base.h"

// Flies from point to point. At each point the model begins to turn towards the next.
class AccordingPathFly final : public AccordingStateBase {
 public:
  using Route = std::vector<Vector3>;

  using AccordingStateBase::AccordingStateBase;

  // An empty route stands for the one that the world has for everybody.
  bool Reset(const Route& newRoute, float newSpeed, float newEndDistance);
  void OnLeave() override { route.clear(); }

  bool isPause = false;  // the creature stays where it is

 private:
  bool Drive(ACTActor& actor) override;
  bool HasPointLeft() const { return next + 1 < route.size(); }
  void BeginLeg();
  void Turn() const;

  Route route;      // with the place where the flight began
  size_t next = 0;  // the end of the present leg, in `route`
  float speed = 0;
  float endDistance = 0;
  float turnSpeed = 0;  // degrees a second
  Vector3 heading;      // of the present leg, across the ground
};
