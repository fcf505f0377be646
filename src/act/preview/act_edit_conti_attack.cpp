#include "act/preview/act_edit_conti_attack.h"

#include "act/preview/act_edit_driver.h"

void ACTEditContiAttack::OnCreated() {
  customSetting = GetOwner().Get<ACTEditDriver>()->CustomSetting;
  continueAttack = std::make_unique<ACTContinuousAttack>(CustomSettingContiAttack, customSetting);
}

void ACTEditContiAttack::OnFrame() {
  if (continueAttack) continueAttack->Update();
}

void ACTEditContiAttack::PlayAction() {
  if (continueAttack) continueAttack->PlayContinueAttack();
}
