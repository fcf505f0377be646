#include "config/lookups/icon_lookups.h"

#include <unordered_map>

#include "config/lookups/data_parse_helper.h"
#include "config/lookups/row_fetch.h"
#include "config/tables/xml_manager.h"
#include "platform/core/error.h"
#include "platform/core/singleton.h"

using namespace config;
using namespace platform;
using foundation::NullableText;
using GameData::icon_complex, GameData::icon_item;

namespace {
constexpr RowFetch Icons(XMLManager::icon_item,
                         {MissingRow::Logged, "配置表icon_item.xml 未找到配置项： {0}"});
constexpr RowFetch Animations(XMLManager::icon_anim,
                              {MissingRow::LoggedInEditor, "配置表icon_anim.xml 未找到配置项： {0}"});
constexpr RowFetch Composites(XMLManager::icon_complex,
                              {MissingRow::Logged, "配置表icon_complex.xml 未找到配置项： {0}"});

constexpr int32_t FallbackColor = 1;

struct KeptAnimations {
  std::unordered_map<int32_t, IconAnimSetting> byId;  // callers hold references into it
};

std::string SpriteNameOr(int32_t iconId, NullableText icon_item::*column, std::string_view fallback) {
  const RowPtr<icon_item> row = Icons.Find(iconId);
  const std::string_view name = row ? std::string_view(*row.*column) : std::string_view();
  return std::string(name.empty() || name == icon_item_helper::DEFAULT_VALUE ? fallback : name);
}

NullableText icon_complex::*ParamsColumnOf(int32_t type) {
  switch (type) {
    case 1: return &icon_complex::__anim_params;
    case 2: return &icon_complex::__rotation_params;
    case 3: return &icon_complex::__scale_params;
    default: return nullptr;
  }
}
}  // namespace

RowPtr<icon_item> icon_item_helper::GetIconItem(int32_t iconId) { return Icons.Find(iconId); }

std::string icon_item_helper::GetIcon(int32_t iconId) {
  return SpriteNameOr(iconId, &icon_item::__icon, Instance().ICON_404);
}

std::string icon_item_helper::GetIconBg(int32_t iconId) { return SpriteNameOr(iconId, &icon_item::__bg, ""); }

int32_t icon_item_helper::GetIconColor(int32_t iconId) {
  const int32_t color = Icons.CellOr(iconId, &icon_item::__color, 0);
  return color != 0 ? color : FallbackColor;
}

RowPtr<GameData::icon_anim> icon_anim_helper::GetIconAnim(int32_t iconId) { return Animations.Find(iconId); }

const IconAnimSetting& icon_anim_helper::GetIconAnimSetting(int32_t iconId) {
  auto& settings = Singleton<KeptAnimations>().byId;
  if (const auto kept = settings.find(iconId); kept != settings.end()) return kept->second;
  IconAnimSetting setting{data_parse_helper::ParseListString(Animations.Require(iconId)->__icon)};
  return settings.emplace(iconId, std::move(setting)).first->second;
}

const std::vector<std::string>& icon_anim_helper::GetIcons(int32_t iconId) {
  return GetIconAnimSetting(iconId).iconNames;
}

RowPtr<icon_complex> icon_complex_helper::GetIconComplex(int32_t id) { return Composites.Find(id); }

OrderedMap<int32_t, std::vector<int32_t>> icon_complex_helper::GetTypes(int32_t id) {
  return data_parse_helper::ParseDictionaryIntListInt(Composites.Require(id)->__type);
}

std::optional<std::vector<float>> icon_complex_helper::GetParams(int32_t id, int32_t type, int32_t paramsId) {
  const auto column = ParamsColumnOf(type);
  const RowPtr<icon_complex> row = column ? Composites.Require(id) : Composites.Find(id);
  if (!column) return std::nullopt;

  const auto lists = data_parse_helper::ParseDictionaryIntListFloat(*row.*column);
  if (const std::vector<float>* params = lists.Find(paramsId)) return *params;
  throw Error("config table icon_complex, row {}: type {} has no params {}", id, type, paramsId);
}
