#pragma once

#include <cstdint>

struct lua_State;

namespace platform {
namespace detail {
// The lowest address to which scripts may bring this thread's stack. The first check finds it.
inline constinit thread_local uintptr_t lowestForScripts = UINTPTR_MAX;
[[gnu::cold]] void CheckNativeStackAt(uintptr_t frame);
}  // namespace detail

// Lua watches its own stack, but not the thread's, which scripts also take whenever native code calls them.
// This raises "stack overflow" before that one is full.
inline void CheckNativeStack() {
  const auto frame = reinterpret_cast<uintptr_t>(__builtin_frame_address(0));
  if (frame < detail::lowestForScripts) detail::CheckNativeStackAt(frame);
}

// From then on, those of Lua's own functions that need it do so, too.
void WatchNativeStack(lua_State* lua);
}  // namespace platform
