#include "config/lookups/text_lookups.h"

#include "config/lookups/data_parse_helper.h"
#include "config/lookups/row_fetch.h"
#include "config/tables/xml_manager.h"
#include "platform/core/error.h"
#include "platform/core/singleton.h"
#include "platform/math/scalar.h"

using namespace config;
using namespace platform;

namespace {
constexpr RowFetch Colors(XMLManager::color, {MissingRow::Silent});
constexpr RowFetch Styles(XMLManager::font_style, {MissingRow::Silent});

constexpr float FullChannel = 255;

struct KeptColors {
  OrderedMap<int32_t, Color> byId;
};

// `EmojiNames` and the class below are filled while they are made: if that raises there is no singleton, and
// the next call tries again.
struct EmojiNames {
  EmojiNames() {
    for (const auto& [id, emoji] : XMLManager::chat_emoji_animation().GetEnumerator())
      list.emplace_back(emoji->__name);
  }

  std::vector<std::string> list;
};

struct EmojiSequences {
  EmojiSequences() {
    for (const auto& [id, emoji] : XMLManager::chat_emoji_animation().GetEnumerator()) {
      const std::string_view name = emoji->__name;
      if (!byName.Add(name, data_parse_helper::ParseListInt(emoji->__sequence)))
        throw Error("config table chat_emoji_animation, row {}: the name \"{}\" is there twice", id, name);
    }
  }

  OrderedMap<std::string, std::vector<int32_t>> byName;
};

int32_t ToByte(float channel) { return ToInt(RoundEven(Clamp01(channel) * FullChannel)); }
}  // namespace

RowPtr<GameData::color> color_helper::GetColorData(int32_t colorId) { return Colors.Find(colorId); }

Color color_helper::GetColor(int32_t colorId) {
  OrderedMap<int32_t, Color>& colors = Singleton<KeptColors>().byId;
  if (const Color* kept = colors.Find(colorId)) return *kept;
  const auto row = Colors.Require(colorId);
  const Color color{row->__r / FullChannel, row->__g / FullChannel, row->__b / FullChannel, 1};
  colors.Add(colorId, color);
  return color;
}

std::string color_helper::GetColorString(int32_t colorId) {
  if (colorId == 0) return {};
  const Color color = GetColor(colorId);
  return fmt::format("{:02X}{:02X}{:02X}", ToByte(color.r), ToByte(color.g), ToByte(color.b));
}

RowPtr<GameData::font_style> style_helper::GetStyle(int32_t styleId) { return Styles.Find(styleId); }

const std::vector<std::string>& chatemoji_helper::GetEmojiFirstSpriteNameList() {
  return Singleton<EmojiNames>().list;
}

const OrderedMap<std::string, std::vector<int32_t>>& chatemoji_helper::GetSpriteIndexListDict() {
  return Singleton<EmojiSequences>().byName;
}
