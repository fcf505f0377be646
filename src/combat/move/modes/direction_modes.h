#pragma once

#include "combat/move/modes/according_state_base.h"

// Both go on for some seconds.

// Ahead or aside, with an eye on somebody: it circles him, or backs away.
class AccordingDirection final : public AccordingStateBase {
 public:
  using AccordingStateBase::AccordingStateBase;

  // Below 0 the speed takes it back, or to the left.
  bool Reset(uint32_t newTarget, float newSpeed, float moveTime, bool newRight);

 private:
  bool Drive(ACTActor& actor) override;

  uint32_t targetId = 0;
  float speed = 0;
  float timeLeft = 0;
  bool right = false;
};

// Where a point lies from here, or away from it.
class AccordingToDirection final : public AccordingStateBase {
 public:
  using AccordingStateBase::AccordingStateBase;

  // Below 0 the speed takes it away from there.
  bool Reset(Vector3 target, float newSpeed, float moveTime);

 private:
  bool Drive(ACTActor& actor) override;

  Vector3 direction;
  float speed = 0;
  float timeLeft = 0;
};
