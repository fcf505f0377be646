#pragma once

#include <functional>
#include <memory>
#include <stop_token>

namespace platform {
// A thread of its own, for work that blocks for long. It runs from its making until the work returns.
class Worker {
 public:
  // `work` looks at its token between blocking calls, and `wake` ends the one that it may be in.
  // An exception of either is logged.
  explicit Worker(std::function<void(std::stop_token)> work, std::function<void()> wake = {});
  ~Worker();
  Worker(const Worker&) = delete;
  Worker& operator=(const Worker&) = delete;

  // Asks, wakes and joins. On the worker's own thread it does not join.
  void Stop();
  static void StopAll();

 private:
  class Thread;
  struct Crew;

  std::shared_ptr<Thread> thread;
};
}  // namespace platform
