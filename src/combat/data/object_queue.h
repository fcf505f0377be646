#pragma once

#include <cstdint>
#include <memory>
#include <queue>

#include "platform/core/clock.h"

// Keeps what nobody needs for the next one who does. Who takes one owns it, and so can give it back only
// once. It may be in the midst of a call then, so nobody gets it in the same frame.
template <class T> class ObjectQueue {
 public:
  // The one that has waited longest, or a new one.
  std::unique_ptr<T> Take() {
    if (idle.empty() || idle.front().frame == platform::Clock::FrameCount()) return std::make_unique<T>();
    std::unique_ptr<T> taken = std::move(idle.front().object);
    idle.pop();
    return taken;
  }
  void GiveBack(std::unique_ptr<T> object) { idle.push({std::move(object), platform::Clock::FrameCount()}); }

 private:
  struct Idle {
    std::unique_ptr<T> object;
    int64_t frame;  // in which it came
  };
  std::queue<Idle> idle;
};
