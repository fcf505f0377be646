#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "platform/core/error.h"

namespace platform {
class HostObject;

// A value that crosses the bridge. It keeps its type on the way: the host tells an int from a long.
using HostValue = std::variant<std::monostate, bool, int32_t, int64_t, float, std::string,
                               std::vector<std::string>, HostObject>;

// The host has no such class, method or field, gave something else than was asked for, or is not there at
// all.
class HostError : public Error {
 public:
  using Error::Error;
};

namespace detail {
template <class T> constexpr bool MayBeNull = false;
template <class T> constexpr bool MayBeNull<std::optional<T>> = true;
}  // namespace detail

// The program's activity, a class of the host, or an object made of one. On platforms other than Android
// every operation raises. Any thread may use it.
class HostObject {
 public:
  static HostObject Activity();
  // A class of the host, whose calls are static ones.
  static HostObject Class(std::string_view name);
  template <class... Args> static HostObject Create(std::string_view className, const Args&... arguments);

  // `Result` is void or one of the types of `HostValue`. What may be null is a `std::optional`, both ways.
  template <class Result = void, class... Args>
  Result Call(std::string_view method, const Args&... arguments) const;
  // As `Call`, with arguments that somebody has listed.
  template <class Result = void>
  Result CallWith(std::string_view method, std::vector<HostValue> arguments) const;

  // The fields are those of the class. One that is written takes only a value of its own type.
  template <class T> T GetField(std::string_view field) const;
  template <class T> void SetField(std::string_view field, const T& value) const {
    WriteField(field, Pass(value));
  }

  const std::string& GetClassName() const { return className; }
  // 0 for the activity and for a class. Objects count from 1.
  int32_t GetNumber() const { return number; }
  bool operator==(const HostObject&) const = default;

 private:
  enum class Wants { Nothing, Result };

  HostObject(std::string_view className, int32_t number) : className(className), number(number) {}

  static HostObject Construct(std::string_view className, std::vector<HostValue> arguments);
  HostValue Invoke(std::string_view member, std::vector<HostValue> arguments, Wants wants) const;
  HostValue ReadField(std::string_view field) const;
  void WriteField(std::string_view field, HostValue value) const;

  template <class T> static HostValue Pass(const T& argument);
  template <class T> T Take(HostValue answer, std::string_view member) const;

  std::string className;
  int32_t number;
};

// What the host does to the client. All of it arrives early in a later frame, in the order of these calls,
// never inside the host call that caused it. Any thread may call.
class Host {
 public:
  // To the handlers of that name on the active object of that name. An unknown one gives a log line.
  static void SendMessage(std::string object, std::string method,
                          std::optional<std::string> text = std::nullopt);
  static void Pause();
  static void Resume();
  // The main loop ends after that frame, and the client shuts down.
  static void Quit();
};

template <class... Args> HostObject HostObject::Create(std::string_view className, const Args&... arguments) {
  return Construct(className, {Pass(arguments)...});
}

template <class Result, class... Args>
Result HostObject::Call(std::string_view method, const Args&... arguments) const {
  return CallWith<Result>(method, {Pass(arguments)...});
}

template <class Result>
Result HostObject::CallWith(std::string_view method, std::vector<HostValue> arguments) const {
  if constexpr (std::is_void_v<Result>) {
    Invoke(method, std::move(arguments), Wants::Nothing);
  } else {
    return Take<Result>(Invoke(method, std::move(arguments), Wants::Result), method);
  }
}

template <class T> T HostObject::GetField(std::string_view field) const {
  return Take<T>(ReadField(field), field);
}

// A number of another type, a `double` or a `size_t`, does not compile: the caller must say what the host
// gets.
template <class T> HostValue HostObject::Pass(const T& argument) {
  if constexpr (detail::MayBeNull<T>) {
    return argument ? HostValue(*argument) : HostValue();
  } else if constexpr (std::convertible_to<T, std::string_view>) {
    return std::string(argument);
  } else {
    return HostValue(std::in_place_type<T>, argument);
  }
}

template <class T> T HostObject::Take(HostValue answer, std::string_view member) const {
  if constexpr (detail::MayBeNull<T>) {
    if (std::holds_alternative<std::monostate>(answer)) return std::nullopt;
    return Take<typename T::value_type>(std::move(answer), member);
  } else {
    if (T* result = std::get_if<T>(&answer)) return std::move(*result);
    throw HostError("the host's {}.{} gave another type than was asked for", className, member);
  }
}
}  // namespace platform
