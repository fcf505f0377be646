#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "config/codec/rows.h"
#include "config/tables/game_data_table.h"

// Maps, their cameras and the models that stand on them. Each call reads the table as it is then, and logs a
// missing row. Main thread only.

// For a missing row `GetMapData` gives null, and the others raise.
class map_helper {
 public:
  static config::RowPtr<GameData::map> GetMapData(int32_t id);
  static bool GetHasKillLevelLimit(int32_t id);
  static bool GetUsePkMode(int32_t id);
  static bool GetUseRedName(int32_t id);
  static bool GetPvpShow(int32_t id);
};

// Both give none for a missing row.
class map_camera_helper {
 public:
  static config::RowPtr<GameData::map_camera> GetMapCamera(int32_t id);
  static std::optional<std::vector<float>> GetCameraInitial(int32_t id);
};

class statics_model_helper {
 public:
  // Null for a missing row.
  static config::RowPtr<GameData::statics_model> GetStyle(int32_t modelId);
  // Raises for a missing row. Absent for a model that has no template.
  static foundation::NullableText GetModelPath(int32_t modelId);
};
