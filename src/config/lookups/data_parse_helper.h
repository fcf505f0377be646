#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/text/nullable_text.h"
#include "platform/data/ordered_map.h"

// Lists and maps from the text cells of config rows. An absent cell gives an empty one, and allocates
// nothing. A number may have white space around it, but no "," between its digits; one that does not parse
// makes the whole call raise. Any thread may use these.
class data_parse_helper {
 public:
  using Cell = foundation::NullableText;
  template <class T> using TextMap = platform::OrderedMap<std::string, T>;
  template <class T> using IntMap = platform::OrderedMap<int32_t, T>;
  using Texts = std::vector<std::string>;

  // "4,5,6", untrimmed. Empty items count: an empty text is a list of one, and so no list of numbers.
  static Texts ParseListString(const Cell& text);
  static std::vector<int32_t> ParseListInt(const Cell& text);
  static std::vector<float> ParseListFloat(const Cell& text);

  // The same lists, of items that are split already.
  static Texts ParseListString(std::span<const std::string> items);
  static Texts ParseListString(std::span<const std::string_view> items);
  static std::vector<int32_t> ParseListInt(std::span<const std::string> items);
  static std::vector<int32_t> ParseListInt(std::span<const std::string_view> items);
  static std::vector<float> ParseListFloat(std::span<const std::string> items);
  static std::vector<float> ParseListFloat(std::span<const std::string_view> items);

  // "a:1;b:2" and "a:1,2;b:3", untrimmed. An empty entry is passed over. One that has not exactly one ":", or
  // repeats a key, is left out with an error line.
  static TextMap<std::string> ParseMap(const Cell& text);
  static TextMap<Texts> ParseMapList(const Cell& text);

  // The same maps with numbers. These also raise for two keys that are one number, such as "1" and "01".
  static IntMap<int32_t> ParseDictionaryIntInt(const Cell& text);
  static IntMap<uint64_t> ParseDictionaryIntUInt64(const Cell& text);
  static IntMap<float> ParseDictionaryIntFloat(const Cell& text);
  static IntMap<std::string> ParseDictionaryIntString(const Cell& text);
  static IntMap<std::vector<int32_t>> ParseDictionaryIntListInt(const Cell& text);
  static IntMap<std::vector<float>> ParseDictionaryIntListFloat(const Cell& text);
  static IntMap<Texts> ParseDictionaryIntListString(const Cell& text);

  // The same maps, of a map that is split already.
  static IntMap<int32_t> ParseDictionaryIntInt(const TextMap<std::string>& map);
  static IntMap<uint64_t> ParseDictionaryIntUInt64(const TextMap<std::string>& map);
  static IntMap<float> ParseDictionaryIntFloat(const TextMap<std::string>& map);
  static IntMap<std::string> ParseDictionaryIntString(const TextMap<std::string>& map);
  static IntMap<std::vector<int32_t>> ParseDictionaryIntListInt(const TextMap<Texts>& map);
  static IntMap<std::vector<float>> ParseDictionaryIntListFloat(const TextMap<Texts>& map);
  static IntMap<Texts> ParseDictionaryIntListString(const TextMap<Texts>& map);
};
