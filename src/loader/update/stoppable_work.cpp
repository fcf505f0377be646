#include "loader/update/stoppable_work.h"

#include <utility>

namespace loader {
using namespace platform;

Action<int64_t> EndIfStopped(std::stop_token stop) {
  return Action<int64_t>::Unowned([stop = std::move(stop)](int64_t) {
    if (stop.stop_requested()) throw Error("the update was stopped");
  });
}

Routine<> StoppableWork::Run(Job job) {
  last.emplace([job = std::move(job), stop = source.get_token()] {
    try {
      if (!stop.stop_requested()) job(stop);
    } catch (...) {
      if (!stop.stop_requested()) throw;  // else nobody waits to hear of it
    }
  });
  co_await *last;
}

void StoppableWork::Stop() {
  std::exchange(source, {}).request_stop();
  if (last) last->Join();
}
}  // namespace loader
