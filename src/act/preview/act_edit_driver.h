#pragma once

#include "act/preview/act_data_setting.h"

// Drives a scene in which skills are tried on a model: keys play them. It stands in for the start-up driver.
class ACTEditDriver final : public platform::Component {
 public:
  void PlayAction(int32_t actionID) const;

  ACTDataSetting CustomSetting;
  int32_t CurrentSelectSkillID = 0;  // that of the space bar

 private:
  void OnCreated() override;
  void OnFirstFrame() override;
  void OnFrame() override;
};
