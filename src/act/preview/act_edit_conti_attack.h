#pragma once

#include <memory>

#include "act/preview/act_data_setting.h"
#include "act/skill/act_continuous_attack.h"

// Tries a chain of skills on the character of the `ACTEditDriver` beside it.
class ACTEditContiAttack final : public platform::Component {
 public:
  void PlayAction();

  ACTDataSettingContiAttack CustomSettingContiAttack;

 private:
  void OnCreated() override;
  void OnFrame() override;

  ACTDataSetting customSetting;
  std::unique_ptr<ACTContinuousAttack> continueAttack;  // null without that driver
};
