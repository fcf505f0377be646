#include "act/system/act_driver.h"

#include "act/effects/act_visual_fx_manager.h"
#include "act/system/act_time_scale_manager.h"
#include "platform/core/display.h"

void ACTDriver::OnCreated() {
  platform::Display& display = platform::Display::Instance();
  display.verticalSyncCount = 0;
  display.targetFrameRate = 30;
}

void ACTDriver::OnFrame() {
  ACTTimeScaleManager::GetInstance().OnUpdate();
  ACTVisualFXManager::GetInstance().OnUpdate();
}
