#include "foundation/system/engine_prop_utils.h"

#include "platform/core/clock.h"

using platform::Clock;

void EnginePropUtils::CopyClocks() {
  deltaTime = Clock::Delta();
  realtimeSinceStartup = static_cast<float>(Clock::RealTime());
  time = static_cast<float>(Clock::GameTime());
}
