#pragma once

#include <optional>

#include "sdk/android/request.h"

namespace sdk {
// Does an operation that takes more than one call of the host, or none. Nothing for any other.
std::optional<Value> DoOwnOperation(const Request& request);
}  // namespace sdk
