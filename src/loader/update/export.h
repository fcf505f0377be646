#pragma once

#include <string>

#include "platform/core/routine.h"

namespace loader {
// Copies the resource files that this program ships into `folder`, with the manifest that lists them, since
// the next program comes without them. What is there already stays, and what the package lacks is skipped.
// Raises for a file that cannot be written.
platform::Routine<> ExportFromStreamingAssets(std::string manifestUrl, std::string folder);
}  // namespace loader
