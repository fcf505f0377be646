#pragma once

#include <string_view>

#include "platform/core/delegate.h"

class NetworkCheck {
 public:
  // Asks nobody: `result` hears true before this returns, whatever the network does.
  static void TryAsynDownloadText(std::string_view /*url*/, const platform::Action<bool>& result) {
    result(true);
  }
};
