#pragma once

#include <string_view>

#include "platform/core/engine_log.h"
#include "platform/core/singleton.h"

// What the action system tells of its work.
struct ACTLogger {
  static ACTLogger& Instance() { return platform::Singleton<ACTLogger>(); }

  static void Error(std::string_view text) { platform::EngineLog::Error(text); }

  bool EquipLogFlag = false;  // missing bones and meshes are logged
};
