#pragma once

#include "combat/move/modes/according_state_base.h"

// As long as a skill of its own runs, the creature goes on as it did.
class AccordingSkill : public AccordingStateBase {
 public:
  using AccordingStateBase::AccordingStateBase;

  bool Reset(float duration);  // in seconds

 private:
  bool Drive(ACTActor& actor) final;
  virtual bool DriveInSkill(ACTActor& /*actor*/) { return true; }

  double endTime = 0;  // real time
};

// The stick moves the creature while its skill runs.
class AccordingStickInSkill final : public AccordingSkill {
 public:
  using AccordingSkill::AccordingSkill;

 private:
  bool DriveInSkill(ACTActor& actor) override;
};

// These two are meant for a point that the user has touched. Nobody names one, so they only stop the
// creature, and are over at their first step.
class AccordingTouchInSkill final : public AccordingSkill {
 public:
  using AccordingSkill::AccordingSkill;

  void OnEnter() override;
  void OnLeave() override;

 private:
  bool DriveInSkill(ACTActor& actor) override;
};

class AccordingTouch final : public AccordingStateBase {
 public:
  using AccordingStateBase::AccordingStateBase;

  void OnEnter() override;
  void OnLeave() override;

 private:
  bool Drive(ACTActor& actor) override;
};
