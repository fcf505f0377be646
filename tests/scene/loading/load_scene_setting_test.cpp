/*
 * Checks which asset paths a scene setting names, and how they change with the engine scene and
 * the plainer form.
 */
#include "scene/loading/load_scene_setting.h"

#include <gmock/gmock.h>

#include "support/world_test.h"

namespace {
using Paths = SceneSetting::Paths;

using SceneSettings = test::WorldTest;

TEST_F(SceneSettings, NameAllAssets) {
  SceneSetting setting("1001");
  setting.skybox = "Sky/Dusk.mat";
  setting.staticPrefabs = {"Scenes/1001/1001_p/Town.prefab"};
  setting.lightmapPaths.Set(0, {"Scenes/1001/0_light.png", "Scenes/1001/0_dir.png"});
  // Named in none of the lists below: only the first entry of light maps counts.
  setting.lightmapPaths.Set(1, {"Scenes/1001/unused.png"});
  const struct {
    const char* name;
    bool useEngine, isLowModel;
    Paths all;
  } cases[] = {
      {"no engine scene, which has no plainer form",
       false,
       true,
       {"Scenes/1001/1001_p/1001.prefab", "Sky/Dusk.mat", "Scenes/1001/1001_p/Town.prefab",
        "Scenes/1001/0_light.png", "Scenes/1001/0_dir.png"}},
      {"an engine scene, which brings its light maps",
       true,
       false,
       {"Scenes/1001/1001_p/1001.prefab", "Sky/Dusk.mat", "Scenes/1001/1001_p/Town.prefab"}},
      {"its plainer form",
       true,
       true,
       {"Scenes/1001_L/1001_L_p/1001_L.prefab", "Sky/Dusk.mat", "Scenes/1001_L/1001_L_p/Town.prefab",
        "Scenes/1001_L/0_light.png"}},
  };
  // The plainer form puts _L behind the scene's name, leaves the sky alone and does without the
  // direction map. The cases share one setting, so a call that changed its paths would spoil the
  // next case.
  for (const auto& [name, useEngine, isLowModel, all] : cases) {
    SCOPED_TRACE(name);
    setting.useEngine = useEngine;
    EXPECT_EQ(setting.GetAllResourceName(isLowModel), all);
  }
}
}  // namespace
