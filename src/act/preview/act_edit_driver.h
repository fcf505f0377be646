#pragma once

#include "act/preview/act_data_setting.h"

// Drives a preview: a scene in which authors try skills on a model, by pressing keys. It takes the place of
// the start-up driver.
class ACTEditDriver final : public platform::Component {
 public:
  void PlayAction(int32_t actionID) const;

  ACTDataSetting CustomSetting;
  int32_t CurrentSelectSkillID = 0;  // which the space bar plays

 private:
  void OnCreated() override;
  void OnFirstFrame() override;
  void OnFrame() override;
};
