#pragma once

#include "platform/core/singleton.h"

// What the action system tells of its work.
struct ACTLogger {
  static ACTLogger& Instance() { return platform::Singleton<ACTLogger>(); }

  bool EquipLogFlag = false;  // missing bones and meshes are logged
};
