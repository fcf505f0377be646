/*
 * Checks that asset paths lose their first 17 characters, the length of "Assets/Resources/",
 * without a look at what these are.
 */
#include "proto/actdata/asset_path.h"

#include "proto/actdata/actor.h"
#include "proto/actdata/equipment.h"
#include "support/world_test.h"

namespace proto {
namespace {
using AssetPathTest = test::WorldTest;

TEST_F(AssetPathTest, LosesSeventeenCharactersWhateverTheyAre) {
  const std::pair<std::string, std::string> cases[] = {
      {"Assets/Resources/Actors/hero.prefab", "Actors/hero.prefab"},
      {"Somewhere/further/hero", "/hero"},
      {"资源/Resources/abc/英雄", "英雄"},
      {"Assets/Resource\xE8\xB5hero", "hero"},  // a byte that is no UTF-8 counts as one
      {"Assets/Resources/", ""},
      {"hero", ""},
  };
  for (const auto& [path, rest] : cases) {
    EXPECT_EQ(DropResourcesPrefix(path), rest);
    EXPECT_EQ(ACTDataActor{.ModelPath = path}.GetModelAssetPath(), rest);
    EXPECT_EQ(ACTDataEquipment{.PrefabPath = path}.GetModelAssetPath(), rest);
  }
}

TEST_F(AssetPathTest, OnlyAnActorReportsThatItHasNone) {
  for (const NullableText& path : {NullableText(), NullableText("")}) {
    const ACTDataActor actor{.ID = 12, .ModelPath = path};

    EXPECT_EQ(actor.GetModelAssetPath(), "");
    EXPECT_EQ(ACTDataEquipment{.PrefabPath = path}.GetModelAssetPath(), "");
    // One line per round: the equipment, asked with the same path, logs nothing.
    EXPECT_THAT(TakeLog(), testing::ElementsAre("预加载资源未打包 ModelPath actorID = 12"));
  }
}
}  // namespace
}  // namespace proto
