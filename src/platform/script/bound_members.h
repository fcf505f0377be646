#pragma once

#include <algorithm>
#include <array>
#include <functional>
#include <optional>
#include <span>
#include <tuple>
#include <type_traits>
#include <utility>

#include "platform/script/lua_function_ref.h"
#include "platform/script/lua_table_ref.h"
#include "platform/types/conversion.h"
#include "platform/types/type.h"

// What the rows of binding.h become. There is one class for each signature, not for each member, and it reads
// the scripts' stack directly.
namespace platform::detail {
template <class... Types> struct TypeList {};

// The result and the parameters of a function, a lambda or a method of `T`. A method takes its object first.
template <class T, class Callable>
struct Signature : Signature<T, decltype(std::function(std::declval<Callable>()))> {};
template <class T, class R, class... P> struct Signature<T, std::function<R(P...)>> {
  using Result = R;
  using Parameters = TypeList<P...>;
  static constexpr size_t Count = sizeof...(P);
  using Last = std::tuple_element_t<Count, std::tuple<void, P...>>;
};
template <class T, class C, class R, bool NoThrow, class... P>
struct Signature<T, R (C::*)(P...) noexcept(NoThrow)> : Signature<T, std::function<R(T&, P...)>> {};
template <class T, class C, class R, bool NoThrow, class... P>
struct Signature<T, R (C::*)(P...) const noexcept(NoThrow)> : Signature<T, std::function<R(const T&, P...)>> {
};
template <class T> struct Signature<T, std::nullptr_t> : Signature<T, std::function<void()>> {};

template <class P> using ConversionOf = Conversion<std::remove_cvref_t<P>>;

template <class P> constexpr bool IsOptional = ConversionOf<P>::shape.kind == Shape::Kind::Optional;

// How many of the first `count` parameters a caller must give: optionals at their end may be left out.
template <class... P> constexpr size_t CountRequired(size_t count) {
  constexpr std::array<bool, sizeof...(P)> optional{IsOptional<P>...};
  while (count > 0 && optional[count - 1]) --count;
  return count;
}

// An argument on its way in: an optional, or a pointer to an object. Empty if it did not fit.
template <class P> using Argument = decltype(ConversionOf<P>::Read(nullptr, 0));

template <class P>
constexpr bool ChangesACopy = std::same_as<P, std::remove_cvref_t<P>&> && !std::is_pointer_v<Argument<P>>;

template <class P> Argument<P> ArgumentFromValue(const Value& value) {
  if constexpr (std::is_pointer_v<Argument<P>>) {
    return ConversionOf<P>::FromValue(value);
  } else {
    return FromValue<std::remove_cvref_t<P>>(value);
  }
}

template <class T, class Callable, bool IsHandler, class Defaults,
          class Parameters = typename Signature<T, Callable>::Parameters>
class BoundOverload;

template <class T, class Callable, bool IsHandler, class... Defaults, class... P>
class BoundOverload<T, Callable, IsHandler, std::tuple<Defaults...>, TypeList<P...>> final : public Overload {
 public:
  explicit BoundOverload(Callable callable, Defaults... defaults)
      : callable(callable), defaults(defaults...) {
    static constexpr std::array<const Shape*, sizeof...(P)> shapes{&ConversionOf<P>::shape...};
    parameters = shapes;
    if constexpr (!std::is_void_v<Result>) result = &ConversionOf<Result>::shape;
    required = CountRequired<P...>(FirstDefault);
    hasTail = HasTail;
    isHandler = IsHandler;
  }

  int CallFromScript(lua_State* lua, int count) const override {
    return CallWith(lua, count, std::index_sequence_for<P...>());
  }

  std::optional<Value> CallByMessage(std::span<const Value> values) const override {
    if constexpr (IsHandler) return CallWith(values, std::index_sequence_for<P...>());
    return std::nullopt;
  }

 private:
  using Result = typename Signature<T, Callable>::Result;
  static constexpr bool HasTail =
      std::same_as<std::remove_cvref_t<typename Signature<T, Callable>::Last>, Tail>;
  static constexpr size_t FirstDefault = sizeof...(P) - sizeof...(Defaults) - HasTail;
  static constexpr bool HasDefault(size_t place) {
    return place >= FirstDefault && place < sizeof...(P) - HasTail;
  }
  static_assert(!(ChangesACopy<P> || ...),
                "only an object can be changed through a parameter: a record arrives as a copy");

  template <size_t I, class Parameter> Argument<Parameter> Default() const {
    return Argument<Parameter>(std::in_place, std::get<I - FirstDefault>(defaults));
  }

  template <size_t I, class Parameter> Argument<Parameter> FromScript(lua_State* lua, int count) const {
    constexpr int Index = I + 1;
    if constexpr (HasDefault(I)) {
      if (Index > count || lua_stack::IsNil(lua, Index)) return Default<I, Parameter>();
    }
    return ConversionOf<Parameter>::Read(lua, Index);
  }

  template <size_t I, class Parameter> Argument<Parameter> FromMessage(std::span<const Value> values) const {
    if constexpr (HasTail && I + 1 == sizeof...(P)) {
      return Tail(values.begin() + std::min(I, values.size()), values.end());
    } else {
      if constexpr (HasDefault(I)) {
        if (I >= values.size() || values[I].IsNone()) return Default<I, Parameter>();
      }
      static const Value none;
      return ArgumentFromValue<Parameter>(I < values.size() ? values[I] : none);
    }
  }

  template <size_t... I> int CallWith(lua_State* lua, int count, std::index_sequence<I...>) const {
    [[maybe_unused]] std::tuple<Argument<P>...> arguments{FromScript<I, P>(lua, count)...};
    if (!(std::get<I>(arguments) && ...)) return NoFit;
    if constexpr (std::is_void_v<Result>) {
      std::invoke(callable, *std::move(std::get<I>(arguments))...);
      return 0;
    } else {
      Push(lua, std::invoke(callable, *std::move(std::get<I>(arguments))...));
      return std::same_as<Result, Tail> ? lua_stack::Top(lua) - count : 1;
    }
  }

  template <size_t... I>
  std::optional<Value> CallWith(std::span<const Value> values, std::index_sequence<I...>) const {
    std::tuple<Argument<P>...> arguments{FromMessage<I, P>(values)...};
    if (!(std::get<I>(arguments) && ...)) return std::nullopt;
    if constexpr (std::is_void_v<Result>) {
      std::invoke(callable, *std::move(std::get<I>(arguments))...);
      return Value();
    } else {
      return ToValue(std::invoke(callable, *std::move(std::get<I>(arguments))...));
    }
  }

  Callable callable;
  std::tuple<Defaults...> defaults;
};

// `Getter` or `Setter` may be `nullptr_t`.
template <class T, class Getter, class Setter> class BoundProperty final : public Property {
 public:
  BoundProperty(Getter get, Setter set) : get(get), set(set) {
    shape = &ConversionOf<std::conditional_t<CanGet, typename Signature<T, Getter>::Result, Written>>::shape;
    isReadable = CanGet;
    isWritable = CanSet;
    isClassWide = ClassWide;
  }

  bool TrySet(Instance instance, const Value& value) const override {
    if constexpr (CanSet) return Write(Checked(instance), ArgumentFromValue<Written>(value));
    return false;
  }
  void Push(lua_State* lua, Instance instance) const override {
    if constexpr (CanGet) platform::Push(lua, Call(get, instance));
  }
  bool Read(lua_State* lua, int index, Instance instance) const override {
    if constexpr (CanSet) return Write(instance, ConversionOf<Written>::Read(lua, index));
    return false;
  }

 private:
  using Written = typename Signature<T, Setter>::Last;
  static constexpr bool CanGet = !std::is_null_pointer_v<Getter>;
  static constexpr bool CanSet = !std::is_null_pointer_v<Setter>;
  static constexpr bool ClassWide =
      CanGet ? Signature<T, Getter>::Count == 0 : Signature<T, Setter>::Count == 1;

  Value GetValue(Instance instance) const override {
    if constexpr (CanGet) return ToValue(Call(get, Checked(instance)));
    return {};
  }

  static Instance Checked(Instance instance) {
    if constexpr (!ClassWide) instance.As<T>();
    return instance;
  }

  template <class Held> bool Write(Instance instance, Held value) const {
    if (!value) return false;
    Call(set, instance, *std::move(value));
    return true;
  }

  template <class Accessor, class... Values>
  static decltype(auto) Call(const Accessor& accessor, Instance instance, Values&&... values) {
    if constexpr (ClassWide) {
      return accessor(std::forward<Values>(values)...);
    } else {
      return std::invoke(accessor, instance.Known<T>(), std::forward<Values>(values)...);
    }
  }

  Getter get;
  Setter set;
};
}  // namespace platform::detail
