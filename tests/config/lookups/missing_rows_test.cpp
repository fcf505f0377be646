/*
 * Asks the look-ups for an id that no sample table holds, and checks both the answer and the log.
 * Cases groups them by the line they log, each as a closure built by Gives or Fails. CheckAll runs
 * these one by one and takes the log after each. The whole set runs twice, once with the default
 * platform and once as the editor, because some lines are logged only there.
 */
#include <functional>
#include <string>
#include <vector>

#include "config/lookups/combat_lookups.h"
#include "config/lookups/creature_lookups.h"
#include "config/lookups/icon_lookups.h"
#include "config/lookups/map_lookups.h"
#include "config/lookups/media_lookups.h"
#include "config/lookups/text_lookups.h"
#include "platform/core/device.h"
#include "support/game_test.h"

namespace test {
namespace {
constexpr int32_t Missing = 987654;  // in every sample table

// Asks a look-up for the missing row, and checks what comes of it.
using Expectation = std::function<void()>;

// For a look-up that answers with a default. It runs nothing yet: CheckAll calls the closure
// later, so look-up and fallback are captured by value to outlive Cases.
template <class Lookup, class Fallback> Expectation Gives(Lookup lookup, Fallback fallback) {
  return [=] { EXPECT_EQ(lookup(Missing), fallback); };
}

// For a look-up that raises. The message has to name the table, which is why it is passed along
// with each look-up.
template <class Lookup> Expectation Fails(std::string table, Lookup lookup) {
  return [=] { EXPECT_THAT([&] { lookup(Missing); }, Raises(table + " has no row 987654")); };
}

struct LookupCase {
  std::string line;  // that each check logs; empty for none
  std::vector<Expectation> checks;
  // Outside the editor the checks of such a case must log nothing, while their answers stay the
  // same.
  bool isForEditorOnly = false;
};

// A look-up is placed by the line it logs and not by its class. IsWingsValueId is silent, for
// example, and so stands in the last case, apart from GetWingsValueItem.
std::vector<LookupCase> Cases() {
  using Level = coefficient_level_helper;
  using Monster = monster_helper;
  using Role = role_data_helper;
  // Fixes the type, so that a look-up with three arguments can be called with the id alone. The
  // params id 1 has no influence, as the row is missing anyway.
  const auto paramsOfType = [](int32_t type) {
    return [type](int32_t id) { return icon_complex_helper::GetParams(id, type, 1); };
  };
  // Binds a member function to the instance, so that it too takes only the id. The instance is
  // fetched while the cases are built, and std::bind_front stores a copy of it.
  const auto music = [](auto lookup) { return std::bind_front(lookup, music_helper::GetInstance()); };

  // Look-ups that return a whole row give null. Those that read a cell either raise or give a
  // default, and both kinds occur within one table: GetModelId gives 1 where GetSpellList raises.
  // For icon_complex, type 4 is unknown and gives no value even without a row, while type 1
  // raises, yet both log the line.
  return {
      {"XMLManager.coefficient_level id error by 987654",
       {Gives(Level::GetData, nullptr), Fails("coefficient_level", Level::GetLevelPram1),
        Fails("coefficient_level", Level::GetLevelPram2), Fails("coefficient_level", Level::GetLevelPram3),
        Fails("coefficient_level", Level::GetLevelPram4)}},
      {"配置表map.xml 未找到配置项： 987654",
       {Gives(map_helper::GetMapData, nullptr), Fails("map", map_helper::GetHasKillLevelLimit),
        Fails("map", map_helper::GetUsePkMode), Fails("map", map_helper::GetUseRedName),
        Fails("map", map_helper::GetPvpShow)}},
      {"配置表map_camera.xml 未找到配置项： 987654",
       {Gives(map_camera_helper::GetMapCamera, nullptr),
        Gives(map_camera_helper::GetCameraInitial, std::nullopt)}},
      {"XMLManager.statics_model id error by 987654",
       {Gives(statics_model_helper::GetStyle, nullptr),
        Fails("statics_model", statics_model_helper::GetModelPath)}},
      {"配置表monster.xml 未找到配置项： 987654",
       {Gives(Monster::GetMonsterData, nullptr), Fails("monster", Monster::GetMonsterType),
        Fails("monster", Monster::GetBeHitRadius), Fails("monster", Monster::GetBeHitHeight),
        Fails("monster", Monster::GetShowDamage), Fails("monster", Monster::GetShowDeathFly)}},
      {"",
       {Gives(Role::GetData, nullptr), Gives(Role::GetModel, 0), Gives(Role::GetSpeed, 0),
        Gives(Role::GetDefaultCloth, 0), Gives(Role::GetDefaultHead, 0), Gives(Role::GetDefaultWeapon, 0),
        Fails("role_data", Role::GetCityControllerPath), Fails("role_data", Role::GetCombatControllerPath),
        Fails("role_data", Role::GetUIControllerPath), Fails("role_data", Role::GetCreateControllerPath)}},
      {"配置表transform.xml 未找到配置项： 987654",
       {Gives(transform_helper::GetTransformItem, nullptr), Gives(transform_helper::GetModelId, 1),
        Fails("transform", transform_helper::GetSpellList)}},
      {"配置表wings_value.xml 未找到配置项： 987654",
       {Gives(wings_value_helper::GetWingsValueItem, nullptr)}},
      {"配置表icon_item.xml 未找到配置项： 987654",
       {Gives(icon_item_helper::GetIconItem, nullptr),
        Gives(icon_item_helper::GetIcon, a10001::GetString(20020)), Gives(icon_item_helper::GetIconBg, ""),
        Gives(icon_item_helper::GetIconColor, 1)}},
      {.line = "配置表icon_anim.xml 未找到配置项： 987654",
       .checks = {Gives(icon_anim_helper::GetIconAnim, nullptr),
                  Fails("icon_anim", icon_anim_helper::GetIconAnimSetting),
                  Fails("icon_anim", icon_anim_helper::GetIcons)},
       .isForEditorOnly = true},
      {"配置表icon_complex.xml 未找到配置项： 987654",
       {Gives(icon_complex_helper::GetIconComplex, nullptr),
        Fails("icon_complex", icon_complex_helper::GetTypes), Fails("icon_complex", paramsOfType(1)),
        Gives(paramsOfType(4), std::nullopt)}},
      {.line = "[音效语音配置表]未包含项: 987654",
       .checks = {Gives(sound_helper::GetSoundData, nullptr), Gives(sound_helper::Path, ""),
                  Gives(sound_helper::Priority, 0), Gives(sound_helper::Loop, 0),
                  Gives(sound_helper::Pitch, 0), Gives(sound_helper::Volume, 0)},
       .isForEditorOnly = true},
      {"[视频配置表]未包含项: 987654", {Gives(video_helper::GetVideoData, nullptr)}},
      {"",
       {Gives(music(&music_helper::GetMusicData), nullptr),
        Gives(music(&music_helper::GetBgMusicByMusicID), nullptr),
        Gives(music(&music_helper::GetMusicVolumn), 0)}},
      {"",
       {Gives(color_helper::GetColorData, nullptr), Fails("color", color_helper::GetColor),
        Fails("color", color_helper::GetColorString)}},
      {"", {Gives(style_helper::GetStyle, nullptr), Gives(wings_value_helper::IsWingsValueId, false)}},
  };
}

class MissingRowsTest : public GameTest {
 protected:
  void CheckAll(bool isEditor) {
    for (const auto& [line, checks, isForEditorOnly] : Cases()) {
      // The index goes into the trace, since a closure has no name to tell which look-up of the
      // case failed.
      for (size_t place = 0; place < checks.size(); ++place) {
        SCOPED_TRACE(fmt::format("check {} of \"{}\"", place, line));
        // The log is taken after each check, so every look-up has to log the line itself. A line
        // that appeared only for the first look-up of a missing id would fail here.
        checks[place]();
        // A log without lines is demanded as strictly as the expected line, so a new message from
        // a silent look-up fails too.
        if (line.empty() || (isForEditorOnly && !isEditor)) {
          EXPECT_THAT(TakeLog(), Lines());
        } else {
          EXPECT_THAT(TakeLog(), Lines(line));
        }
      }
    }
  }
};

TEST_F(MissingRowsTest, EachLookupHasItsFallbackAndItsLine) { CheckAll(false); }

TEST_F(MissingRowsTest, TheEditorAlsoHearsOfSoundsAndIconAnimations) {
  // The platform has to be set before Restart, so that the game starts anew as the Windows editor.
  client.options.platform = static_cast<int32_t>(platform::RuntimePlatform::WindowsEditor);
  Restart();
  CheckAll(true);
}
}  // namespace
}  // namespace test
