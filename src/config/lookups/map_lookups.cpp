#include "config/lookups/map_lookups.h"

#include "config/lookups/data_parse_helper.h"
#include "config/lookups/row_fetch.h"
#include "config/tables/xml_manager.h"

using namespace config;

namespace {
constexpr RowFetch Maps(XMLManager::map, {MissingRow::Logged, "配置表map.xml 未找到配置项： {0}"});
constexpr RowFetch Cameras(XMLManager::map_camera,
                           {MissingRow::Logged, "配置表map_camera.xml 未找到配置项： {0}"});
constexpr RowFetch Models(XMLManager::statics_model,
                          {MissingRow::Logged, "XMLManager.statics_model id error by {0}"});
}  // namespace

RowPtr<GameData::map> map_helper::GetMapData(int32_t id) { return Maps.Find(id); }

bool map_helper::GetHasKillLevelLimit(int32_t id) { return Maps.Require(id)->__kill_100 == 0; }

bool map_helper::GetUsePkMode(int32_t id) { return Maps.Require(id)->__use_pk_mode == 1; }

bool map_helper::GetUseRedName(int32_t id) { return Maps.Require(id)->__use_red_name == 1; }

bool map_helper::GetPvpShow(int32_t id) { return Maps.Require(id)->__pvp_show_mode == 1; }

RowPtr<GameData::map_camera> map_camera_helper::GetMapCamera(int32_t id) { return Cameras.Find(id); }

std::optional<std::vector<float>> map_camera_helper::GetCameraInitial(int32_t id) {
  const auto camera = GetMapCamera(id);
  if (!camera) return std::nullopt;
  return data_parse_helper::ParseListFloat(camera->__camera_initial);
}

RowPtr<GameData::statics_model> statics_model_helper::GetStyle(int32_t modelId) {
  return Models.Find(modelId);
}

foundation::NullableText statics_model_helper::GetModelPath(int32_t modelId) {
  return Models.Require(modelId)->__prefab;
}
