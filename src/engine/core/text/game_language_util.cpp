/*
 * Looks up texts by id and makes them ready for display. The look-ups meet in GetSourceContent,
 * which resolves line breaks; GetContent then resolves styles and fills in the arguments last, so
 * style markup inside an argument stays as it is written. Numerals and weekdays are rows of the
 * same table at a fixed offset.
 */
#include "engine/core/text/game_language_util.h"

#include "config/tables/xml_manager.h"
#include "engine/core/text/game_string_utils.h"
#include "foundation/log/logger_helper.h"
#include "foundation/text/number_text.h"
#include "platform/core/error.h"

using namespace foundation;

namespace {
constexpr int32_t MissingTextRow = -1;
constexpr uint32_t RowBeforeNumerals = 43;  // unsigned, so that adding any number is defined
constexpr int32_t HighestNumeral = 10;
constexpr int32_t Sunday = 7;

// 1 leads to row 44 and 10 to row 53.
int32_t RowOfNumeral(int32_t number) { return static_cast<int32_t>(RowBeforeNumerals + number); }
}  // namespace

std::string GameLanguageUtil::GetContent(int32_t id, Arguments arguments) {
  std::string text = GameStringUtils::ConvertStyle(GetSourceContent(id));
  if (arguments.empty()) return text;
  return FormatList(text, arguments);
}

std::string GameLanguageUtil::GetContent(const NullableText& id) {
  return GetContent(id.HasValue() ? ParseNumber<int32_t>(id) : 0);
}

std::string GameLanguageUtil::GetContent(const NullableText& id, Arguments arguments) {
  // The inner call passes no arguments, so the text is formatted only once, here.
  return FormatList(GetContent(id), arguments);
}

std::string GameLanguageUtil::GetContent(std::span<const std::string> ids) {
  std::string text;
  for (const std::string& id : ids) text += GetContent(id);
  return text;
}

std::string GameLanguageUtil::GetString(std::string_view format, Arguments arguments) {
  return FormatList(GameStringUtils::ConvertStyle(format), arguments);
}

std::string GameLanguageUtil::GetSourceContent(int32_t id) {
  const auto texts = XMLManager::chinese();
  if (const auto row = texts[id]) return GameStringUtils::ReplaceChangeLine(row->__content);
  // The text of this row is itself a format, which receives the id that was not found.
  if (const auto row = texts[MissingTextRow]) return Format(row->__content, id);
  throw platform::Error("the table chinese has neither row {} nor row {}", id, MissingTextRow);
}

std::string GameLanguageUtil::GetChineseNum(int32_t number) {
  if (number < 1 || number > HighestNumeral) LoggerHelper::Error("中文配置表不存在数字:{0}", number);
  return GetContent(RowOfNumeral(number));
}

std::string GameLanguageUtil::GetWeekday(int32_t day) {
  if (day < 1 || day > Sunday) LoggerHelper::Error("中文配置表不存在Weekday:{0}", day);
  // Sunday is the one day not named by its number; days 1 to 6 put the numeral of their row after
  // the prefix.
  return day == Sunday ? "周日" : "周" + GetContent(RowOfNumeral(day));
}
