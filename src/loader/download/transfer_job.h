#pragma once

#include <cstdint>
#include <functional>
#include <stop_token>
#include <utility>

#include "platform/core/pool_job.h"

namespace loader {
// A transfer on the pool. It begins at once and ends with this object, which asks it to stop and then waits.
class TransferJob {
 public:
  explicit TransferJob(std::function<void(const std::stop_token&)> work)
      : job([work = std::move(work), token = stop.get_token()] { work(token); }) {}
  ~TransferJob() {
    stop.request_stop();
    job.Join();
  }

  bool HasEnded() const { return job.IsOver({}); }

 private:
  std::stop_source stop;
  const platform::PoolJob<void> job;
};

// 0 as long as the total is unknown.
inline float FractionOf(int64_t bytes, int64_t total) {
  return total > 0 ? static_cast<float>(bytes) / static_cast<float>(total) : 0;
}
}  // namespace loader
