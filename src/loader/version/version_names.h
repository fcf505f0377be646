#pragma once

#include <string>

#include "foundation/text/a10001.h"

namespace loader {
struct VersionNames : foundation::Names<VersionNames> {
  const std::string VersionFile = Text(448);       // follows the config folder
  const std::string GameLoaderName = Text(11292);  // the file of the loader's own code library
  // In the runtime folder.
  const std::string PacksFolder = Text(11202);
  const std::string PatchesFolder = Text(445);  // where patches are downloaded to
};
}  // namespace loader
