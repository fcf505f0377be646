#include "act/actor/action_queue.h"

#include <utility>

void ActionQueue::Feed(platform::Animator& animator, std::string_view parameter) {
  if (animator.IsInTransition(0)) return;
  const auto write = [&](int32_t action) {
    if (animator.HasParameter(parameter)) animator.SetInteger(parameter, action);
  };
  if (entries.empty()) {
    if (std::exchange(needsReset, false)) write(0);
    return;
  }
  const Entry next = std::move(entries.front());
  entries.pop_front();
  needsReset = true;
  last = next.action;
  write(next.action);
  next.callback();
}
