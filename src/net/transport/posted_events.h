#pragma once

#include "platform/core/delegate.h"

namespace net {
// What transport and proxy post to the main thread. It runs in the order of posting, which
// `DriverHost::Invoke` by itself doesn't keep, and otherwise as there: not at time scale 0.
class PostedEvents {
 public:
  // Any thread.
  static void Post(platform::Action<> action);
};
}  // namespace net
