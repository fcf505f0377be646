#include "lua/api/api_test.h"
#include "lua/api/hooks.h"
#include "resource/pool/object_pool.h"

namespace {
using namespace platform;

using LuaFacadeAssets = test::ApiTest;

// Each raises what it lacks, and calls no callback.
TEST_F(LuaFacadeAssets, WaitForTheirServices) {
  constexpr std::pair<std::string_view, std::string_view> Calls[] = {
      {"GetGameObject('a', done)", "ObjectPool.GetGameObject"},
      {"GetGameObjects({'a', 'b'}, done)", "ObjectPool.GetGameObjects"},
      {"PreloadAsset({'a'}, done)", "ObjectPool.PreloadAsset"},
      {"PreloadAssetFromBuilder(done)", "ObjectPool.PreloadAsset"},
      {"PreloadAssetInBackground(1, {'a'})", "PreloadManager.AddBackgroundPreloadPaths"},
      {"PreloadAssetInBackgroundFromBuilder(1)", "PreloadManager.AddBackgroundPreloadPaths"},
      {"ClearPreloadInBackground()", "PreloadManager.ClearPreloadInBackground"},
      {"PreloadActor(7, done)", "ACTRunTimeData.GetActorData"},
      {"PreloadSkillAssets(7, done)", "ACTResource.GetSkillResourcePaths"},
      {"PreloadEquipAssets(1, '2:3', done)", "ACTResource.GetEquipResourcePaths"},
      {"PreloadNeededResourcesEx()", "Main.PreloadNeededResourcesEx"},
      {"SetCanDelayLoading(true)", "DelayedConfig.CanDelayLoading"},
      {"GetResourceDepandence(7)", "ACTRunTimeData.GetActorData"},
      {"TestAllResourcesName('tree')", "ObjectPool.ReleaseAssetRecord"},
  };
  Run("function done() error('a callback was called') end");
  for (const auto& [call, missing] : Calls) {
    EXPECT_EQ(Run(fmt::format("LuaFacade.{}", call)), fmt::format("case:1: not built yet: {}", missing));
  }
}

TEST_F(LuaFacadeAssets, AreSwitchedAndPreloadedByStartUp) {
  static int preloads = 0;
  lua_api::PreloadNeededResourcesEx.Set(Action<>::Unowned([] { ++preloads; }));
  Expect({
      {"LuaFacade.PreloadNeededResourcesEx() LuaFacade.SetLoadAsync(true)", ""},
      {"LuaFacade.SetCanDelayLoading(false) return LuaFacade.GetCanDelayLoading()", "false"},
  });
  EXPECT_EQ(preloads, 1);
  EXPECT_TRUE(ObjectPool::Instance().IsAsnycLoad);
}

TEST_F(LuaFacadeAssets, HaveOneLiveListOfPaths) {
  Expect({
      {"paths = LuaPreloadPathsBuilder.GetPaths() for _, path in ipairs {'a', '', 'a'} do "
       "LuaPreloadPathsBuilder.AddPath(path) end return paths.Count, paths[0]",
       "3 a"},
      {"paths:Add('b') return LuaPreloadPathsBuilder.GetPaths()[3]", "b"},
      {"LuaPreloadPathsBuilder.Clear() return paths.Count", "0"},
      {"LuaPreloadPathsBuilder.AddActorID(1)", "case:1: not built yet: ACTSystemAdapter.GetActorModelPath"},
  });
}
}  // namespace
