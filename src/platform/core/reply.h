#pragma once

#include <memory>
#include <optional>
#include <utility>

#include "platform/core/routine.h"

namespace platform {
// Lets a routine wait for a callback. Copies share the value, so a callback that holds one may outlive the
// routine.
//   const Reply<bool> isOk;
//   Fetch(Action<bool>::Unowned(isOk));
//   if (co_await isOk) …
template <class T> class Reply final : public Wait {
 public:
  void operator()(T answer) const { *value = std::move(answer); }

  bool HasCome() const { return value->has_value(); }
  bool IsOver(const Moment&) const override { return HasCome(); }
  bool IsPrompt() const override { return true; }
  T await_resume() const { return std::move(**value); }

 private:
  std::shared_ptr<std::optional<T>> value = std::make_shared<std::optional<T>>();
};
}  // namespace platform
