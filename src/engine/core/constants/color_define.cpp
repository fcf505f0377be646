#include "engine/core/constants/color_define.h"

#include "config/tables/xml_manager.h"
#include "engine/core/constants/lang_enum.h"
#include "engine/core/text/game_language_util.h"
#include "engine/core/text/game_string_utils.h"
#include "foundation/log/logger_helper.h"
#include "foundation/text/a10001.h"
#include "foundation/text/format.h"
#include "platform/core/error.h"
#include "platform/data/ordered_map.h"

using namespace platform;

namespace {
constexpr float FullChannel = 255;

struct Palette : foundation::Names<Palette> {
  const std::string colorFormat = Text(557);
  const std::string defaultColor = Text(558);

  const OrderedMap<int32_t, std::string> names = {
      {ColorDefine::COLOR_ID_GREEN, GameLanguageUtil::GetString(LangEnum::ITEM_QUALITY_GREEN)},
      {ColorDefine::COLOR_ID_BLUE, GameLanguageUtil::GetString(LangEnum::ITEM_QUALITY_BLUE)},
      {ColorDefine::COLOR_ID_PURPLE, GameLanguageUtil::GetString(LangEnum::ITEM_QUALITY_PURPLE)},
      {ColorDefine::COLOR_ID_ORANGE, GameLanguageUtil::GetString(LangEnum::ITEM_QUALITY_ORANGE)},
      {ColorDefine::COLOR_ID_DARK_GOLDEN, GameLanguageUtil::GetString(LangEnum::ITEM_QUALITY_GOLDEN)},
  };
  const OrderedMap<int32_t, int32_t> idsOfQualities = {
      {1, ColorDefine::COLOR_ID_WHITE},      {2, ColorDefine::COLOR_ID_NEW_GREEN},
      {3, ColorDefine::COLOR_ID_NEW_BLUE},   {4, ColorDefine::COLOR_ID_NEW_PURPLE},
      {5, ColorDefine::COLOR_ID_NEW_ORANGE}, {6, ColorDefine::COLOR_ID_NEW_DARK_GOLDEN},
  };

  OrderedMap<int32_t, Color> foundColors;
  OrderedMap<int32_t, std::string> foundTokens;
};

// A missing row is asked for again each time: a later load may bring it.
template <class T, class Make>
T FindOnce(OrderedMap<int32_t, T>& found, int32_t colorId, const T& fallback, Make make) {
  if (const T* known = found.Find(colorId)) return *known;
  const auto row = XMLManager::color()[colorId];
  if (!row) return fallback;

  T value = make(*row);
  found.Add(colorId, value);
  return value;
}
}  // namespace

Color ColorDefine::GetColorById(int32_t colorId) {
  return FindOnce(Singleton<Palette>().foundColors, colorId, Color::White, [](const GameData::color& row) {
    return Color{row.__r / FullChannel, row.__g / FullChannel, row.__b / FullChannel, row.__a / FullChannel};
  });
}

std::string ColorDefine::GetColorHexToken(int32_t colorId) {
  Palette& palette = Singleton<Palette>();
  return FindOnce(palette.foundTokens, colorId, palette.defaultColor, [&](const GameData::color& row) {
    return foundation::Format(palette.colorFormat, row.__r, row.__g, row.__b);
  });
}

std::string ColorDefine::GetColorHtmlString(int32_t colorId, std::string_view content) {
  return GameStringUtils::AppendColor(GetColorHexToken(colorId), content);
}

std::string ColorDefine::GetColorName(int32_t colorId) {
  if (const std::string* name = Palette::Instance().names.Find(colorId)) return *name;
  LoggerHelper::Debug("Config not exist! colorId is:{0}", colorId);
  throw Error("colour {} has no name", colorId);
}

int32_t ColorDefine::GetNewQualityColorId(int32_t quality) {
  if (const int32_t* colorId = Palette::Instance().idsOfQualities.Find(quality)) return *colorId;
  LoggerHelper::Error("_newQualityColorDict  不存在品质:{0}", quality);
  return 0;
}

Color ColorDefine::GetNewQualityColor(int32_t quality) {
  if (const int32_t* colorId = Palette::Instance().idsOfQualities.Find(quality))
    return GetColorById(*colorId);
  LoggerHelper::Error("_newQualityColorDict 不存在品质:{0}", quality);
  throw Error("quality {} has no colour", quality);
}

std::string ColorDefine::GetQualityWithColorHtmlString(int32_t quality, std::string_view content) {
  return GetColorHtmlString(GetNewQualityColorId(quality), content);
}
