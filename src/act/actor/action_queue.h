#pragma once

#include <cstdint>
#include <deque>
#include <string_view>

#include "platform/animation/animator.h"
#include "platform/core/delegate.h"

// Gives an animator one action after the other, and then 0. Each waits until the first layer is in no
// transition. If the controller lacks the parameter, actions pass without effect.
class ActionQueue {
 public:
  using Callback = platform::Action<>;

  void Add(int32_t action, const Callback& callback = {}) { entries.push_back({action, callback}); }
  void Clear() { entries.clear(); }
  bool IsEmpty() const { return entries.empty(); }

  int32_t GetLast() const { return last; }  // that the animator got; 0 before the first

  // Once a frame. Runs the callback of the action last, which may do anything.
  void Feed(platform::Animator& animator, std::string_view parameter);

 private:
  struct Entry {
    int32_t action;
    Callback callback;
  };

  std::deque<Entry> entries;
  int32_t last = 0;
  bool needsReset = true;  // the animator may still hold an action
};
