// The look-ups on the sample tables, whose lists and maps the content builder does not read.

#include "config/lookups/combat_lookups.h"
#include "config/lookups/creature_lookups.h"
#include "config/lookups/icon_lookups.h"
#include "config/lookups/map_lookups.h"
#include "config/lookups/media_lookups.h"
#include "config/lookups/text_lookups.h"
#include "config/tables/xml_manager.h"
#include "support/game_test.h"

namespace test {
namespace {
using SampleLookups = GameTest;

// Asks one look-up for each row of a table and expects more than the default of its return type,
// such as null, 0 or an empty text. A look-up that raises, for example on a list that does not
// parse, fails the test as well.
template <class Row, class Lookup>
void ExpectSomethingOfEachRow(const GameDataTable<Row>& table, Lookup lookup) {
  for (const int32_t id : table.Keys()) {
    using Result = std::decay_t<decltype(lookup(id))>;
    // The decayed type drops a reference from the return type, so that Result() can build the
    // empty value to compare with.
    EXPECT_FALSE(lookup(id) == Result()) << Row::FileName << ", row " << id;
  }
}

TEST_F(SampleLookups, EveryRowAnswers) {
  ExpectSomethingOfEachRow(XMLManager::coefficient_level(), coefficient_level_helper::GetLevelPram1);
  ExpectSomethingOfEachRow(XMLManager::color(), color_helper::GetColorString);
  ExpectSomethingOfEachRow(XMLManager::icon_anim(), icon_anim_helper::GetIcons);
  ExpectSomethingOfEachRow(XMLManager::icon_complex(), icon_complex_helper::GetTypes);
  ExpectSomethingOfEachRow(XMLManager::icon_item(), icon_item_helper::GetIcon);
  ExpectSomethingOfEachRow(XMLManager::map(), map_helper::GetMapData);
  // Only a missing value equals the default of an optional, so a camera row with an empty list
  // would still pass.
  ExpectSomethingOfEachRow(XMLManager::map_camera(), map_camera_helper::GetCameraInitial);
  ExpectSomethingOfEachRow(XMLManager::monster(), monster_helper::GetBeHitRadius);
  // The look-up is a member function, hence the lambda. A music row without a volume gives 0 and
  // would fail here.
  ExpectSomethingOfEachRow(XMLManager::music(),
                           [](int32_t id) { return music_helper::GetInstance().GetMusicVolumn(id); });
  ExpectSomethingOfEachRow(XMLManager::role_data(), role_data_helper::GetSpeed);
  ExpectSomethingOfEachRow(XMLManager::sound(), sound_helper::Path);
  ExpectSomethingOfEachRow(XMLManager::spell_state(), spell_state_helper::GetSpellStateData);
  ExpectSomethingOfEachRow(XMLManager::statics_model(), statics_model_helper::GetModelPath);
  ExpectSomethingOfEachRow(XMLManager::transform(), transform_helper::GetSpellList);
  ExpectSomethingOfEachRow(XMLManager::video(), video_helper::GetPath);
}

TEST_F(SampleLookups, WhatOneCellNamesIsThere) {
  for (const int32_t id : XMLManager::icon_complex().Keys()) {
    for (const auto& [layer, pairs] : icon_complex_helper::GetTypes(id)) {
      // The list holds pairs of type and params id: 3,5,2,5 asks for type 3 with params 5, then
      // type 2 with params 5. An odd count raises through at, an unknown type gives no value, and
      // unknown params raise.
      for (size_t at = 0; at < pairs.size(); at += 2) {
        EXPECT_TRUE(icon_complex_helper::GetParams(id, pairs[at], pairs.at(at + 1))) << id;
      }
    }
  }
  // The ids of these buffs come from another look-up, and a buff must exist for each.
  EXPECT_TRUE(XMLManager::buff().ContainsKey(hit_fly_params_helper::GetHitFlyHpBuffID()));
  EXPECT_TRUE(XMLManager::buff().ContainsKey(hit_fly_params_helper::GetHitFlyBuffID()));
  EXPECT_NE(hit_fly_params_helper::GetRandomHitFlyParams(), nullptr);
  // Every animation row needs its own entry, as a name used twice raises while the dictionary is
  // built.
  EXPECT_EQ(chatemoji_helper::GetSpriteIndexListDict().Count(), XMLManager::chat_emoji_animation().Count());
}
}  // namespace
}  // namespace test
