#pragma once

#include <cstdint>

#include "platform/core/delegate.h"
#include "platform/core/routine.h"

namespace loader {
// An updater calls this before it downloads, with what starts the download and its size in bytes.
using BeforeDownload = platform::Action<platform::Action<>, int64_t>;

// Calls `beforeDownload`, and goes on when the download may start.
platform::Routine<> MayStart(BeforeDownload beforeDownload, int64_t bytes);
}  // namespace loader
