#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <stop_token>

#include "platform/core/delegate.h"
#include "platform/core/pool_job.h"

namespace loader {
// For the unpacking of a zip: ends it after the entry in hand.
platform::Action<int64_t> EndIfStopped(std::stop_token stop);

// What an update does on the pool, one job after the other, until the repair or the quitting ends it.
class StoppableWork {
 public:
  // It looks at its token between the pieces, and may raise to end them.
  using Job = std::function<void(const std::stop_token&)>;

  // Await it. An exception arrives there.
  platform::Routine<> Run(Job job);
  // Waits for the piece in hand. After that no job so far does anything.
  void Stop();

 private:
  std::stop_source source;
  std::optional<platform::PoolJob<void>> last;
};
}  // namespace loader
