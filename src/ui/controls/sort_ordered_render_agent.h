#pragma once

#include "platform/core/singleton.h"

// Numbers what the screens draw, so that each lies over the one before.
struct SortOrderedRenderAgent {
  static SortOrderedRenderAgent& Instance() { return platform::Singleton<SortOrderedRenderAgent>(); }

  bool refreshByPanels = true;  // else over the whole root
};
