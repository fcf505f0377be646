#pragma once

#include <string>

#include "foundation/text/a10001.h"

namespace loader {
struct VersionNames : foundation::Names<VersionNames> {
  const std::string VersionFile = Text(448);    // follows the config folder
  const std::string PacksFolder = Text(11202);  // in the runtime folder
};
}  // namespace loader
