#pragma once

#include <cstdint>

#include "platform/core/delegate.h"

namespace loader {
// An updater calls it before it downloads, with what starts the download and its size in bytes.
using BeforeDownload = platform::Action<platform::Action<>, int64_t>;
}  // namespace loader
