#pragma once

#include <functional>
#include <stop_token>
#include <utility>

#include "platform/core/pool_job.h"

namespace platform {
// Work on the pool that ends with this object, which asks it to stop and then waits. The work looks at its
// token between the pieces, and may raise to end them. What has not begun by then never does.
//
//   std::optional<StoppableJob> unpacking;
//   co_await unpacking.emplace(unpack);  // an exception arrives here, but none after a stop
class StoppableJob {
 public:
  using Work = std::function<void(const std::stop_token&)>;

  explicit StoppableJob(Work work)
      : job([work = std::move(work), token = stop.get_token()] { Run(work, token); }) {}
  ~StoppableJob() {
    stop.request_stop();
    job.Join();
  }
  StoppableJob(const StoppableJob&) = delete;
  StoppableJob& operator=(const StoppableJob&) = delete;

  const PoolJob<void>& operator co_await() const& { return job; }
  bool HasEnded() const { return job.IsOver({}); }

 private:
  static void Run(const Work& work, const std::stop_token& token) try {
    if (!token.stop_requested()) work(token);
  } catch (...) {
    if (!token.stop_requested()) throw;
  }

  std::stop_source stop;
  const PoolJob<void> job;
};
}  // namespace platform
