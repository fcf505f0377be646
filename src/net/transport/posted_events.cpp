#include "net/transport/posted_events.h"

#include <deque>
#include <mutex>
#include <utility>

#include "foundation/system/driver_host.h"
#include "platform/core/singleton.h"

namespace net {
namespace {
using platform::Action;

struct Queue {
  std::mutex mutex;
  std::deque<Action<>> waiting;

  Action<> TakeOldest() {
    const std::lock_guard lock(mutex);
    Action<> oldest = std::move(waiting.front());
    waiting.pop_front();
    return oldest;
  }
};

void RunOldest() { platform::Singleton<Queue>().TakeOldest()(); }
}  // namespace

void PostedEvents::Post(Action<> action) {
  Queue& queue = platform::Singleton<Queue>();
  {
    const std::lock_guard lock(queue.mutex);
    queue.waiting.push_back(std::move(action));
  }
  foundation::DriverHost::Invoke(Action<>::Of<&RunOldest>());
}
}  // namespace net
