/*
 * Turns short texts into typed values, either for a type named in the code or for a Shape known
 * only at run time. The Shape form of GetValue calls itself for the items of lists, maps and
 * optionals, and takes numbers, vectors and colours from a table built on the typed GetValue. The
 * typed map parsers split with ParseMap and then convert entry by entry, leaving out with a
 * warning what fails. Lists and maps read through GetValue instead raise for the first item that
 * does not convert.
 */
#include "foundation/text/value_parsers.h"

#include <algorithm>

#include "foundation/log/logger_helper.h"
#include "foundation/text/map_splitter.h"
#include "foundation/text/text_utils.h"
#include "platform/types/conversion.h"

namespace CommonUtils {
namespace {
using namespace platform;
using foundation::ParseNumber, foundation::Split, foundation::Trim;

constexpr std::string_view KeyFailure = "Parse failure: {0}";
constexpr std::string_view ValueFailure = "Parse failure: {1}";

// The types whose conversion needs no other.
struct Leaf {
  const std::type_info& type;
  Value (*read)(std::string_view text);
};
// One row for each type, whose reader is the typed GetValue with its result wrapped. A type added
// to the list below can be read at run time, too.
template <class... T>
constexpr Leaf LeavesOf[] = {
    {typeid(T), [](std::string_view text) { return ToValue(GetValue<T>(text)); }}...};
constexpr auto& Leaves = LeavesOf<int32_t, float, uint8_t, int8_t, uint32_t, int16_t, int64_t, uint16_t,
                                  uint64_t, double, Vector3, Quaternion, Color>;

Value ReadLeaf(std::string_view value, const std::type_info& type) {
  const Leaf* leaf = std::ranges::find_if(Leaves, [&](const Leaf& row) { return row.type == type; });
  // A type without a row gives the empty Value and does not raise.
  return leaf == std::end(Leaves) ? Value() : leaf->read(value);
}

// Inner lists are split by the same separator as the outer one, which has used up all of them, so
// a list within a list gets one item at most.
Value ReadList(std::string_view value, const Shape& type) {
  List list;
  for (const std::string& item : ParseList(value)) list.push_back(GetValue(item, *type.item));
  return list;
}

Value ReadMap(std::string_view value, const Shape& type) {
  Map map;
  for (const auto& [key, item] : ParseMap(value)) {
    // ParseMap has already left out repeated key texts. What raises here is two different texts
    // that convert to the same key.
    foundation::AddNew(map, foundation::ToText(GetValue(key, *type.key)), GetValue(item, *type.item));
  }
  return map;
}

// Each part is stored as soon as it is read.
bool ParseParts(std::string_view text, std::string_view typeName, std::initializer_list<float*> parts) {
  // The zeros come before any check, so a refused text leaves zeros and not what the caller had
  // there.
  for (float* part : parts) *part = 0;
  text = Trim(text);
  const std::vector<std::string_view> pieces = Split(text, ',');
  // Three parts need more than 6 characters, so "1,2,3" with its 5 is refused, while "1.0,2,3"
  // with 7 goes on.
  if (foundation::CountCharacters(text) <= 2 * parts.size() || pieces.size() != parts.size()) return false;
  try {
    // For "1.5,x,2.5" the second part raises, and the result stays at 1.5, 0, 0.
    for (auto piece = pieces.begin(); float* part : parts) *part = ParseNumber<float>(*piece++);
  } catch (const Error& error) {
    LoggerHelper::Error("Parse {0} error: {1} {2}", typeName, text, error.what());
    return false;
  }
  return true;
}

// Drops the parser's verdict and returns what it left in the result, which is why vectors and
// colours never raise through GetValue.
template <class T> T LeftBy(bool parse(std::string_view, T&), std::string_view text) {
  T result;
  parse(text, result);
  return result;
}
}  // namespace

// Integers, reals and records are looked up by their exact type, so a record other than the three
// in the table gives no value. An optional is read as the type it wraps.
Value GetValue(std::string_view value, const Shape& type) {
  using enum Shape::Kind;
  switch (type.kind) {
    case Text: return value;
    case Bool: return GetValue<bool>(value);
    case Enum: return GetValue<int64_t>(value);  // whoever stores it checks the range
    case Integer:
    case Real:
    case Record: return ReadLeaf(value, *type.type);
    case List: return ReadList(value, type);
    case Map: return ReadMap(value, type);
    case Optional: return GetValue(value, *type.item);
    default: return {};
  }
}

std::vector<std::string> ParseList(std::string_view strList, char listSpriter) {
  std::vector<std::string> list;
  for (const std::string_view piece : Split(Trim(strList), listSpriter)) {
    // The check comes before the trimming, so a piece of blanks alone stays as an empty item.
    if (!piece.empty()) list.emplace_back(Trim(piece));
  }
  return list;
}

OrderedMap<std::string, std::string> ParseMap(std::string_view strMap, MapSpriters spriters) {
  const foundation::MapGrammar grammar = {
      spriters.keyValueSpriter,
      spriters.mapSpriter,
      {"KeyValuePair are not match: {0}, index {1} of {2}.", "Key {0} already exist, index {1} of {2}."},
      [](std::string_view line) { LoggerHelper::Warning(line); }};
  OrderedMap<std::string, std::string> map;
  for (const auto& [key, value] : foundation::SplitMap(strMap, grammar)) map.Add(key, std::string(value));
  return map;
}

OrderedMap<int32_t, int32_t> ParseMapIntInt(std::string_view strMap, MapSpriters spriters) {
  // ParseNumber takes the place of GetValue here, because GetValue would round "2.5" to 2 and keep
  // the entry.
  return detail::ConvertMap(strMap, spriters, ParseNumber<int32_t>, ParseNumber<int32_t>,
                            detail::EntryFailure);
}

OrderedMap<int32_t, float> ParseMapIntFloat(std::string_view strMap, MapSpriters spriters) {
  return detail::ConvertMap(strMap, spriters, ParseNumber<int32_t>, ParseNumber<float>, detail::EntryFailure);
}

OrderedMap<int32_t, std::string> ParseMapIntString(std::string_view strMap, MapSpriters spriters) {
  // Any text will do as a value, so only the key can be at fault, and the warning names it alone.
  return detail::ConvertMap(strMap, spriters, ParseNumber<int32_t>, GetValue<std::string>, KeyFailure);
}

OrderedMap<std::string, float> ParseMapStringFloat(std::string_view strMap, MapSpriters spriters) {
  // The keys are texts that ParseMap has made unique, so only a value can fail.
  return detail::ConvertMap(strMap, spriters, GetValue<std::string>, ParseNumber<float>, ValueFailure);
}

OrderedMap<std::string, int32_t> ParseMapStringInt(std::string_view strMap, MapSpriters spriters) {
  return detail::ConvertMap(strMap, spriters, GetValue<std::string>, ParseNumber<int32_t>, ValueFailure);
}

bool ParseVector3(std::string_view text, Vector3& result) {
  return ParseParts(text, "Vector3", {&result.x, &result.y, &result.z});
}

bool ParseQuaternion(std::string_view text, Quaternion& result) {
  return ParseParts(text, "Quaternion", {&result.x, &result.y, &result.z, &result.w});
}

bool ParseColor(std::string_view text, Color& result) {
  // Reads into a local colour, so that parts read before a failure never reach the caller.
  // "255,0,0,255" gives 1, 0, 0, 1.
  Color read;
  const bool isWhole = ParseParts(text, "Color", {&read.r, &read.g, &read.b, &read.a});
  result = isWhole ? read / 255 : Color::Clear;
  return isWhole;
}

bool detail::Read(std::string_view value, As<bool>) {
  const auto isWord = [&](std::string_view word) {
    // Setting bit 0x20 turns "TRUE" into "true", and no byte but the two cases of a letter can
    // match it. Blanks are trimmed for the words alone: " true" passes, " 1" raises.
    return std::ranges::equal(Trim(value), word, {}, [](char letter) { return letter | 0x20; });
  };
  if (value == "1" || isWord("true")) return true;
  if (value == "0" || isWord("false")) return false;
  throw Error("\"{}\" is neither true nor false", value);
}

Vector3 detail::Read(std::string_view value, As<Vector3>) { return LeftBy(ParseVector3, value); }
Quaternion detail::Read(std::string_view value, As<Quaternion>) { return LeftBy(ParseQuaternion, value); }
Color detail::Read(std::string_view value, As<Color>) { return LeftBy(ParseColor, value); }

// ConvertMap is a template in the header and logs through this function, so the header does
// without the logger.
void detail::Warn(foundation::LogText warning, std::string_view key, std::string_view value) {
  LoggerHelper::Warning(warning, key, value);
}
}  // namespace CommonUtils
