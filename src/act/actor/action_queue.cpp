#include "act/actor/action_queue.h"

#include <utility>

void ActionQueue::Feed(platform::Animator& animator, std::string_view parameter) {
  if (animator.IsInTransition(0)) return;
  if (entries.empty()) {
    if (std::exchange(needsReset, false)) animator.SetInteger(parameter, 0);
    return;
  }
  const Entry next = std::move(entries.front());
  entries.pop_front();
  needsReset = true;
  animator.SetInteger(parameter, next.action);
  next.callback();
}
