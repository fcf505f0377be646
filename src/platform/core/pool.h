#pragma once

#include <functional>

namespace platform {
// Threads for short jobs. A job works on copies, never on game state. Any thread may add one.
class Pool {
 public:
  // An exception of `work` is logged. `after` runs on the main thread however the work ended: behind the
  // posted work of its frame, in the order in which the jobs were added.
  static void Run(std::function<void()> work, std::function<void()> after = {});

  // Waits until no job is left, those that jobs add included.
  static void Drain();
};
}  // namespace platform
