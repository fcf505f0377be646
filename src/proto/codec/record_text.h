/*
 * Turns a value into text by recursion on its static type. `ToText` picks the form; records and
 * events go to the `detail` functions, which come back to `ToText` for each field, as lists, pairs
 * and optionals do for what they hold. The text also decides whether a field counts as default, so
 * a change in how a type is written can change which fields appear.
 */
#pragma once

#include <fmt/core.h>

#include <ranges>
#include <string>

#include "platform/types/type.h"
#include "proto/codec/fields.h"
#include "proto/codec/subtypes.h"

// Records as people read them, with those fields only that differ from their defaults:
//   {caster_id: 7, damages: [{target_id: 9, damage: 500}]}
// An event has its class before the brace. Two values have the same text only if their known fields are the
// same.
namespace proto {
template <class T> std::string ToText(const T& value);

namespace detail {
inline void AddItem(std::string& items, std::string_view item) {
  items.append(items.empty() ? "" : ", ").append(item);
}

// Bytes from 0x80 on stay as they are, which keeps UTF-8 readable. That needs the unsigned type: a
// negative char would count as below the space. The backslash is escaped too, or a text that holds
// \x22 would look like an escaped quote.
inline std::string Quoted(std::string_view bytes) {
  std::string text;
  for (const unsigned char byte : bytes) {
    const bool isPlain = byte >= ' ' && byte != '"' && byte != '\\';
    text += isPlain ? std::string(1, byte) : fmt::format("\\x{:02X}", byte);
  }
  return fmt::format("\"{}\"", text);
}

template <Record T> std::string FieldsText(const T& record) {
  const T fresh{};
  std::string items;
  ForEachFieldWithInherited<T>([&](auto field) {
    const std::string text = ToText(record.*field.member);
    if (text != ToText(fresh.*field.member)) AddItem(items, fmt::format("{}: {}", field.name, text));
  });
  return fmt::format("{{{}}}", items);
}

// Goes down one table at a time until no row fits, then writes the fields of the class it has
// reached, inherited ones included.
template <Event T> std::string EventText(const T& event) {
  std::string text;
  const auto tell = [&](int, const auto& subtype) { text = EventText(subtype); };
  bool isSubtype = SubtypesOf<T>::VisitClassOf(event, tell);
  // Looked up at the root alone: in the call for such a class, the same look-up would find the
  // event again and recurse without end.
  if constexpr (std::same_as<T, ACTEventBase>)
    isSubtype = isSubtype || EventsWithoutTag::VisitClassOf(event, tell);
  return isSubtype ? text : platform::ClassName(typeid(event)) + FieldsText(event);
}
}  // namespace detail

// The order of the tests matters: an event is a record too, and a string is also a range.
template <class T> std::string ToText(const T& value) {
  if constexpr (Event<T>) {
    return detail::EventText(value);
  } else if constexpr (Record<T>) {
    return detail::FieldsText(value);
  } else if constexpr (IsA<T, std::optional> || IsA<T, std::shared_ptr>) {
    return value ? ToText(*value) : "null";
  } else if constexpr (std::same_as<T, NullableText>) {
    return value.HasValue() ? detail::Quoted(value) : "null";
  } else if constexpr (std::same_as<T, std::string>) {
    return detail::Quoted(value);
  } else if constexpr (std::same_as<T, const platform::Type*>) {
    return value ? value->name : "null";
  } else if constexpr (std::ranges::range<T>) {
    std::string items;
    for (const auto& element : value) detail::AddItem(items, ToText(element));
    return fmt::format("[{}]", items);
  } else if constexpr (IsA<T, std::pair>) {
    return fmt::format("{}: {}", ToText(value.first), ToText(value.second));
  } else if constexpr (std::is_enum_v<T>) {
    const EnumMember* member = FindMember(value);
    return member ? std::string(member->name) : ToText(static_cast<int32_t>(value));
  } else if constexpr (std::same_as<T, char16_t>) {
    return ToText(uint16_t{value});
  } else {
    return fmt::format("{}", value);
  }
}
}  // namespace proto
