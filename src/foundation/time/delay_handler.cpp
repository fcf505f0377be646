#include "foundation/time/delay_handler.h"

#include "platform/core/clock.h"

void DelayHandler::OnFrame() {
  if (action) {
    delay -= platform::Clock::Delta();
    if (delay >= 0) return;
    action();
  }
  action = nullptr;  // also one whose target is gone
}
