#pragma once

#include "combat/move/modes/according_state_base.h"

struct StickState;

// The base of the modes that follow the player's stick, at full speed however far it is pushed. While its
// strength is below 0, as scripts may set it, the stick steers nobody.
class StickMode : public AccordingStateBase {
 public:
  using AccordingStateBase::AccordingStateBase;

 private:
  bool Drive(ACTActor& actor) final;
  virtual void Steer(ACTActor& actor, const StickState& stick) = 0;
};

// On foot, or in the air if the model flies.
class AccordingStick final : public StickMode {
 public:
  AccordingStick(MoveManager& moves, AccordingMode mode);

  void OnLeave() override { moveBeginTime = 0; }

  // Since when the player has moved without a break, in real time. 0 while he stands, or if the running
  // camera is off.
  double GetMoveBeginTime() const { return moveBeginTime; }

 private:
  void Steer(ACTActor& actor, const StickState& stick) override;
  bool Go(ACTActor& actor, const StickState& stick);

  bool hasRunningCamera = false;
  double moveBeginTime = 0;
};

// Like a vehicle: the model turns towards the stick at its `rotateSpeed`, and goes the slower the more it has
// yet to turn.
class AccordingSteeringWheel final : public StickMode {
 public:
  using StickMode::StickMode;

 private:
  void Steer(ACTActor& actor, const StickState& stick) override;
  float TurnTowards(Vector3 direction) const;
};

// Through the air, also up and down, between the lowest and the highest height of flight.
class AccordingFly final : public StickMode {
 public:
  using StickMode::StickMode;

 private:
  void Steer(ACTActor& actor, const StickState& stick) override;
};

// Ahead and down, at speeds of its own. The stick only turns it.
class AccordingGlide final : public StickMode {
 public:
  using StickMode::StickMode;

 private:
  void Steer(ACTActor& actor, const StickState& stick) override;
};
