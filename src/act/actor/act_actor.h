#pragma once

#include <set>
#include <string>

#include "platform/core/singleton.h"

// A character's model with all that it wears.
struct ACTActor {
  static ACTActor& Instance() { return platform::Singleton<ACTActor>(); }

  bool ForceHideFx = false;
  std::set<std::string> HideFxType;  // the types of entities whose equipment shows no effects then
};
