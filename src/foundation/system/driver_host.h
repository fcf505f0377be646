#pragma once

#include <type_traits>
#include <utility>

#include "foundation/time/timer_heap.h"
#include "platform/scene/component.h"

namespace foundation {
// All that the low rooms see of the driver: the way to the main thread, and a home for routines.
class DriverHost {
 public:
  // Any thread, at any time. The action runs on the main thread when the clock of `TimerHeap` next moves, so
  // not at time scale 0. Actions that wait together do not run in the order of posting. The arguments are
  // kept as `AddTimer` keeps them; what cannot be copied travels in a `shared_ptr`.
  template <class... Args>
  static void Invoke(platform::Action<Args...> action, std::decay_t<Args>... arguments) {
    TimerHeap::AddTimer(0, 0, std::move(action), std::move(arguments)...);
  }

  // Start-up names the component that hosts the routines.
  static void Attach(platform::Component& host);

  // Both raise before a host is attached, and after it is gone.
  static platform::RoutineHandle Start(platform::Routine<> routine);
  static platform::SceneObject& GetObject();
};
}  // namespace foundation
