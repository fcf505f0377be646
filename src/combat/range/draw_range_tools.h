#pragma once

#include "platform/core/singleton.h"

// Shows developers where hits are looked for. Not built yet, but for its switch.
struct DrawRangeTools {
  bool ShowDebugRange = false;

  static DrawRangeTools& Instance() { return platform::Singleton<DrawRangeTools>(); }
};
