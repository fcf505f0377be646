#pragma once

#include "platform/core/not_built.h"

struct ACTDataSetting;
struct ACTDataSettingContiAttack;

// Plays a chain of skills on a character, one after the other.
class ACTContinuousAttack {
 public:
  // Both settings must outlive the chain, since they may change while it runs.
  ACTContinuousAttack(const ACTDataSettingContiAttack& /*contiAttack*/,
                      const ACTDataSetting& /*customSetting*/) {
    throw platform::NotBuilt("ACTContinuousAttack");
  }

  // Once a frame. The key J begins a chain.
  void Update() { throw platform::NotBuilt("ACTContinuousAttack.Update"); }
  // Begins a chain, unless one runs.
  void PlayContinueAttack() { throw platform::NotBuilt("ACTContinuousAttack.PlayContinueAttack"); }
};
