#pragma once

#include <array>
#include <concepts>
#include <cstddef>
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "config/lookups/global_param_id.h"
#include "foundation/text/nullable_text.h"
#include "foundation/text/text_utils.h"
#include "platform/data/ordered_map.h"

namespace GameData {
struct global_params;
}

// The tuning values that belong to no row of another table. None has a default: for a parameter that is
// missing or does not parse the call raises, with its id. Main thread only.
class global_params_helper {
 public:
  using IdMap = platform::OrderedMap<int32_t, int32_t>;

  static std::shared_ptr<const GameData::global_params> GetConfig(int32_t id);
  // The text lies in the table, until that is reloaded or overridden. To keep it, copy it or hold its row.
  static const foundation::NullableText& GetGlobalParam(int32_t id);
  static const foundation::NullableText& GetGlobalParam(GlobalParamId id);
  // These parse anew each time.
  static int32_t GetInt(GlobalParamId id);
  static std::vector<float> GetListFloat(GlobalParamId id);
  static std::vector<int32_t> GetListInt(GlobalParamId id);
  static std::vector<std::string> GetListString(GlobalParamId id);
  // The first `Count` numbers of a list. Raises for a shorter list.
  template <size_t Count> static std::array<float, Count> GetFloats(GlobalParamId id) {
    std::array<float, Count> first;
    ReadFloats(id, first);
    return first;
  }

  // The items between the commas, untrimmed and with the empty ones, each converted.
  template <std::invocable<std::string_view> Convert>
  static auto StringToArray(std::string_view text, Convert convert) {
    std::vector<std::decay_t<std::invoke_result_t<Convert, std::string_view>>> items;
    for (const std::string_view item : foundation::Split(text, ',')) items.push_back(convert(item));
    return items;
  }

  // Hears of a hot update of the table, and refreshes nothing.
  static void OnReloadData() {}

  // All that follow are parsed on first use and kept for the run, through every reload and hot update. Only a
  // number that looks unread, which is 0 for most and -1 for some, is read again.

  // Moving.
  static float defaultGravity();
  static float map_mount_speed();  // metres a second
  static const std::vector<int32_t>& GetPlayerStandByList();

  // Flying and gliding. The maps give a skill by vocation.
  static float maxFlyH();  // metres
  static float minFlyH();
  static int32_t glideSpeedH();  // metres a second
  static int32_t glideSpeedV();
  static int32_t glideAngleSpeed();  // degrees a second
  static int32_t glideEndDelBuff();
  static int32_t glideEndSkill();
  static const IdMap& GetFlyStartSkillId();
  static const IdMap& GetFlyLandingSkillId();
  static const IdMap& GetGlideStartSkillId();
  static const IdMap& GetGlideLandingSkillId();

  // The camera.
  static const std::vector<float>& CameraInitial();
  static int32_t lockCameraType();

  // Combat. Single times are seconds, and lengths metres.
  static const std::vector<float>& DmgLevelFactors();
  static const std::vector<float>& GetHighLightSetting();
  static const std::vector<float>& weaponSwitchParams();
  static const std::vector<float>& death_fly_move_args();
  static const IdMap& GetInstancePetDict();
  static float no_fight_state_time();
  static float no_move_state_time();
  static float player_ai_search_range();
  static float early_warning_adjust_y();
  static float death_fly_time();
  static float hit_state_exit_map_time();
  static float distance_limit();
  static int32_t transform_buff();
  // How long the skill moves its caster; 0 for one that is not listed.
  static float GetSkillMoveById(int32_t skillId);

 private:
  static void ReadFloats(GlobalParamId id, std::span<float> first);
};
