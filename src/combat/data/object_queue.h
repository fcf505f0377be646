#pragma once

#include <algorithm>
#include <cstdint>
#include <iterator>
#include <memory>
#include <utility>
#include <vector>

#include "platform/core/clock.h"

// Keeps idle objects for whoever needs one next. Whoever takes an object owns it, and so can give it back
// only once. The object may be in the midst of a call then, so nobody gets it in the same frame.
template <class T> class ObjectQueue {
 public:
  std::unique_ptr<T> Take() {
    FreeOlder();
    if (idle.empty()) return std::make_unique<T>();
    std::unique_ptr<T> taken = std::move(idle.back());
    idle.pop_back();
    return taken;
  }
  void GiveBack(std::unique_ptr<T> object) {
    FreeOlder();
    resting.push_back(std::move(object));
  }

 private:
  // Objects that came back in an earlier frame have finished their calls.
  void FreeOlder() {
    if (std::exchange(frame, platform::Clock::FrameCount()) == platform::Clock::FrameCount()) return;
    std::ranges::move(resting, std::back_inserter(idle));
    resting.clear();
  }

  std::vector<std::unique_ptr<T>> idle, resting;
  int64_t frame = 0;  // in which the resting ones came back
};
