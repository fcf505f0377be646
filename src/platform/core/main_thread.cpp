#include "platform/core/main_thread.h"

namespace platform::detail {
constinit thread_local bool onMainThread = false;

namespace {
[[maybe_unused]] const bool marked = onMainThread = true;  // static initialisers run on the main thread
}
}  // namespace platform::detail
