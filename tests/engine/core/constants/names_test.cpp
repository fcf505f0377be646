/*
 * Checks tables of constants that the compiler cannot check: attribute names against the fields
 * that hold them, and layer names and numbers against the platform's layer table. Both kinds would
 * compile just as well with two rows exchanged or a name misspelled.
 */
#include <set>

#include "engine/core/constants/entity_config.h"
#include "engine/core/constants/entity_property_define.h"
#include "engine/core/constants/physics_layer_define.h"
#include "support/game_test.h"

namespace {
using ConstantNamesTest = test::GameTest;

// The ids come from two runs. A row that slips shows where they change over.
TEST_F(ConstantNamesTest, AttributesAreSpelledLikeTheirFields) {
  const EntityPropertyDefine& names = EntityPropertyDefine::Instance();
  // Each field has to hold its own name. If the rows slipped by one, a field would hold the name
  // of its neighbour.
  EXPECT_THAT(
      (std::vector{names.fight_force, names.fortress_stone, names.level, names.name, names.spirit_level,
                   names.speed, names.base_speed, names.power, names.mfg_skill_level, names.title,
                   names.achievement_point, names.control_setting_web_player}),
      testing::ElementsAre("fight_force", "fortress_stone", "level", "name", "spirit_level", "speed",
                           "base_speed", "power", "mfg_skill_level", "title", "achievement_point",
                           "control_setting_web_player"));
}

TEST_F(ConstantNamesTest, TheLayerTableKnowsEveryLayer) {
  const PhysicsLayerDefine& layers = PhysicsLayerDefine::Instance();
  const EntityConfig& types = EntityConfig::Instance();
  // These names are looked up as text, so one that is misspelled shows only as Unknown.
  for (const std::string& name : {layers.Monster, layers.Dummy, layers.Air, layers.DynamicWall,
                                  types.ENTITY_TYPE_NAME_AVATAR, types.ENTITY_TYPE_NAME_DUMMY}) {
    EXPECT_NE(platform::Layers::NumberOf(name), platform::Layers::Unknown) << name;
  }

  // The set drops repeated numbers, so fewer than twelve means that two constants share a layer.
  const std::set<int> numbers = {layers.LAYER_ACTOR,         layers.LAYER_UI,      layers.LAYER_CAMERA_WALL,
                                 layers.LAYER_PET,           layers.LAYER_TERRAIN, layers.LAYER_BLOOM,
                                 layers.LAYER_TRANSPARENTFX, layers.LAYER_TRIGGER, layers.LAYER_GHOST,
                                 layers.LAYER_WALL,          layers.LAYER_AVATAR,  layers.LAYER_SPACEACTION};
  EXPECT_EQ(numbers.size(), 12u) << "two are the same layer";
  // A single Unknown would still leave twelve different numbers and needs a check of its own.
  EXPECT_FALSE(numbers.contains(platform::Layers::Unknown));
}
}  // namespace
