#include "foundation/system/engine_prop_utils.h"

#include "platform/core/clock.h"

using platform::Clock;

void EnginePropUtils::CopyClocks() {
  deltaTime = Clock::Delta();
  realtimeSinceStartup = Clock::RealTime();
  time = Clock::GameTime();
}
