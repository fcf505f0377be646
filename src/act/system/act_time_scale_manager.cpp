#include "act/system/act_time_scale_manager.h"

#include "foundation/system/engine_prop_utils.h"
#include "platform/core/clock.h"

using platform::Clock;

void ACTTimeScaleManager::KeepTimeScale(float scale, float time) {
  Clock::SetTimeScale(scale);
  lastTimeScale = scale;
  endTime = EnginePropUtils::Now() + time;
}

void ACTTimeScaleManager::CancelTimeScale() { Clock::SetTimeScale(NORMAL_TIME_SCALE); }

void ACTTimeScaleManager::OnUpdate() {
  if (lastTimeScale == NORMAL_TIME_SCALE) return;
  if (endTime >= EnginePropUtils::Now()) return;
  Clock::SetTimeScale(NORMAL_TIME_SCALE);
  lastTimeScale = NORMAL_TIME_SCALE;
}
