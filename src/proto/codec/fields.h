#pragma once

#include <algorithm>
#include <array>
#include <concepts>
#include <type_traits>
#include <utility>

#include "proto/codec/record.h"

// What the declarations tell at compile time: the fields of a record, the members of an enumeration.
namespace proto {
template <class T>
concept Record = requires {
  typename T::Self;
};

template <class T>
concept Message = requires(T message) {
  message.extensionObject;
};

template <class T, template <class...> class Template> constexpr bool IsA = false;
template <template <class...> class Template, class... Args>
constexpr bool IsA<Template<Args...>, Template> = true;

template <class T, int N>
concept Declares = requires {
  T::Describe(Number<N>());
};

template <Record T, int... N> consteval auto FindNumbers(std::integer_sequence<int, N...>) {
  std::array<int, (Declares<T, N + 1> + ...)> numbers{};
  size_t count = 0;
  for (const int number : {(Declares<T, N + 1> ? N + 1 : 0)...}) {
    if (number) numbers[count++] = number;
  }
  return numbers;
}
template <Record T> constexpr auto NumbersOf = FindNumbers<T>(std::make_integer_sequence<int, MaxNumber>());
template <Record T> constexpr int HighestNumberOf = NumbersOf<T>.empty() ? 0 : NumbersOf<T>.back();

// Calls `visit` with each `Field` that the record declares itself, by rising number.
template <Record T, class Visit> constexpr void ForEachField(Visit&& visit) {
  [&]<size_t... Place>(std::index_sequence<Place...>) {
    (visit(T::Describe(Number<NumbersOf<T>[Place]>())), ...);
  }
  (std::make_index_sequence<NumbersOf<T>.size()>());
}

// First the fields of the records that it derives from. Each names its `Parent`.
template <Record T, class Visit> constexpr void ForEachFieldWithInherited(Visit&& visit) {
  if constexpr (requires { typename T::Parent; }) ForEachFieldWithInherited<typename T::Parent>(visit);
  ForEachField<T>(visit);
}

template <Record T> consteval auto ListFieldNames() {
  std::array<std::string_view, HighestNumberOf<T> + 1> names{};
  ForEachField<T>([&](auto field) { names[field.number] = field.name; });
  return names;
}
// Empty for a number that the record doesn't declare.
template <Record T> std::string_view NameOfField(int number) {
  static constexpr auto Names = ListFieldNames<T>();
  return number <= HighestNumberOf<T> ? Names[number] : std::string_view();
}

struct EnumMember {
  std::string_view name;
  int32_t value = 0;
};

// Takes "Oak = 1, Ash = 2" apart. Any other form doesn't compile.
template <class Enum> consteval auto ReadMembers() {
  constexpr std::string_view Declaration = DeclarationOf(Enum()), Sign = " = ", Comma = ", ";
  std::array<EnumMember, std::ranges::count(Declaration, ',') + 1> members;
  size_t place = 0;
  for (auto& [name, value] : members) {
    const std::string_view member = Declaration.substr(place, Declaration.find(Comma, place) - place);
    name = member.substr(0, member.find(Sign));
    for (const char digit : member.substr(name.size() + Sign.size())) {
      if (digit < '0' || digit > '9') throw "the value of a member is a plain number";
      value = 10 * value + (digit - '0');
    }
    place += member.size() + Comma.size();
  }
  return members;
}
template <class Enum> constexpr auto MembersOf = ReadMembers<Enum>();

// Null for a value that is no member.
template <class Enum> constexpr const EnumMember* FindMember(Enum value) {
  const auto found = std::ranges::find(MembersOf<Enum>, static_cast<int32_t>(value), &EnumMember::value);
  return found == MembersOf<Enum>.end() ? nullptr : &*found;
}
}  // namespace proto
