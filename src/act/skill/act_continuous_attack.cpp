#include "act/skill/act_continuous_attack.h"

#include <algorithm>
#include <iterator>

#include "act/system/act_system_driver.h"
#include "foundation/system/engine_prop_utils.h"

using enum ACTContinueAttackStatus;

void ACTContinuousAttack::Update() {
  if (platform::Keyboard::Instance().WentDown(platform::Key::J)) PlayContinueAttack();
  if (progress == ATTACKING) DoAttack();
}

void ACTContinuousAttack::PlayContinueAttack() {
  if (progress != STANDBY) return;
  attackIndex = 0;
  progress = ATTACKING;
}

// A step without a record, or without a character, counts as played.
void ACTContinuousAttack::DoAttack() {
  std::vector<ACTDataSettingAction> steps;
  std::ranges::copy_if(contiAttack.ActionArr, std::back_inserter(steps), &ACTDataSettingAction::Enable);
  if (attackIndex >= steps.size()) attackIndex = 0;
  if (steps.empty() || !CanCutTime(steps)) return;
  if (customSetting.Actor) ACTSystemDriver::PlayAction(*customSetting.Actor, steps[attackIndex].ActionID);
  lastAttackTime = EnginePropUtils::Now();
  if (++attackIndex < steps.size()) return;
  attackIndex = 0;
  progress = STANDBY;
}

bool ACTContinuousAttack::CanCutTime(const std::vector<ACTDataSettingAction>& steps) const {
  if (attackIndex == 0) return true;
  const float elapsedMs = (EnginePropUtils::Now() - lastAttackTime) * 1000;
  return static_cast<int32_t>(elapsedMs) >= steps[attackIndex - 1].CutTime;
}
