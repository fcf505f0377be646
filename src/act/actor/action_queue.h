#pragma once

#include <cstdint>
#include <deque>
#include <string_view>

#include "platform/animation/animator.h"
#include "platform/core/delegate.h"

// Gives an animator its actions, each in a step in which its first layer is in no transition, and then 0. If
// the controller has no parameter for them, they pass without effect.
class ActionQueue {
 public:
  using Callback = platform::Action<>;

  void Add(int32_t action, const Callback& callback = {}) { entries.push_back({action, callback}); }
  void Clear() { entries.clear(); }

  // Once a frame. The callback of the action that it writes comes last, and may do anything.
  void Feed(platform::Animator& animator, std::string_view parameter);

 private:
  struct Entry {
    int32_t action;
    Callback callback;
  };

  std::deque<Entry> entries;
  bool needsReset = true;  // the animator may still hold an action
};
