#pragma once

#include <cstdint>
#include <string>

#include "platform/core/delegate.h"
#include "platform/core/not_built.h"

// What the game asks of the action system.
struct ACTSystemAdapter {
  // `callback` runs once the system is ready.
  static void InitACTSystem(const platform::Action<>& /*callback*/) {
    throw platform::NotBuilt("ACTSystemAdapter.InitACTSystem");
  }
  // Both are empty for an id without a record.
  static std::string GetActorModelPath(int32_t /*id*/) {
    throw platform::NotBuilt("ACTSystemAdapter.GetActorModelPath");
  }
  static std::string GetVisualFXPath(int32_t /*id*/) {
    throw platform::NotBuilt("ACTSystemAdapter.GetVisualFXPath");
  }
};
