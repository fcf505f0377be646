#pragma once

#include <chrono>

namespace loader {
// How long a download waits for the connection, and for each further piece.
inline constexpr std::chrono::seconds Timeout(60);
}  // namespace loader
