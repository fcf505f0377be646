#pragma once

#include <string>

#include "foundation/text/a10001.h"

// The assets by which fighting shows.
struct PathUtils : foundation::Names<PathUtils> {
  const std::string GuidArrowPath = Text(20015);
  const std::string UIFlowLightPath = Text(20016);
};
