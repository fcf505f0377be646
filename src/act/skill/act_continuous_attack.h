#pragma once

#include <cstdint>
#include <vector>

#include "act/preview/act_data_setting.h"

enum class ACTContinueAttackStatus { STANDBY, ATTACKING };

// Plays a chain of skills on a character, one after the other. Each step waits until the cut time of the one
// before it has passed, in real time. Without an enabled step a chain goes on and on.
class ACTContinuousAttack {
 public:
  // Both settings must outlive the chain, since they may change while it runs.
  ACTContinuousAttack(const ACTDataSettingContiAttack& contiAttack, const ACTDataSetting& customSetting)
      : contiAttack(contiAttack), customSetting(customSetting) {}

  // Once a frame. The key J begins a chain, unless one runs.
  void Update();
  // Does the same without the key. The first step comes with the next update.
  void PlayContinueAttack();

  ACTContinueAttackStatus status() const { return progress; }

 private:
  void DoAttack();
  bool CanCutTime(const std::vector<ACTDataSettingAction>& steps) const;

  const ACTDataSettingContiAttack& contiAttack;
  const ACTDataSetting& customSetting;
  ACTContinueAttackStatus progress = ACTContinueAttackStatus::STANDBY;
  size_t attackIndex = 0;     // the next one of the enabled steps
  double lastAttackTime = 0;  // real time
};
