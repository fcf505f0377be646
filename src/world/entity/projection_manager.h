#pragma once

#include <string>

#include "foundation/text/a10001.h"
#include "platform/core/not_built.h"

// The shadows below characters.
struct ProjectionManager : foundation::Names<ProjectionManager> {
  static ProjectionManager& GetInstance() { throw platform::NotBuilt("ProjectionManager.GetInstance"); }

  const std::string PROJECTION_PATH = Text(11180);
};
