#pragma once

#include <cstdint>
#include <vector>

#include "config/codec/rows.h"
#include "config/tables/game_data_table.h"
#include "platform/data/ordered_map.h"

// What damage, knock-aways and creature states ask of the tables. What is kept here stays through
// every reload and override. Main thread only.

// A missing row is logged; then `GetData` gives null, and the others raise.
class coefficient_level_helper {
 public:
  static config::RowPtr<GameData::coefficient_level> GetData(int32_t level);
  static float GetLevelPram1(int32_t level);
  static float GetLevelPram2(int32_t level);
  static float GetLevelPram3(int32_t level);
  static float GetLevelPram4(int32_t level);
};

class hit_fly_params_helper {
 public:
  // Draws one of the rows 1 to n, but never the last, unless that is the only one; n is kept once it is not
  // 1. Null if the table lacks the row that was drawn.
  static config::RowPtr<GameData::hit_fly_params> GetRandomHitFlyParams();

  // The three items of one global parameter, kept unless they are 0. The first is a fraction: 0.3 for 30 %.
  static float GetHitFlyHpPercent();
  static int32_t GetHitFlyHpBuffID();
  static int32_t GetHitFlyBuffID();

  // A map of one entry, under `GetHitFlyBuffID`. It is kept.
  static const platform::OrderedMap<int32_t, std::vector<float>>& GetHitFlyTargetMovPreBuff();
};

class spell_state_helper {
 public:
  // Null for a missing row, and for an id outside 0 to 31. The first call reads and keeps all of these rows.
  static config::RowPtr<GameData::spell_state> GetSpellStateData(int32_t stateId);
};
