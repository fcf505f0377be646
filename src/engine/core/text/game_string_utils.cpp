/*
 * Wraps text in rich-text tags, and parses lists and maps out of config text. ConvertStyle finds
 * the markup with a regex, fetches the style row for its number and lets AppendStyle build the
 * nested tags. The public readers are thin calls of two templates: ReadList parses the items
 * between commas, and ReadMap hands what follows the colon of each entry to a value reader, which
 * may itself be a list reader.
 */
#include "engine/core/text/game_string_utils.h"

#include "config/lookups/text_lookups.h"
#include "foundation/log/logger_helper.h"
#include "foundation/text/a10001.h"
#include "foundation/text/number_text.h"
#include "foundation/text/text_utils.h"
#include "platform/core/error.h"
#include "platform/data/regex.h"

using namespace foundation;
using platform::Error;

namespace {
constexpr std::string_view MarkupStart = "$(";
constexpr int32_t FallbackStyle = 1;

struct Styling : Names<Styling> {
  const std::vector<std::string> playerNameColorList = {Text(20001)};
  const std::vector<std::string> itemNameColorList = {Text(20001)};
  // Because the words may not hold a "$", only the inner part of "$(1,a$(2,b))" matches, and the
  // outer markup stays as it is written.
  const platform::Regex styleReg{R"(\$\(\d+,[^$]*?\))"};
};

config::RowPtr<GameData::font_style> FindStyle(std::string_view digits) {
  // The pattern lets through digits only, but they can still be too large for an int32_t. Such a
  // number gives no id and is handled like an unknown style.
  const std::optional<int32_t> id = TryParseNumber<int32_t>(digits);
  if (auto style = id ? style_helper::GetStyle(*id) : nullptr) return style;

  LoggerHelper::Error("字体配置表中不存在的字体样式:{0}", digits);
  if (auto style = style_helper::GetStyle(FallbackStyle)) return style;
  throw Error("the table font_style has neither row {} nor row {}", digits, FallbackStyle);
}

std::string ResolveMarkup(std::string_view markup) {
  // "$(3,a,b)" is cut to "3,a,b" and then split at its first comma into "3" and "a,b", so the
  // words may hold commas. The cuts need no checks, because the pattern guarantees both brackets
  // and the comma.
  markup.remove_prefix(MarkupStart.size());
  markup.remove_suffix(1);
  const size_t comma = markup.find(',');
  return GameStringUtils::AppendStyle(markup.substr(comma + 1), *FindStyle(markup.substr(0, comma)));
}

template <class Number> std::vector<Number> ReadList(std::string_view text) {
  std::vector<Number> list;
  for (const std::string_view item : Split(text, ',')) list.push_back(ParseNumber<Number>(item));
  return list;
}

// The separator must not occur inside a value. That is why maps of lists use ";": "1:2,3;4:5"
// splits into "1:2,3" and "4:5", which gives 1 the list 2, 3 and 4 the list 5.
template <class T>
GameStringUtils::Map<T> ReadMap(std::string_view text, char separator, T (*readValue)(std::string_view)) {
  GameStringUtils::Map<T> map;
  for (const std::string_view entry : Split(text, separator)) {
    // Only the first colon splits. In "1:2:3" the value reader gets "2:3", which is no number.
    const size_t colon = entry.find(':');
    if (colon == entry.npos) throw Error("the entry \"{}\" of \"{}\" has no value", entry, text);
    const auto key = ParseNumber<int32_t>(entry.substr(0, colon));
    if (!map.Add(key, readValue(entry.substr(colon + 1))))
      throw Error("\"{}\" has the key {} twice", text, key);
  }
  return map;
}
}  // namespace

std::string GameStringUtils::ConvertStyle(std::string_view text) {
  std::string result(text);
  if (text.find(MarkupStart) == text.npos) return result;  // most texts: spare them the search

  // The matches are views into `text`, which stays unchanged, so assigning to `result` cannot
  // invalidate them. Markup that occurs twice is replaced in both places at its first turn, and
  // the second turn finds nothing left.
  for (const std::string_view markup : Styling::Instance().styleReg.Matches(text)) {
    result = ReplaceAll(result, markup, ResolveMarkup(markup));
  }
  return result;
}

std::string GameStringUtils::ReplaceChangeLine(std::string_view text) {
  return ReplaceAll(text, "\\n", "\n");
}

std::string GameStringUtils::AppendStyle(std::string_view text, const GameData::font_style& style) {
  // An absent colour, a size of 0 and a bold of 0 each leave out their tag. With red, 20 and 1,
  // "hi" becomes "<b><size=20><color=red>hi</color></size></b>".
  std::string result(text);
  if (style.__color.HasValue()) result = AppendColor(style.__color, result);
  if (style.__size != 0) result = AppendSize(style.__size, result);
  // Passes 1 and not the value of the row, so that any value but 0 is bold here, although
  // AppendBold accepts only 1.
  if (style.__bold != 0) result = AppendBold(1, result);
  return result;
}

std::string GameStringUtils::AppendColor(std::string_view color, std::string_view text) {
  return fmt::format("<color={}>{}</color>", color, text);
}

std::string GameStringUtils::AppendSize(int32_t size, std::string_view text) {
  return fmt::format("<size={}>{}</size>", size, text);
}

std::string GameStringUtils::AppendBold(int32_t bold, std::string_view text) {
  return bold == 1 ? fmt::format("<b>{}</b>", text) : std::string(text);
}

std::string GameStringUtils::PlayerAppendColor(std::string_view name, int32_t) {
  return AppendColor(Styling::Instance().playerNameColorList.front(), name);
}

std::string GameStringUtils::ItemAppendColor(std::string_view name, int32_t) {
  return AppendColor(Styling::Instance().itemNameColorList.front(), name);
}

std::vector<int32_t> GameStringUtils::Convert2List(std::string_view text) { return ReadList<int32_t>(text); }

std::vector<float> GameStringUtils::Convert2ListFloat(std::string_view text) { return ReadList<float>(text); }

GameStringUtils::Map<int32_t> GameStringUtils::Convert2Dic(std::string_view text) {
  return ReadMap(text, ',', ParseNumber<int32_t>);
}

GameStringUtils::Map<float> GameStringUtils::Convert2DicFloat(std::string_view text) {
  return ReadMap(text, ',', ParseNumber<float>);
}

GameStringUtils::Map<std::vector<int32_t>> GameStringUtils::Convert2OneToMany(std::string_view text) {
  return ReadMap(text, ';', Convert2List);
}

GameStringUtils::Map<std::vector<float>> GameStringUtils::Convert2OneToManyFloat(std::string_view text) {
  return ReadMap(text, ';', Convert2ListFloat);
}
