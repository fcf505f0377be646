#pragma once

#include <string_view>

#include "platform/data/value.h"

namespace platform {
// Members keep their order, and of two with one name the last counts. Whole numbers are `int64_t`, or
// `uint64_t` above it; others `double`. Raises for what is no JSON or is nested deeper than 256.
Value ParseJson(std::string_view text);
}  // namespace platform
