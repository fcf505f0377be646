#pragma once

#include "combat/move/modes/according_state_base.h"

// The model runs after the creature's place, which the server tells. A creature with a target looks at that.
class AccordingEntity final : public AccordingStateBase {
 public:
  using AccordingStateBase::AccordingStateBase;

 private:
  bool Drive(ACTActor& actor) override;
  bool WaitsForActor() const override { return true; }
  bool FaceOnTheWay(ACTActor& actor, Vector3 direction) const;
};

// Something else moves the model: its animation, a script or a lift. The creature is where that has taken it.
class ModelLedMode final : public AccordingStateBase {
 public:
  using AccordingStateBase::AccordingStateBase;

  void OnEnter() override;  // in a lift the model stands

 private:
  bool Drive(ACTActor& actor) override;
  bool WaitsForActor() const override { return true; }
};
