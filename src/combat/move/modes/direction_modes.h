#pragma once

#include "combat/move/modes/according_state_base.h"

// For some seconds the creature goes ahead or aside, with an eye on somebody: it circles him, or backs away.
class AccordingDirection final : public AccordingStateBase {
 public:
  using AccordingStateBase::AccordingStateBase;

  // A speed below 0 leads back, or to the left.
  bool Reset(uint32_t newTarget, float newSpeed, float moveTime, bool newRight);

 private:
  bool Drive(ACTActor& actor) override;

  uint32_t targetId = 0;
  float speed = 0;
  float timeLeft = 0;
  bool right = false;
};

// For some seconds the creature goes to where a point lies from its start, or away from there.
class AccordingToDirection final : public AccordingStateBase {
 public:
  using AccordingStateBase::AccordingStateBase;

  // A speed below 0 leads away from the point.
  bool Reset(Vector3 target, float newSpeed, float moveTime);

 private:
  bool Drive(ACTActor& actor) override;

  Vector3 direction;
  float speed = 0;
  float timeLeft = 0;
};
