#pragma once

#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "foundation/log/log_text.h"
#include "foundation/text/nullable_text.h"
#include "foundation/text/number_text.h"
#include "foundation/text/packing.h"
#include "platform/data/ordered_map.h"
#include "platform/data/value.h"
#include "platform/math/color.h"
#include "platform/math/quaternion.h"
#include "platform/math/vector.h"

namespace platform {
struct Shape;
}

namespace foundation {
// Raises for a key that is there already.
template <class K, class V> void AddNew(platform::OrderedMap<K, V>& map, const K& key, V value) {
  if (!map.Add(key, std::move(value))) throw platform::Error("the key {} is there twice", ToText(key));
}
}  // namespace foundation

// Values from the small texts of cfg entries, manifests and cells. Any thread may use these.
namespace CommonUtils {
// The one conversion. It raises for a text that is no such value, or out of range.
//   integers, enumerations   a real text, halves to even; a plain integer text exactly
//   bool                     "0", "1", or "true" and "false" in any case
//   Vector3, Quaternion, Color   what their parsers below leave, so it never raises
//   std::vector, OrderedMap  by `ParseList` and `ParseMap`, each item by these rules
template <class T> T GetValue(std::string_view value);
// An absent text is 0 as an integer, and else like the empty one.
template <class T> T GetValue(const std::same_as<foundation::NullableText> auto& value);
// For a type that is known only at run time. No value for one that is not listed above.
platform::Value GetValue(std::string_view value, const platform::Shape& type);

// "a, b,,c": the items are trimmed, and empty pieces left out.
std::vector<std::string> ParseList(std::string_view strList, char listSpriter = LIST_SPRITER);
// Raises for the first item that does not convert.
template <class T> std::vector<T> ParseListAny(std::string_view strList, char listSpriter = LIST_SPRITER);

struct MapSpriters {
  char keyValueSpriter = KEY_VALUE_SPRITER;
  char mapSpriter = MAP_SPRITER;
};

// "a:1,b:2", untrimmed. An entry that is damaged, does not convert or repeats a key is left out with a
// warning.
platform::OrderedMap<std::string, std::string> ParseMap(std::string_view strMap, MapSpriters spriters = {});
// Integers of these maps are plain integer texts: "2.5" is none.
platform::OrderedMap<int32_t, int32_t> ParseMapIntInt(std::string_view strMap, MapSpriters spriters = {});
platform::OrderedMap<int32_t, float> ParseMapIntFloat(std::string_view strMap, MapSpriters spriters = {});
platform::OrderedMap<int32_t, std::string> ParseMapIntString(std::string_view strMap,
                                                             MapSpriters spriters = {});
platform::OrderedMap<std::string, float> ParseMapStringFloat(std::string_view strMap,
                                                             MapSpriters spriters = {});
platform::OrderedMap<std::string, int32_t> ParseMapStringInt(std::string_view strMap,
                                                             MapSpriters spriters = {});
template <class K, class V>
platform::OrderedMap<K, V> ParseMapAny(std::string_view strMap, MapSpriters spriters = {});

// "1.0,2.0,3.0". `result` begins as all zeros. A text with another count of parts, or shorter than 7
// characters (9 for four parts), is refused in silence; a part that is no number, with an error line.
bool ParseVector3(std::string_view text, platform::Vector3& result);
bool ParseQuaternion(std::string_view text, platform::Quaternion& result);
// The parts in the text run from 0 to 255. Unlike the other two, `ParseColor` keeps nothing of a text that
// fails part-way.
bool ParseColor(std::string_view text, platform::Color& result);

namespace detail {
template <class T> using As = std::type_identity<T>;

inline std::string Read(std::string_view value, As<std::string>) { return std::string(value); }
bool Read(std::string_view value, As<bool>);
platform::Vector3 Read(std::string_view value, As<platform::Vector3>);
platform::Quaternion Read(std::string_view value, As<platform::Quaternion>);
platform::Color Read(std::string_view value, As<platform::Color>);

template <platform::Number T> T Read(std::string_view value, As<T>) {
  if (std::floating_point<T> || value.find_first_of(".,eE") == value.npos)
    return foundation::ParseNumber<T>(value);
  const std::optional<T> nearest = platform::ConvertNumber<T>(foundation::ParseNumber<double>(value));
  if (!nearest) foundation::detail::RaiseNoNumber(value, true);
  return *nearest;
}

template <class T>
requires std::is_enum_v<T> T Read(std::string_view value, As<T>) {
  return static_cast<T>(GetValue<std::underlying_type_t<T>>(value));
}

template <class T> std::vector<T> Read(std::string_view value, As<std::vector<T>>) {
  return ParseListAny<T>(value);
}

template <class K, class V>
platform::OrderedMap<K, V> Read(std::string_view value, As<platform::OrderedMap<K, V>>) {
  platform::OrderedMap<K, V> map;
  for (const auto& [key, item] : ParseMap(value))
    foundation::AddNew(map, GetValue<K>(key), GetValue<V>(item));
  return map;
}

// `warning` is a format of key and value.
void Warn(foundation::LogText warning, std::string_view key, std::string_view value);

template <class K, class V>
platform::OrderedMap<K, V> ConvertMap(std::string_view strMap, MapSpriters spriters,
                                      K readKey(std::string_view), V readValue(std::string_view),
                                      foundation::LogText warning) {
  platform::OrderedMap<K, V> map;
  for (const auto& [key, value] : ParseMap(strMap, spriters)) {
    try {
      foundation::AddNew(map, readKey(key), readValue(value));
    } catch (const platform::Error&) {
      Warn(warning, key, value);
    }
  }
  return map;
}

inline constexpr std::string_view EntryFailure = "Parse failure: {0}, {1}";
}  // namespace detail

template <class T> T GetValue(std::string_view value) { return detail::Read(value, detail::As<T>()); }

template <class T> T GetValue(const std::same_as<foundation::NullableText> auto& value) {
  constexpr bool IsInteger = (platform::Number<T> && std::integral<T>) || std::is_enum_v<T>;
  return GetValue<T>(IsInteger && !value.HasValue() ? "0" : std::string_view(value));
}

template <class T> std::vector<T> ParseListAny(std::string_view strList, char listSpriter) {
  std::vector<T> list;
  for (const std::string& item : ParseList(strList, listSpriter)) list.push_back(GetValue<T>(item));
  return list;
}

template <class K, class V>
platform::OrderedMap<K, V> ParseMapAny(std::string_view strMap, MapSpriters spriters) {
  return detail::ConvertMap<K, V>(strMap, spriters, GetValue<K>, GetValue<V>, detail::EntryFailure);
}
}  // namespace CommonUtils
