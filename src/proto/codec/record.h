#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/text/nullable_text.h"
#include "platform/data/ordered_map.h"

// How records and their enumerations are declared. docs/records.md tells the rest.
//
//   PROTO_ENUM(Wood, Oak = 1, Ash = 2);
//
//   struct Bow {
//     PROTO_RECORD(Bow);
//     PROTO_REQUIRED(1, uint32_t, id);
//     PROTO_FIELD(2, float, range, 30);
//   };

// Stands before the fields. It hides those of a base, which travel in a message of their own.
#define PROTO_RECORD(Record) \
  using Self = Record;       \
  static void Describe() = delete

// A member and its description; the default may follow the name. A zero, a false and an empty `std::string`
// are not written, and so read back as the default.
#define PROTO_FIELD(number, Type, name, ...) PROTO_MEMBER(number, false, Type, name, __VA_ARGS__)
// Written even then. Nothing asks for it on reading.
#define PROTO_REQUIRED(number, Type, name) PROTO_MEMBER(number, true, Type, name, )

#define PROTO_MEMBER(number, isRequired, Type, name, ...)        \
  static constexpr auto Describe(proto::Number<number>) {        \
    return proto::Field<number, &Self::name, isRequired>{#name}; \
  }                                                              \
  Type name { __VA_ARGS__ }

// Each member is written `Name = digits`. No other value is read or written.
#define PROTO_ENUM(Enum, ...)                                             \
  enum class Enum : int32_t;                                              \
  constexpr std::string_view DeclarationOf(Enum) { return #__VA_ARGS__; } \
  enum class Enum : int32_t { __VA_ARGS__ }

namespace proto {
// The types of fields, besides numbers, enumerations, records, `std::optional` and `std::shared_ptr` of a
// record, and `std::vector`.
using foundation::NullableText;
using NullableBytes = std::optional<std::string>;  // grows when it comes twice, which a text doesn't
template <class Record> using IdMap = platform::OrderedMap<int32_t, std::shared_ptr<Record>>;
template <class Value> using TextMap = platform::OrderedMap<std::string, Value>;

// Every number up to this is tried for every record, at compile time.
constexpr int MaxNumber = 63;
template <int N> struct Number { static_assert(N >= 1 && N <= MaxNumber); };

template <int N, auto Member, bool IsRequired> struct Field {
  static constexpr int number = N;
  static constexpr auto member = Member;
  static constexpr bool isRequired = IsRequired;
  std::string_view name;
};
}  // namespace proto
