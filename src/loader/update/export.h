#pragma once

#include <string>

#include "platform/core/routine.h"

namespace loader {
// Copies the resource files that this program ships into `folder`, with the manifest that lists them, since
// the next program comes without them. What is there already stays. A file that cannot be written is the
// player's to decide; one that the package lacks is skipped.
platform::Routine<> ExportFromStreamingAssets(std::string manifestUrl, std::string folder);
}  // namespace loader
