#pragma once

namespace platform {
namespace detail {
extern constinit thread_local bool onMainThread;
}

// The main thread is the one that the process began with. All game state belongs to it.
inline bool IsMainThread() { return detail::onMainThread; }
}  // namespace platform
