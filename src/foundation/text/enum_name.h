#pragma once

#include <array>
#include <source_location>
#include <string_view>
#include <type_traits>
#include <utility>

namespace foundation {
namespace detail {
// The compiler writes the template's argument into the name of the function: "[with auto Member = Mode::Walk;
// ...]", or "(Mode)7" for a value without a member.
template <auto Member> constexpr std::string_view NameOfMember() {
  constexpr std::string_view Begin = "Member = ";
  std::string_view name = std::source_location::current().function_name();
  name.remove_prefix(name.find(Begin) + Begin.size());
  name = name.substr(0, name.find_first_of(";]"));
  return name.starts_with('(') ? "" : name.substr(name.rfind(':') + 1);
}

constexpr size_t MostMembers = 32;

template <class Enum, size_t... values> constexpr auto ListNames(std::index_sequence<values...>) {
  return std::array{NameOfMember<static_cast<Enum>(values)>()...};
}
}  // namespace detail

// The name of a member as it is written in the code, and an empty text for a value without one. For
// enumerations that count from 0 to 31 at most. Include their definition: a declaration has no members.
template <class Enum> std::string_view EnumName(Enum member) {
  static constexpr auto Names = detail::ListNames<Enum>(std::make_index_sequence<detail::MostMembers>());
  const auto value = static_cast<std::make_unsigned_t<std::underlying_type_t<Enum>>>(member);
  return value < Names.size() ? Names[value] : "";
}
}  // namespace foundation
