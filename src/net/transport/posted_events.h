#pragma once

#include "platform/core/delegate.h"

namespace net {
// Actions that transport and proxy post to the main thread. They run in the order of posting, which
// `DriverHost::Invoke` alone doesn't keep. As there, none runs at time scale 0.
class PostedEvents {
 public:
  // Any thread.
  static void Post(platform::Action<> action);
};
}  // namespace net
