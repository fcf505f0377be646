#pragma once

#include <functional>

#include "platform/core/mailbox.h"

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

// Lives while its thread, any thread, waits for a peer. In a job it leaves the pool as many threads for the
// others as there were. `Mailbox::Settle` waits for its end, unless `isHeldBack` says that none is in sight.
class BlockingCall {
 public:
  explicit BlockingCall(std::function<bool()> isHeldBack);
  ~BlockingCall();
  BlockingCall(const BlockingCall&) = delete;
  BlockingCall& operator=(const BlockingCall&) = delete;

 private:
  Mailbox::Excuse excuse;
};
}  // namespace platform
