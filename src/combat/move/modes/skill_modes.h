#pragma once

#include "combat/move/modes/according_state_base.h"

// While a skill of its own runs, the creature stays as it is.
class AccordingSkill : public AccordingStateBase {
 public:
  using AccordingStateBase::AccordingStateBase;

  // For so many seconds.
  bool Reset(float duration);

 private:
  bool Drive(ACTActor& actor) final;
  virtual bool DriveInSkill(ACTActor& /*actor*/) { return true; }

  float endTime = 0;  // real time
};

// The stick moves it all the same.
class AccordingStickInSkill final : public AccordingSkill {
 public:
  using AccordingSkill::AccordingSkill;

 private:
  bool DriveInSkill(ACTActor& actor) override;
};

// Nobody names a point to go to, so these two only stop, and are over at their first step.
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
