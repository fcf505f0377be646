/*
 * Turns the text of config cells into typed lists and maps. The public methods only name their
 * result type; `Parse` passes it on as a tag, and the tag selects a `Read` overload. These call
 * each other downwards, from map to key and value, from list to item, so one conversion per item
 * type serves all the forms. Text that is split already enters the same chain one step later. No
 * state is kept; a map entry of the wrong shape is logged and left out, while a bad number raises.
 */
#include "config/lookups/data_parse_helper.h"

#include "config/lookups/map_complaints.h"
#include "foundation/log/logger_helper.h"
#include "foundation/text/number_text.h"
#include "foundation/text/text_utils.h"
#include "foundation/text/value_parsers.h"
#include "platform/core/error.h"
#include "platform/data/parse_integer.h"

namespace {
using foundation::ParseNumber, foundation::Split, platform::Error;
using Cell = data_parse_helper::Cell;
using Texts = data_parse_helper::Texts;
using Ints = std::vector<int32_t>;
using Floats = std::vector<float>;
template <class T> using TextMap = data_parse_helper::TextMap<T>;
template <class T> using IntMap = data_parse_helper::IntMap<T>;

void Complain(std::string_view line) { LoggerHelper::Error(line); }

constexpr char ListSpriter = ',';
// Both grammars split alike, at ";" and then ":". They differ only in their third member, which
// goes with the complaints about a bad entry.
constexpr foundation::MapGrammar PlainMap{':', ';', config::OfMap, Complain};
constexpr foundation::MapGrammar MapOfLists{':', ';', config::OfMapList, Complain};

// Each `Read` makes its target of a text, or of the pieces of one.
template <class T> using As = std::type_identity<T>;

// The nameless second argument carries nothing but a type. Overloads cannot differ by return type
// alone, so this tag picks the conversion.
std::string Read(std::string_view item, As<std::string>) { return std::string(item); }

int32_t Read(std::string_view item, As<int32_t>) { return ParseNumber<int32_t>(item); }

// The trim gives these numbers the same tolerance for white space as the others have: " 7 " reads
// as 7.
uint64_t Read(std::string_view item, As<uint64_t>) {
  if (const auto number = platform::ParseInteger<uint64_t>(foundation::Trim(item))) return *number;
  throw Error("\"{}\" is no unsigned integer, or is out of range", item);
}

// The check for a comma matters where no list was split, as for the value in "3:1,5" when a map of
// single floats is wanted.
float Read(std::string_view item, As<float>) {
  // `ParseNumber` would take the list "1,5" for fifteen.
  if (item.find(ListSpriter) != item.npos) throw Error("\"{}\" is no number", item);
  return ParseNumber<float>(item);
}

// Tells a range of texts from a text. A `string_view` is a range too, but of characters, which do
// not convert to `string_view`, so it goes to the overload that splits.
template <class Items>
concept Pieces = std::convertible_to<std::ranges::range_value_t<Items>, std::string_view>;

// The order of these definitions matters. The argument types do not lead the compiler to this
// namespace, so a template finds only those `Read` overloads that stand above it.
template <class T> std::vector<T> Read(const Pieces auto& items, As<std::vector<T>>) {
  std::vector<T> list;
  list.reserve(items.size());
  for (const std::string_view item : items) list.push_back(Read(item, As<T>()));
  return list;
}

// "4,,6" becomes three pieces. As strings the middle one is kept empty; as numbers it raises.
template <class T> std::vector<T> Read(std::string_view text, As<std::vector<T>> list) {
  return Read(Split(text, ListSpriter), list);
}

template <class Key, class T, class Text, class Value>
auto Read(const platform::OrderedMap<Text, Value>& entries, As<platform::OrderedMap<Key, T>>) {
  platform::OrderedMap<Key, T> map;
  for (const auto& [key, value] : entries) {
    // Keys that differ as text can become equal once converted. `AddNew` then raises, so neither
    // entry silently replaces the other.
    foundation::AddNew(map, Read(key, As<Key>()), Read(value, As<T>()));
  }
  return map;
}

template <class Key, class T> auto Read(std::string_view text, As<platform::OrderedMap<Key, T>> map) {
  // A string is itself a range, so it has to be ruled out by name. For a map of integer lists,
  // "1:4,5;2:6" is split into "1" with "4,5" and "2" with "6", and ends as 1 with {4, 5} and 2
  // with {6}.
  constexpr bool HasLists = std::ranges::range<T> && !std::same_as<T, std::string>;
  return Read(foundation::SplitMap(text, HasLists ? MapOfLists : PlainMap), map);
}

template <class Result> Result Parse(const auto& pieces) { return Read(pieces, As<Result>()); }

// Absent and empty differ: an absent cell ends here with an empty result, but an empty text goes
// on to `Read`. The conversion to `string_view` leads to the overload above, not back into this
// one.
template <class Result> Result Parse(const Cell& text) {
  return text.HasValue() ? Parse<Result>(std::string_view(text)) : Result();
}
}  // namespace

using Parsers = data_parse_helper;

Texts Parsers::ParseListString(const Cell& text) { return Parse<Texts>(text); }
Ints Parsers::ParseListInt(const Cell& text) { return Parse<Ints>(text); }
Floats Parsers::ParseListFloat(const Cell& text) { return Parse<Floats>(text); }

// Items are not split again. "1,5" stays one string here, and raises as a float.
Texts Parsers::ParseListString(std::span<const std::string> items) { return Parse<Texts>(items); }
Texts Parsers::ParseListString(std::span<const std::string_view> items) { return Parse<Texts>(items); }
Ints Parsers::ParseListInt(std::span<const std::string> items) { return Parse<Ints>(items); }
Ints Parsers::ParseListInt(std::span<const std::string_view> items) { return Parse<Ints>(items); }
Floats Parsers::ParseListFloat(std::span<const std::string> items) { return Parse<Floats>(items); }
Floats Parsers::ParseListFloat(std::span<const std::string_view> items) { return Parse<Floats>(items); }

// Keys remain text, so "1" and "01" are two entries here, though they clash in the maps with
// integer keys.
TextMap<std::string> Parsers::ParseMap(const Cell& text) { return Parse<TextMap<std::string>>(text); }
TextMap<Texts> Parsers::ParseMapList(const Cell& text) { return Parse<TextMap<Texts>>(text); }

IntMap<int32_t> Parsers::ParseDictionaryIntInt(const Cell& text) { return Parse<IntMap<int32_t>>(text); }
IntMap<uint64_t> Parsers::ParseDictionaryIntUInt64(const Cell& text) { return Parse<IntMap<uint64_t>>(text); }
IntMap<float> Parsers::ParseDictionaryIntFloat(const Cell& text) { return Parse<IntMap<float>>(text); }
IntMap<std::string> Parsers::ParseDictionaryIntString(const Cell& text) {
  return Parse<IntMap<std::string>>(text);
}
IntMap<Ints> Parsers::ParseDictionaryIntListInt(const Cell& text) { return Parse<IntMap<Ints>>(text); }
IntMap<Floats> Parsers::ParseDictionaryIntListFloat(const Cell& text) { return Parse<IntMap<Floats>>(text); }
IntMap<Texts> Parsers::ParseDictionaryIntListString(const Cell& text) { return Parse<IntMap<Texts>>(text); }

// Takes what `ParseMap` gives; the two steps together yield the same map as the direct call on the
// cell.
IntMap<int32_t> Parsers::ParseDictionaryIntInt(const TextMap<std::string>& map) {
  return Parse<IntMap<int32_t>>(map);
}
IntMap<uint64_t> Parsers::ParseDictionaryIntUInt64(const TextMap<std::string>& map) {
  return Parse<IntMap<uint64_t>>(map);
}
IntMap<float> Parsers::ParseDictionaryIntFloat(const TextMap<std::string>& map) {
  return Parse<IntMap<float>>(map);
}
IntMap<std::string> Parsers::ParseDictionaryIntString(const TextMap<std::string>& map) {
  return Parse<IntMap<std::string>>(map);
}
// The values are lists already, as from `ParseMapList`, so only their items are converted.
IntMap<Ints> Parsers::ParseDictionaryIntListInt(const TextMap<Texts>& map) {
  return Parse<IntMap<Ints>>(map);
}
IntMap<Floats> Parsers::ParseDictionaryIntListFloat(const TextMap<Texts>& map) {
  return Parse<IntMap<Floats>>(map);
}
IntMap<Texts> Parsers::ParseDictionaryIntListString(const TextMap<Texts>& map) {
  return Parse<IntMap<Texts>>(map);
}
