#pragma once

#include <cmath>
#include <concepts>
#include <cstddef>
#include <cstdint>
#include <limits>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

#include "platform/core/object.h"
#include "platform/data/ordered_map.h"
#include "platform/math/vector.h"
#include "platform/script/lua_reference.h"

namespace platform {
class LuaTable;
class Value;

using Bytes = std::vector<std::byte>;
using List = std::vector<Value>;
using Map = OrderedMap<std::string, Value>;

Bytes ToBytes(std::string_view text);

template <class T>
concept Number = std::is_arithmetic_v<T> && !std::same_as<T, bool> && !std::same_as<T, char>;

// `long long` is as wide as `int64_t`, but another type.
template <Number T>
using Exact = std::conditional_t<std::integral<T> && sizeof(T) == sizeof(int64_t),
                                 std::conditional_t<std::is_signed_v<T>, int64_t, uint64_t>, T>;

// Nothing for a number out of range. A fraction goes to the nearest integer, a half to the even one.
template <Number To, Number From> std::optional<To> ConvertNumber(From number) {
  if constexpr (std::floating_point<To>) {
    const auto result = static_cast<To>(number);
    return std::isinf(result) && !std::isinf(number) ? std::nullopt : std::optional(result);
  } else if constexpr (std::integral<From>) {
    return std::in_range<To>(number) ? std::optional(static_cast<To>(number)) : std::nullopt;
  } else {
    const double rounded = std::nearbyint(double{number});
    const double end = std::ldexp(1.0, std::numeric_limits<To>::digits);
    const bool fits = rounded < end && rounded >= (std::signed_integral<To> ? -end : 0.0);
    return fits ? std::optional(static_cast<To>(rounded)) : std::nullopt;
  }
}

// One value of any kind that scripts, messages, descriptions and codecs know. It keeps the width and sign of
// an integer, and `float` apart from `double`. Lists and maps are copied with it; a `LuaTable` is shared; any
// other object is only named, never kept alive.
class Value {
 public:
  using Content = std::variant<std::monostate, bool, int8_t, uint8_t, int16_t, uint16_t, int32_t, uint32_t,
                               int64_t, uint64_t, float, double, std::string, Bytes, Vector3, List, Map,
                               Ref<Object>, std::shared_ptr<LuaTable>, LuaReference>;

  Value();
  Value(std::nullptr_t) : Value() {}
  template <std::same_as<bool> T> Value(T flag) : content(flag) {}
  template <Number T> Value(T number) : content(std::in_place_type<Exact<T>>, number) {}
  Value(const char* text) : Value(std::string(text)) {}
  Value(std::string_view text) : Value(std::string(text)) {}
  Value(std::string text);
  Value(Bytes bytes);
  Value(Vector3 vector);
  Value(List list);
  Value(Map map);
  template <class T> Value(const Ref<T>& object) : content(Ref<Object>(object)) {}
  Value(Object& object) : Value(Ref(object)) {}
  // A null table and an inert reference make no value.
  Value(std::shared_ptr<LuaTable> table);
  Value(LuaReference reference);

  // Out of line, so that nobody who includes this header compiles twenty cases of each.
  Value(const Value&);
  Value(Value&&) noexcept;
  Value& operator=(Value other) noexcept;
  ~Value();

  bool IsNone() const { return content.index() == 0; }
  const Content& GetContent() const { return content; }
  // Null unless it holds exactly a `T`.
  template <class T> const T* GetIf() const { return std::get_if<T>(&content); }

  // The object or `LuaTable` that it names; null for all else.
  Object* GetObject() const;

  // The value as a `T`, or nothing if it is of another kind or out of range. Numbers convert into each other.
  // As a `Ref`, no value and a destroyed object are null.
  template <class T> std::optional<T> To() const { return Convert(std::type_identity<T>()); }
  // As `To`, but raises where that gives nothing.
  template <class T> T As() const {
    std::optional<T> converted = To<T>();
    if (!converted) RaiseMismatch();
    return *std::move(converted);
  }

  // Equal in kind and content; objects, tables and references by identity.
  bool operator==(const Value& other) const;
  // For error lines: "int32 7", "text", "list", the class of an object.
  std::string Describe() const;

 private:
  using WideNumber = std::variant<std::monostate, int64_t, uint64_t, double>;

  template <class T> std::optional<T> Convert(std::type_identity<T>) const {
    const T* match = GetIf<T>();
    return match ? std::optional(*match) : std::nullopt;
  }
  template <Number T> std::optional<T> Convert(std::type_identity<T>) const {
    const WideNumber number = Widen();
    if (const auto* whole = std::get_if<int64_t>(&number)) return ConvertNumber<T>(*whole);
    if (const auto* whole = std::get_if<uint64_t>(&number)) return ConvertNumber<T>(*whole);
    if (const auto* real = std::get_if<double>(&number)) return ConvertNumber<T>(*real);
    return std::nullopt;
  }
  template <class T> std::optional<Ref<T>> Convert(std::type_identity<Ref<T>>) const {
    const auto* object = GetIf<Ref<Object>>();
    if (IsNone() || (object && !*object)) return Ref<T>();
    const Ref<T> match = dynamic_cast<T*>(GetObject());
    return match ? std::optional(match) : std::nullopt;
  }

  WideNumber Widen() const;
  [[noreturn]] void RaiseMismatch() const;

  Content content;
};
}  // namespace platform
