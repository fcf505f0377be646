#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <tuple>
#include <type_traits>
#include <utility>

#include "platform/core/delegate.h"

// One timer, as a heap sees it.
class AbsTimerData {
 public:
  virtual ~AbsTimerData() = default;

  virtual bool IsTargetGone() const = 0;
  // Raises `NullRef` if the handler was never set.
  virtual void DoAction() = 0;

  uint32_t NTimerId = 0;
  int32_t NInterval = 0;    // in milliseconds; below 1 it fires once
  uint64_t UnNextTick = 0;  // on the clock of its heap
};

namespace foundation {
// What a timer keeps for a parameter: a copy, and for a view a copy of its text.
template <class Param>
using Kept = std::conditional_t<std::is_same_v<std::decay_t<Param>, std::string_view>, std::string,
                                std::decay_t<Param>>;
}  // namespace foundation

// A handler with copies of its arguments.
template <class... Args> class TimerData final : public AbsTimerData {
 public:
  explicit TimerData(platform::Action<Args...> action, std::decay_t<Args>... arguments)
      : action(std::move(action)), arguments(std::move(arguments)...) {}

  bool IsTargetGone() const override { return action.HasTarget() && !action; }

  void DoAction() override {
    if (!action.HasTarget() && !action) platform::NullRef::Raise();
    std::apply(action, arguments);
  }

 private:
  platform::Action<Args...> action;
  [[no_unique_address]] std::tuple<foundation::Kept<Args>...> arguments;
};
