#pragma once

#include <string>

#include "foundation/text/a10001.h"

// The screen that waits for a pack.
struct WaitingLoadResourceUIManager : foundation::Names<WaitingLoadResourceUIManager> {
  const std::string WaitingLoadResourceUIPath = Text(157);
};
