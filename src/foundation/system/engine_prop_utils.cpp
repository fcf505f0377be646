#include "foundation/system/engine_prop_utils.h"

#include "platform/core/clock.h"
#include "platform/core/singleton.h"

using platform::Clock;

EnginePropUtils& EnginePropUtils::Instance() { return platform::Singleton<EnginePropUtils>(); }

void EnginePropUtils::CopyClocks() {
  deltaTime = Clock::Delta();
  realtimeSinceStartup = static_cast<float>(Clock::RealTime());
  time = static_cast<float>(Clock::GameTime());
}
