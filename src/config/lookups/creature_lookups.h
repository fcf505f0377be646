#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "config/codec/rows.h"
#include "config/tables/game_data_table.h"

// Monsters and players, and what they turn into or wear. Each call reads the table as it is then. Main thread
// only.

// A missing row is logged; then `GetMonsterData` gives null, and the others raise.
class monster_helper {
 public:
  static config::RowPtr<GameData::monster> GetMonsterData(int32_t id);
  static int32_t GetMonsterType(int32_t id);
  // Both in metres.
  static float GetBeHitRadius(int32_t id);
  static float GetBeHitHeight(int32_t id);
  static bool GetShowDamage(int32_t id);
  static bool GetShowDeathFly(int32_t id);
};

// A missing row is never logged.
class role_data_helper {
 public:
  // Null or 0 for a missing row.
  static config::RowPtr<GameData::role_data> GetData(int32_t vocation);
  static int32_t GetModel(int32_t vocation);
  static int32_t GetSpeed(int32_t vocation);
  static int32_t GetDefaultCloth(int32_t vocation);
  static int32_t GetDefaultHead(int32_t vocation);
  static int32_t GetDefaultWeapon(int32_t vocation);

  // These raise for a missing row. An absent path is empty.
  static std::string GetCityControllerPath(int32_t vocation);
  static std::string GetCombatControllerPath(int32_t vocation);
  static std::string GetUIControllerPath(int32_t vocation);
  static std::string GetCreateControllerPath(int32_t vocation);
};

// A missing row is logged; then these give null, give the model 1, and raise.
class transform_helper {
 public:
  static config::RowPtr<GameData::transform> GetTransformItem(int32_t id);
  static int32_t GetModelId(int32_t id);
  static std::vector<int32_t> GetSpellList(int32_t id);
};

class wings_value_helper {
 public:
  // A missing row is logged, and null.
  static config::RowPtr<GameData::wings_value> GetWingsValueItem(int32_t id);
  // Reads no row, and logs nothing.
  static bool IsWingsValueId(int32_t id);
};
