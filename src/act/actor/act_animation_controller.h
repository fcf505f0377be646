#pragma once

#include <cstdint>

#include "platform/core/delegate.h"
#include "platform/core/not_built.h"

class ACTActor;

// Gives a character's animator its actions, one after the other. Until that is built, all of it is virtual,
// so that tests can stand in for it.
class ACTAnimationController {
 public:
  explicit ACTAnimationController(ACTActor& /*actor*/) {}
  virtual ~ACTAnimationController() = default;

  virtual void PlayAction(int32_t /*action*/, const platform::Action<>& /*callback*/ = {}) {
    throw platform::NotBuilt("ACTAnimationController.PlayAction");
  }
  virtual void ReturnReady() { throw platform::NotBuilt("ACTAnimationController.ReturnReady"); }
  virtual bool IsReady() const { throw platform::NotBuilt("ACTAnimationController.IsReady"); }
  // As last given to the animator: forward and sideways.
  virtual float GetSpeed() const { throw platform::NotBuilt("ACTAnimationController.GetSpeed"); }
  virtual float GetSpeedX() const { throw platform::NotBuilt("ACTAnimationController.GetSpeedX"); }
};
