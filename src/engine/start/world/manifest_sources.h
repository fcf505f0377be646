#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "platform/core/clock.h"
#include "platform/core/routine.h"

// The places from which resource manifests come.
namespace engine {
struct ManifestRequest {
  std::string_view label;
  std::string path;                // below the runtime folder, the read-only one or the server's
  std::string_view title;          // of the log lines
  platform::Stopwatch sinceWorld;  // told of in the log
};

// Gives none after a failure that ends start-up, which it logs.
using ManifestSource = platform::Routine<std::optional<std::string>> (*)(ManifestRequest);

// The copy in the runtime folder, where an update may have put a newer one. It is made if it is missing. In
// memory, as `ReadZipped`.
platform::Routine<std::optional<std::string>> ReadInstalled(ManifestRequest request);
// The zip in the read-only folder.
platform::Routine<std::optional<std::string>> ReadZipped(ManifestRequest request);
// The plain file in the read-only folder. A missing one reads as empty.
platform::Routine<std::optional<std::string>> ReadShipped(ManifestRequest request);
// The server's copy, past every cache.
platform::Routine<std::optional<std::string>> ReadFromServer(ManifestRequest request);
}  // namespace engine
