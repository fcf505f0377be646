#pragma once

#include <string>

#include "platform/core/clock.h"
#include "platform/core/routine.h"

// The resource manifests tell what assets there are and where they lie. They are read in a fixed order before
// the client is made, each from the place that platform and mode name.
namespace engine {
// Gives false if a manifest that is needed is missing, which is logged, or if there are none for this
// platform. `sinceWorld` is told of in the log.
platform::Routine<bool> LoadManifests(platform::Stopwatch sinceWorld);

// The list of files in the read-only folder. Nobody waits for it.
platform::Routine<> LoadAssetsInfoFromStream();

// In place of `LoadManifests`: straight from the server, past every cache. No platform takes this road.
platform::Routine<bool> LoadResourcesMkAtWeb(std::string logTitle);
}  // namespace engine
