#pragma once

#include <cstdint>

#include "platform/core/delegate.h"
#include "platform/core/not_built.h"

class ACTActor;

// Gives a character's animator its actions, one after the other.
class ACTAnimationController {
 public:
  explicit ACTAnimationController(ACTActor& /*actor*/) {}

  void PlayAction(int32_t /*action*/, const platform::Action<>& /*callback*/ = {}) {
    throw platform::NotBuilt("ACTAnimationController.PlayAction");
  }
  void ReturnReady() { throw platform::NotBuilt("ACTAnimationController.ReturnReady"); }
  bool IsReady() const { throw platform::NotBuilt("ACTAnimationController.IsReady"); }
  // As last given to the animator: forward and sideways.
  float GetSpeed() const { throw platform::NotBuilt("ACTAnimationController.GetSpeed"); }
  float GetSpeedX() const { throw platform::NotBuilt("ACTAnimationController.GetSpeedX"); }
};
