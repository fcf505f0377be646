#pragma once

#include <concepts>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>

#include "platform/core/delegate.h"

namespace foundation {
template <class T, class... Types>
concept OneOf = (std::same_as<T, Types> || ...);

// The type that a value or a listener's parameter has on the bus. Every text is a `std::string`.
template <class T>
using EventArgument = std::conditional_t<OneOf<std::decay_t<T>, char*, const char*, std::string_view>,
                                         std::string, std::decay_t<T>>;

// How a value of that type gets to the listeners without an allocation.
template <class Type>
using EventValue =
    std::conditional_t<std::same_as<Type, std::string>, std::string_view,
                       std::conditional_t<std::is_trivially_copy_constructible_v<Type>, Type, const Type&>>;

// What a channel's list knows of a listener.
class EventListener {
 public:
  virtual ~EventListener() = default;

  virtual bool Equals(const EventListener& other) const = 0;
  virtual bool HasTarget() const = 0;
  virtual std::string Name() const = 0;
  // Main thread only.
  virtual bool IsGone() const = 0;
};

template <class... Types> class ListenerOf : public EventListener {
 public:
  // False if its target is gone. The call may free the listener.
  virtual bool Hear(EventValue<Types>... values) const = 0;
};

// Lets actions that spell their parameters differently share one list.
template <class... Params> class ActionListener final : public ListenerOf<EventArgument<Params>...> {
  static_assert((std::convertible_to<const EventArgument<Params>&, Params> && ...),
                "a listener takes T or const T&: post a pointer to what it shall change");

 public:
  explicit ActionListener(platform::Action<Params...> action) : action(std::move(action)) {}

  bool Equals(const EventListener& other) const override {
    const auto* alike = dynamic_cast<const ActionListener*>(&other);
    return alike && alike->action == action;
  }
  bool HasTarget() const override { return action.HasTarget(); }
  std::string Name() const override { return action.Name(); }
  bool IsGone() const override { return !action; }

  bool Hear(EventValue<EventArgument<Params>>... values) const override {
    if (!action) return false;
    action(Fit<Params>(values)...);
    return true;
  }

 private:
  template <class Param> static decltype(auto) Fit(const auto& value) {
    if constexpr (std::same_as<std::decay_t<Param>, std::string>) {
      return std::string(value);
    } else {
      return value;
    }
  }

  const platform::Action<Params...> action;
};

namespace detail {
template <class... Params> platform::Action<Params...> ActionLike(void (*)(Params...));
template <class T, class... Params> platform::Action<Params...> ActionLike(void (T::*)(Params...));
template <class T, class... Params> platform::Action<Params...> ActionLike(void (T::*)(Params...) const);
}  // namespace detail

// The action of a free function, or of a method and its target, with the parameters that it declares.
template <auto Function> auto ActionOf(const auto&... target) {
  return decltype(detail::ActionLike(Function))::template Of<Function>(target...);
}
}  // namespace foundation
