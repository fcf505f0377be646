#include "platform/core/go_on.h"

#include <memory>

namespace platform {
void GoOn(const Action<Action<>>& step, Action<> next) {
  const auto pending = std::make_shared<Action<>>(std::move(next));
  const auto hasBegun = std::make_shared<bool>(false);
  const auto runOnce = [pending, hasBegun] {
    if (!std::exchange(*hasBegun, true)) std::exchange(*pending, nullptr)();
  };
  try {
    step(Action<>::Unowned(runOnce));
  } catch (const NotBuilt& missing) {
    if (*hasBegun) throw;
    NotBuilt::Log(missing.GetName());
    runOnce();
  }
}
}  // namespace platform
