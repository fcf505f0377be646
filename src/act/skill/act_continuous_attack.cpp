#include "act/skill/act_continuous_attack.h"

#include <algorithm>
#include <iterator>

#include "act/system/act_system_driver.h"
#include "foundation/system/engine_prop_utils.h"

using enum ACTContinueAttackStatus;

void ACTContinuousAttack::Update() {
  if (platform::Keyboard::Instance().WentDown(platform::Key::J)) PlayContinueAttack();
  if (_status == ATTACKING) DoAttack();
}

void ACTContinuousAttack::PlayContinueAttack() {
  if (_status != STANDBY) return;
  _attackIndex = 0;
  _status = ATTACKING;
}

// A step without a record, or without a character, counts as played.
void ACTContinuousAttack::DoAttack() {
  std::vector<ACTDataSettingAction> steps;
  std::ranges::copy_if(_contiAttack.ActionArr, std::back_inserter(steps), &ACTDataSettingAction::Enable);
  if (_attackIndex >= steps.size()) _attackIndex = 0;
  if (steps.empty() || !CanCutTime(steps)) return;
  if (_customSetting.Actor) ACTSystemDriver::PlayAction(*_customSetting.Actor, steps[_attackIndex].ActionID);
  lastAttackTime = EnginePropUtils::Now();
  if (++_attackIndex < steps.size()) return;
  _attackIndex = 0;
  _status = STANDBY;
}

bool ACTContinuousAttack::CanCutTime(const std::vector<ACTDataSettingAction>& steps) const {
  if (_attackIndex == 0) return true;
  const float elapsedMs = (EnginePropUtils::Now() - lastAttackTime) * 1000;
  return static_cast<int32_t>(elapsedMs) >= steps[_attackIndex - 1].CutTime;
}
