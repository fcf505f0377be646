/*
 * Runs short Lua scripts against the scene classes and compares what they return, as text. This
 * covers the defaults, fields and resource names of a LoadSceneSetting, the constants of SceneMgr
 * and a scene load with a callback.
 */
#include "scene/loading/scene_mgr.h"
#include "support/run_case.h"
#include "support/script_test.h"

namespace {
class SceneScripts : public test::ScriptTest {
 protected:
  SceneScripts() { RunMain(""); }

  static std::string Run(std::string_view script) {
    return test::RunCase(LuaDriver::Instance()->GetState(), script);
  }
};

TEST_F(SceneScripts, DescribeAndEnterScenes) {
  // The cases build on each other and can't be reordered. The global `setting` of the third is
  // used by the later ones, and the default of 7 set in the second turns up again as sceneTime:7.
  // The parentheses around gsub drop its second result, the count.
  const test::ScriptCase cases[] = {
      {"return LoadSceneSetting.New().updateProgress", "false"},
      {"LoadSceneSetting.SCENE_TIME_DEFAULT = 7 return LoadSceneSetting.New('1001').sceneTime", "7"},
      {R"(setting = LoadSceneSetting.New('1001')
          setting.useEngine = true
          setting.skybox = 'Sky/Day.mat'
          setting.staticPrefabs = {'1001/Town.prefab'}
          setting.lightmapPaths = {[0] = {'1001/a_light.png', '1001/a_dir.png'}}
          setting.prefabsData = {tree = true}
          return table.concat(setting:GetAllResourceName(true), ' '))",
       "Scenes/1001_L/1001_L_p/1001_L.prefab Sky/Day.mat 1001_L/Town.prefab 1001_L/a_light.png"},
      {"return (setting:ToString():gsub('.*addtive.-;', ''))",
       "sceneName:1001;sceneTime:7;updateProgress:True;destroyOldSceneObject:True;clearSceneMemory:True;"
       "canCache:False;prefabsData:tree;lightProbesName:;"},
      {R"(for _, field in ipairs {'skybox', 'staticPrefabs', 'lightmapPaths', 'prefabsData', 'lightProbesName',
                                  'addtiveSceneNames'} do setting[field] = nil end
          return #setting:GetAllResourceName(true))",
       "1"},
      {"SceneMgr.CanCacheSceneMax = 2 return SceneMgr.CanCacheSceneMax", "2"},
      {"return SceneMgr.CONTAINER_SCENE .. ' ' .. SceneMgr.EMPTH_SCENE", "ContainerScene EmptyScene"},
      {"return SceneMgr.defaultAmbientLight.g < 0.31", "true"},
      {R"(setting.updateProgress, setting.destroyOldSceneObject, setting.resetAllScenes = false, false, false
          SceneMgr.Instance:LoadScene(setting, function() heard = true end)
          return heard)",
       "true"},
  };
  // The last script returns `heard` right after LoadScene, so its callback has to run within that
  // call.
  for (const auto& [script, expected] : cases) EXPECT_EQ(Run(script), expected) << script;
}
}  // namespace
