#pragma once

#include "platform/core/not_built.h"

namespace platform {
// A sequence that must go on, such as start-up, takes those of its steps that may not be built yet through
// here: `NotBuilt`, and nothing else, becomes its warning.
//   GoOn([this] { SwitchConsole(); });
template <class Step> void GoOn(const Step& step) try { step(); } catch (const NotBuilt& missing) {
  NotBuilt::Log(missing.GetName());
}
}  // namespace platform
