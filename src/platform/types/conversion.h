#pragma once

#include <concepts>
#include <limits>
#include <memory>
#include <optional>
#include <ranges>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "platform/data/value.h"
#include "platform/script/int64.h"
#include "platform/script/lua_stack.h"
#include "platform/types/shape.h"
#include "platform/types/type.h"

// How each family of C++ types meets the two loosely typed worlds: `Value` and the scripts' stack.
//
//   shape       what it is, for error lines and for those who walk a type
//   ToValue     FromValue gives nothing where the value is of another kind; numbers are checked
//   Push        Read gives nothing likewise; a number is cut toward zero and wraps to the declared width
//
// A family leaves out the directions that it does not have. A room may add a family of its own.
namespace platform {
template <class T> struct Conversion;

template <class T> Value ToValue(const T& source) {
  return Conversion<std::decay_t<const T>>::ToValue(source);
}
template <class T> void Push(lua_State* lua, const T& source) {
  Conversion<std::decay_t<const T>>::Push(lua, source);
}

// A script's table or function in a value converts as it would on the script's stack.
template <class T> std::optional<T> FromValue(const Value& value) {
  if constexpr (!std::same_as<T, Value>) {
    if (const auto* reference = value.GetIf<LuaReference>()) {
      const lua_stack::Visit visit(*reference);
      return visit ? Conversion<T>::Read(visit.lua, -1) : std::nullopt;
    }
  }
  return Conversion<T>::FromValue(value);
}

// Any number of values, as the last parameter or the result of a method, or among the arguments of a call.
struct Tail : List {
  using List::List;
};

namespace detail {
Value RecordToValue(const std::type_info& type, Instance record);
bool RecordFromValue(const std::type_info& type, Instance record, const Value& value);
void PushRecord(lua_State* lua, const std::type_info& type, Instance record);
bool ReadRecord(lua_State* lua, int index, const std::type_info& type, Instance record);
std::optional<int64_t> EnumFromValue(const std::type_info& type, const Value& value);
// The key of a `Map` is a text, which may spell an integer.
std::string KeyText(const Value& key);
Value ParseKey(std::string_view key);
void PushKey(lua_State* lua, const Value& key);

// The types that `Value` holds as they are.
template <class T> struct HeldByValue {
  static Value ToValue(const T& source) { return source; }
  static std::optional<T> FromValue(const Value& value) { return value.To<T>(); }
};
}  // namespace detail

// A struct of no other family is a record: copied, field by field, as the type registry lists them.
template <class T> struct Conversion {
  static_assert(std::is_class_v<T> && std::semiregular<T> && !std::ranges::range<T>,
                "this type has no conversion");
  static constexpr Shape shape{Shape::Kind::Record, &typeid(T)};

  static Value ToValue(const T& record) { return detail::RecordToValue(typeid(T), &record); }
  static std::optional<T> FromValue(const Value& value) {
    T record{};
    if (!detail::RecordFromValue(typeid(T), &record, value)) return std::nullopt;
    return record;
  }
  static void Push(lua_State* lua, const T& record) { detail::PushRecord(lua, typeid(T), &record); }
  static std::optional<T> Read(lua_State* lua, int index) {
    T record{};
    if (!detail::ReadRecord(lua, index, typeid(T), &record)) return std::nullopt;
    return record;
  }
};

template <> struct Conversion<std::nullptr_t> {
  static Value ToValue(std::nullptr_t) { return {}; }
  static void Push(lua_State* lua, std::nullptr_t) { lua_stack::PushNil(lua); }
};

template <> struct Conversion<bool> : detail::HeldByValue<bool> {
  static constexpr Shape shape{Shape::Kind::Bool};
  static constexpr auto Push = lua_stack::PushBool;
  static constexpr auto Read = lua_stack::ReadBool;
};

template <Number T> struct Conversion<T> : detail::HeldByValue<T> {
  static constexpr bool IsWide = std::integral<T> && sizeof(T) == sizeof(int64_t);
  static constexpr Shape shape{.kind = std::integral<T> ? Shape::Kind::Integer : Shape::Kind::Real,
                               .type = &typeid(Exact<T>),
                               .lowest = static_cast<double>(std::numeric_limits<T>::lowest()),
                               .end = static_cast<double>(std::numeric_limits<T>::max()) + 1};

  static void Push(lua_State* lua, T number) {
    if constexpr (IsWide) {
      PushInteger(lua, Exact<T>{number});
    } else {
      lua_stack::PushNumber(lua, number);
    }
  }
  static std::optional<T> Read(lua_State* lua, int index) {
    if constexpr (IsWide) {
      const std::optional<uint64_t> bits = ToIntegerBits(lua, index);
      return bits ? std::optional(static_cast<T>(*bits)) : std::nullopt;
    } else {
      std::conditional_t<std::integral<T>, uint64_t, double> number;
      return lua_stack::ReadNumber(lua, index, number) ? std::optional(static_cast<T>(number)) : std::nullopt;
    }
  }
};

// A number; descriptions may also give the name of a member.
template <class T>
requires std::is_enum_v<T>
struct Conversion<T> {
  using Underlying = std::underlying_type_t<T>;
  static constexpr Shape shape{Shape::Kind::Enum, &typeid(T)};

  static Value ToValue(T member) { return static_cast<Underlying>(member); }
  static std::optional<T> FromValue(const Value& value) {
    const std::optional<int64_t> number = detail::EnumFromValue(typeid(T), value);
    return Cast(number ? ConvertNumber<Underlying>(*number) : std::nullopt);
  }
  static void Push(lua_State* lua, T member) { platform::Push(lua, static_cast<Underlying>(member)); }
  static std::optional<T> Read(lua_State* lua, int index) {
    return Cast(Conversion<Underlying>::Read(lua, index));
  }

 private:
  static std::optional<T> Cast(std::optional<Underlying> number) {
    return number ? std::optional(static_cast<T>(*number)) : std::nullopt;
  }
};

// A view is good until the call ends that it was read for.
template <class T>
requires std::same_as<T, std::string> || std::same_as<T, std::string_view>
struct Conversion<T> {
  static constexpr Shape shape{Shape::Kind::Text};

  static Value ToValue(std::string_view text) { return text; }
  static std::optional<T> FromValue(const Value& value) {
    const auto* text = value.GetIf<std::string>();
    return text ? std::optional<T>(*text) : std::nullopt;
  }
  static constexpr auto Push = lua_stack::PushText;
  static std::optional<T> Read(lua_State* lua, int index) {
    return std::optional<T>(lua_stack::ReadText(lua, index));
  }
};

// For literals. A parameter is a `std::string_view`.
template <> struct Conversion<const char*> {
  static constexpr Shape shape{Shape::Kind::Text};

  static Value ToValue(const char* text) { return text ? Value(text) : Value(); }
  static void Push(lua_State* lua, const char* text) {
    text ? lua_stack::PushText(lua, text) : lua_stack::PushNil(lua);
  }
};

// A text serves, too.
template <> struct Conversion<Bytes> {
  static constexpr Shape shape{Shape::Kind::Bytes};

  static Value ToValue(const Bytes& bytes) { return bytes; }
  static std::optional<Bytes> FromValue(const Value& value);
  static constexpr auto Push = lua_stack::PushBytes;
  static constexpr auto Read = lua_stack::ReadBytes;
};

// A record like the other vectors, but one that `Value` holds as it is, and that scripts must give whole.
template <> struct Conversion<Vector3> {
  static constexpr Shape shape{Shape::Kind::Record, &typeid(Vector3)};

  static Value ToValue(Vector3 vector) { return vector; }
  static std::optional<Vector3> FromValue(const Value& value);
  static constexpr auto Push = lua_stack::PushVector3;
  static constexpr auto Read = lua_stack::ReadVector3;
};

template <> struct Conversion<Value> {
  static constexpr Shape shape{Shape::Kind::Any};

  static Value ToValue(const Value& value) { return value; }
  static std::optional<Value> FromValue(const Value& value) { return value; }
  static constexpr auto Push = lua_stack::PushValue;
  static constexpr auto Read = lua_stack::ReadValue;
};

template <> struct Conversion<Tail> {
  static constexpr Shape shape{Shape::Kind::Any};

  static Value ToValue(const Tail& tail) { return static_cast<const List&>(tail); }
  static void Push(lua_State* lua, const Tail& tail);
  // Reads all values from `index` to the top.
  static std::optional<Tail> Read(lua_State* lua, int index);
};

// An object itself is never nil. It is found, not copied, so the reading directions give pointers.
template <std::derived_from<Object> T> struct Conversion<T> {
  static constexpr Shape shape{Shape::Kind::Object, &typeid(T)};

  static Value ToValue(const T& object) { return const_cast<T&>(object); }
  static T* FromValue(const Value& value) { return dynamic_cast<T*>(value.GetObject()); }
  static void Push(lua_State* lua, const T& object) { lua_stack::PushObject(lua, &object); }
  static T* Read(lua_State* lua, int index) {
    return static_cast<T*>(lua_stack::ReadObject(lua, index, typeid(T), IsOfClass<T>));
  }
};

// Nil is null. A destroyed object that a script hands in is refused.
template <class T> struct Conversion<Ref<T>> : detail::HeldByValue<Ref<T>> {
  static constexpr Shape shape = Conversion<T>::shape;

  static void Push(lua_State* lua, const Ref<T>& object) { lua_stack::PushObject(lua, object.Get()); }
  static std::optional<Ref<T>> Read(lua_State* lua, int index) {
    const Ref<T> object = Conversion<T>::Read(lua, index);
    return object || lua_stack::IsNil(lua, index) ? std::optional(object) : std::nullopt;
  }
};

template <std::derived_from<Object> T> struct Conversion<T*> {
  using Reference = Ref<std::remove_const_t<T>>;
  static constexpr Shape shape = Conversion<Reference>::shape;

  static Value ToValue(T* object) { return object ? platform::ToValue(*object) : Value(); }
  static std::optional<T*> FromValue(const Value& value) { return Follow(value.To<Reference>()); }
  static constexpr auto Push = lua_stack::PushObject;
  static std::optional<T*> Read(lua_State* lua, int index) {
    return Follow(Conversion<Reference>::Read(lua, index));
  }

 private:
  static std::optional<T*> Follow(std::optional<Reference> reference) {
    return reference ? std::optional<T*>(reference->Get()) : std::nullopt;
  }
};

// The script owns a share of the object for as long as it holds it. Of these `Value` shares only a
// `LuaTable`.
template <std::derived_from<Object> T> struct Conversion<std::shared_ptr<T>> {
  using Share = std::shared_ptr<T>;
  static constexpr Shape shape = Conversion<T>::shape;

  static Value ToValue(const Share& object) {
    if constexpr (std::same_as<T, LuaTable>) return object;
    return Ref<T>(object.get());
  }
  static std::optional<Share> FromValue(const Value& value) {
    if constexpr (std::same_as<T, LuaTable>) {
      if (!value.IsNone()) return value.To<Share>();
    }
    return value.IsNone() ? std::optional(Share()) : std::nullopt;
  }
  static void Push(lua_State* lua, const Share& object) { lua_stack::PushShare(lua, object); }
  static std::optional<Share> Read(lua_State* lua, int index) {
    const Share object = std::dynamic_pointer_cast<T>(lua_stack::ReadShare(lua, index));
    return object || lua_stack::IsNil(lua, index) ? std::optional(object) : std::nullopt;
  }
};

template <class T> struct Conversion<std::optional<T>> {
  using Maybe = std::optional<T>;
  static constexpr Shape shape{Shape::Kind::Optional, nullptr, &Conversion<T>::shape};

  static Value ToValue(const Maybe& maybe) { return maybe ? platform::ToValue(*maybe) : Value(); }
  static std::optional<Maybe> FromValue(const Value& value) {
    return value.IsNone() ? std::optional<Maybe>(Maybe()) : Wrap(platform::FromValue<T>(value));
  }
  static void Push(lua_State* lua, const Maybe& maybe) {
    maybe ? platform::Push(lua, *maybe) : lua_stack::PushNil(lua);
  }
  static std::optional<Maybe> Read(lua_State* lua, int index) {
    return lua_stack::IsNil(lua, index) ? std::optional<Maybe>(Maybe())
                                        : Wrap(Conversion<T>::Read(lua, index));
  }

 private:
  static std::optional<Maybe> Wrap(Maybe maybe) {
    return maybe ? std::optional<Maybe>(std::move(maybe)) : std::nullopt;
  }
};

// For scripts, a table from 1, without holes or other keys.
template <class T> struct Conversion<std::vector<T>> {
  using Items = std::vector<T>;
  static constexpr Shape shape{Shape::Kind::List, nullptr, &Conversion<T>::shape};

  static Value ToValue(const Items& items) {
    List list;
    for (const T& item : items) list.push_back(platform::ToValue(item));
    return list;
  }
  static std::optional<Items> FromValue(const Value& value) {
    const List* list = value.GetIf<List>();
    if (!list) return std::nullopt;
    Items items;
    for (const Value& source : *list) {
      std::optional<T> item = platform::FromValue<T>(source);
      if (!item) return std::nullopt;
      items.push_back(*std::move(item));
    }
    return items;
  }
  static void Push(lua_State* lua, const Items& items) {
    lua_stack::PushTable(lua, items.size());
    for (size_t i = 0; i < items.size(); ++i) {
      platform::Push<T>(lua, items[i]);
      lua_stack::SetItem(lua, i + 1);
    }
  }
  static std::optional<Items> Read(lua_State* lua, int index) {
    lua_stack::TableWalk table(lua, index);
    if (!table) return std::nullopt;
    Items items;
    while (table.NextItem()) {
      std::optional<T> item = Conversion<T>::Read(lua, -1);
      if (!item) return std::nullopt;
      items.push_back(*std::move(item));
    }
    return items.size() == table.CountEntries() ? std::optional(std::move(items)) : std::nullopt;
  }
};

// Any map whose keys are texts, integers or members of an enumeration.
template <class T>
requires requires { typename T::mapped_type; }
struct Conversion<T> {
  using Key = typename T::key_type;
  using Item = typename T::mapped_type;
  static constexpr bool HasTextKeys = std::same_as<Key, std::string>;
  static_assert(HasTextKeys || std::integral<Key> || std::is_enum_v<Key>);
  static constexpr Shape shape{Shape::Kind::Map, nullptr, &Conversion<Item>::shape, &Conversion<Key>::shape};

  static Value ToValue(const T& entries) {
    Map map;
    for (const auto& [key, item] : entries)
      map.Set(detail::KeyText(platform::ToValue(key)), platform::ToValue(item));
    return map;
  }
  static std::optional<T> FromValue(const Value& value) {
    const Map* map = value.GetIf<Map>();
    if (!map) return std::nullopt;
    T entries;
    for (const auto& [text, item] : *map) {
      const Value key = HasTextKeys ? text : detail::ParseKey(text);
      if (!Put(entries, platform::FromValue<Key>(key), platform::FromValue<Item>(item))) return std::nullopt;
    }
    return entries;
  }
  static void Push(lua_State* lua, const T& entries) {
    lua_stack::PushTable(lua, 0);
    for (const auto& [key, item] : entries) {
      detail::PushKey(lua, platform::ToValue(key));
      platform::Push(lua, item);
      lua_stack::SetEntry(lua);
    }
  }
  static std::optional<T> Read(lua_State* lua, int index) {
    lua_stack::TableWalk table(lua, index);
    if (!table) return std::nullopt;
    T entries;
    while (table.NextEntry()) {
      if (!Put(entries, Conversion<Key>::Read(lua, -2), Conversion<Item>::Read(lua, -1))) return std::nullopt;
    }
    return entries;
  }

 private:
  static bool Put(T& entries, std::optional<Key> key, std::optional<Item> item) {
    if (!key || !item) return false;
    if constexpr (std::same_as<T, OrderedMap<Key, Item>>) {
      entries.Set(*std::move(key), *std::move(item));
    } else {
      entries.insert_or_assign(*std::move(key), *std::move(item));
    }
    return true;
  }
};
}  // namespace platform
