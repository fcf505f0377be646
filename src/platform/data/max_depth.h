#pragma once

namespace platform {
// How many elements of a JSON or XML text may lie inside each other, so that a damaged one can't exhaust the
// stack.
inline constexpr int MaxDepth = 256;
}  // namespace platform
