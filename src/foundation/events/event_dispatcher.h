#pragma once

#include <string_view>
#include <utility>

#include "foundation/events/event_controller.h"
#include "platform/core/singleton.h"

// The event bus.
//   void Bar::OnHp(int32_t hp, std::string_view why);
//   EventDispatcher::AddEventListener<&Bar::OnHp>(name, this);
//   EventDispatcher::TriggerEvent(name, 5, "poison");
//
// The first listener of a name fixes its argument types, and all others must match them exactly: `uint32_t`
// is not `int32_t`, `Derived*` is not `Base*`, nor `T*` `const T*`. Only this much is free:
// - A listener takes `T` or `const T&`. A record that listeners change or keep travels as a pointer.
// - A literal, a `std::string_view` and a `std::string` are all text. A listener that takes a `std::string`
//   gets a copy; take the view, and the trigger allocates nothing.
// Texts and containers are not copied for the trigger, so the poster's must last until it returns.
//
// Main thread only. Another thread may add listeners while nobody else uses the bus.
class EventDispatcher {
 public:
  static EventController& Instance() { return platform::Singleton<EventController>(); }

  // Other argument types raise `EventException`. The same function of the same target is refused with a
  // warning. A listener whose target is gone leaves by itself.
  template <class... Params>
  static void AddEventListener(std::string_view name, platform::Action<Params...> listener) {
    Instance().AddEventListener(name, std::move(listener));
  }
  // A method with its target, a pointer or a `Ref`; or a free function without one.
  template <auto Function> static void AddEventListener(std::string_view name, const auto&... target) {
    AddEventListener(name, foundation::ActionOf<Function>(target...));
  }

  // Other argument types raise `EventException`. An action finds only one that spells its parameters alike.
  template <class... Params>
  static void RemoveEventListener(std::string_view name, const platform::Action<Params...>& listener) {
    Instance().RemoveEventListener(name, listener);
  }
  template <auto Function> static void RemoveEventListener(std::string_view name, const auto&... target) {
    RemoveEventListener(name, foundation::ActionOf<Function>(target...));
  }

  // Calls the listeners in the order of adding, from the live list: one that is added meanwhile is called
  // too, and one that removes itself makes the trigger skip the next. Other argument types, or an exception
  // of a listener, end the trigger and are logged.
  template <class... Values> static void TriggerEvent(std::string_view name, const Values&... values) {
    Instance().TriggerEvent(name, values...);
  }

  static void MarkAsPermanent(std::string_view name) { Instance().MarkAsPermanent(name); }
  // Drops every name that is not permanent. A trigger under way still reaches all its listeners.
  static void Cleanup() { Instance().Cleanup(); }

  static const EventController::Router& TheRouter() { return Instance().TheRouter(); }
};
