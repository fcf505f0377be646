/*
 * Converts the text of one cell into a typed value. `GetValue` at the end turns an empty cell into
 * "0", lets the type choose a `Target` at compile time, and turns a raise into log lines and no
 * value. Lists and maps call `GetValue` again for their parts, so a bad part is logged and dropped
 * there while the rest of the cell survives. Callers need this header for the template's body, and
 * a new `Target` must stand before the first use of its type.
 */
#pragma once

#include <concepts>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "config/xml/xml_data_decoder.h"
#include "foundation/text/value_parsers.h"
#include "platform/core/error.h"

// The targets of `XMLDataDecoder::GetValue`. For all of them an empty cell is "0". A cell that does not
// convert gives nothing and two lines in the decoder's log. A bad item is left out of its list or map.
//   std::string, NullableText       by `HandleStringValue`
//   numbers, bool, enumerations     as by `CommonUtils::GetValue`
//   std::vector                     "1,2,3"
//   OrderedMap                      "1:2,3:4"; "0" is "0:0"
//   TextLists                       "a:1,2;b:3"
//   any other type                  nothing, and no line
namespace config {
using TextLists = platform::OrderedMap<std::string, std::vector<std::string>>;

namespace detail {
using CellEntries = platform::OrderedMap<std::string_view, std::string_view>;

// The entries are views, so the text of the cell must outlive them.
CellEntries ParseMap(std::string_view strMap);
TextLists ReadTextLists(std::string_view strMap);
void LogFormatError(const platform::Error& error, std::string_view typeName, std::string_view value);

// Empty for a type that is not listed below. This also steers the choice of a `Target`: a type
// with no name here and no specialization of its own compiles, but reads as nothing.
template <class T> constexpr std::string_view PlainName;
template <> inline constexpr std::string_view PlainName<bool> = "System.Boolean";
template <> inline constexpr std::string_view PlainName<int8_t> = "System.SByte";
template <> inline constexpr std::string_view PlainName<uint8_t> = "System.Byte";
template <> inline constexpr std::string_view PlainName<int16_t> = "System.Int16";
template <> inline constexpr std::string_view PlainName<uint16_t> = "System.UInt16";
template <> inline constexpr std::string_view PlainName<int32_t> = "System.Int32";
template <> inline constexpr std::string_view PlainName<uint32_t> = "System.UInt32";
template <> inline constexpr std::string_view PlainName<int64_t> = "System.Int64";
template <> inline constexpr std::string_view PlainName<uint64_t> = "System.UInt64";
template <> inline constexpr std::string_view PlainName<float> = "System.Single";
template <> inline constexpr std::string_view PlainName<double> = "System.Double";

// How the log names a type, and how a cell that is not empty becomes one; that may raise.
template <class T> struct Target {
  static std::string Name() { return "Unsupported"; }
  // Gives nothing instead of raising, so `GetValue` has no error to log.
  static std::optional<T> Read(std::string_view) { return std::nullopt; }
};

template <> struct Target<std::string> {
  static std::string Name() { return "String"; }
  static std::string Read(std::string_view value) { return XMLDataDecoder::HandleStringValue(value); }
};

// Inherits `Read` as well; its string is converted when `GetValue` returns it.
template <> struct Target<foundation::NullableText> : Target<std::string> {};

// Takes just the types named above. An enumeration has no name there, so this and the next
// specialization never compete for one type.
template <class T>
requires(!PlainName<T>.empty()) struct Target<T> {
  static std::string Name() { return std::string(PlainName<T>); }
  static T Read(std::string_view value) { return CommonUtils::GetValue<T>(value); }
};

template <class T>
requires std::is_enum_v<T>
struct Target<T> {
  // The log shows the type of the numbers: an enumeration over `uint8_t` appears as System.Byte.
  static std::string Name() { return Target<std::underlying_type_t<T>>::Name(); }
  static T Read(std::string_view value) { return CommonUtils::GetValue<T>(value); }
};

template <class T> struct Target<std::vector<T>> {
  static std::string Name() { return fmt::format("List[{}]", Target<T>::Name()); }
  static std::vector<T> Read(std::string_view value) {
    std::vector<T> list;
    // A dropped item leaves no hole: if the second of three is bad, the third moves to place 1. An
    // empty cell arrives here as "0", not as an empty text.
    for (const std::string& text : CommonUtils::ParseList(value, ',')) {
      if (std::optional<T> item = XMLDataDecoder::GetValue<T>(text)) list.push_back(std::move(*item));
    }
    return list;
  }
};

template <class K, class V> struct Target<platform::OrderedMap<K, V>> {
  static std::string Name() { return fmt::format("Map[{},{}]", Target<K>::Name(), Target<V>::Name()); }
  static platform::OrderedMap<K, V> Read(std::string_view value) {
    platform::OrderedMap<K, V> map;
    // A lone "0", which is also what an empty cell becomes, has no colon and would be no entry. As
    // "0:0" it gives one entry with key 0 and item 0.
    for (const auto& [keyText, itemText] : ParseMap(value == "0" ? "0:0" : value)) {
      const std::optional<K> key = XMLDataDecoder::GetValue<K>(keyText);
      std::optional<V> item = XMLDataDecoder::GetValue<V>(itemText);
      // Both halves were converted before this test, so an entry with two bad halves is logged for
      // each.
      if (key && item) foundation::AddNew(map, *key, std::move(*item));
    }
    return map;
  }
};

// This exact match wins over the map above, which would cut at commas and split "a:1,2;b:3" into
// "a:1" and "2;b:3".
template <> struct Target<TextLists> {
  static std::string Name() { return "Map[String,String[]]"; }
  static TextLists Read(std::string_view value) { return ReadTextLists(value); }
};
}  // namespace detail
}  // namespace config

template <class T> std::optional<T> XMLDataDecoder::GetValue(std::string_view value) {
  using Target = config::detail::Target<T>;
  if (value.empty()) value = "0";
  try {
    return Target::Read(value);
  } catch (const platform::Error& error) {
    // Only `platform::Error` counts as a bad cell; any other exception passes through to the
    // caller.
    config::detail::LogFormatError(error, Target::Name(), value);
    return std::nullopt;
  }
}
