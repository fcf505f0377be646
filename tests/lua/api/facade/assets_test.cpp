#include "support/assets_test.h"

#include "act/system/act_system_driver.h"
#include "foundation/time/timer_heap.h"
#include "lua/api/api_test.h"
#include "lua/api/hooks.h"
#include "resource/pool/asset_status.h"
#include "scene/preload/preload_manager.h"
#include "support/tables.h"

namespace {
using namespace platform;

using LuaFacadeAssets = test::ApiTest;

TEST_F(LuaFacadeAssets, ComeWithTheCallbackOfTheirRequest) {
  using Assets = test::AssetsTest;
  Assets::Put("Tent.u", BundleWriter().Add("Tent", "template", "{}"));
  Assets::PutText("Sign.u", "hello");
  Assets::PutText("Flag.u", "red");
  Assets::Start({{"Tent.u"}, {"Sign.u"}, {"Flag.u"}},
                {{"Tent.prefab", {"Tent.u"}}, {"Sign.txt", {"Sign.u"}}, {"Flag.txt", {"Flag.u"}}});
  Run(R"(heard = {}
         local function hear(name) return function(...) heard[#heard + 1] = name .. ":" .. select("#", ...) end end
         LuaFacade.GetGameObject("Tent.prefab", function(tent) heard[#heard + 1] = tent.name end)
         LuaFacade.GetGameObjects({"Tent.prefab", "Tent.prefab"}, function(tents) heard[#heard + 1] = tents[1].name end)
         LuaFacade.PreloadAsset({"Sign.txt"}, hear("sign"))
         LuaPreloadPathsBuilder.AddPath("Flag.txt")
         LuaFacade.PreloadAssetFromBuilder(hear("builder")))");
  EXPECT_EQ(Run("return #heard"), "0");
  Assets::Finish();
  EXPECT_EQ(Run("return table.concat(heard, ' ')"), "Tent(Clone) Tent(Clone) sign:0 builder:0");
  EXPECT_TRUE(AssetStatus::IsActiveObject("Sign.u") && AssetStatus::IsActiveObject("Flag.u"));

  EXPECT_EQ(Run("LuaFacade.GetGameObject('missing', function(none) heard = none == nil end)"), "");
  Assets::Finish();
  EXPECT_EQ(Run("return heard"), "true");
  EXPECT_THAT(TakeLog(), test::Lines("未找到该资源的打包信息：  missing"));

  // The world ends first.
  Run("LuaFacade.GetGameObject('Tent.prefab', error) LuaFacade.PreloadAsset({'Sign.txt'}, error)");
}

TEST_F(LuaFacadeAssets, ComeInTheBackground) {
  using Assets = test::AssetsTest;
  Assets::PutText("Sign.u", "hello");
  Assets::PutText("Flag.u", "red");
  Assets::Start({{"Sign.u"}, {"Flag.u"}}, {{"Sign.txt", {"Sign.u"}}, {"Flag.txt", {"Flag.u"}}});
  PreloadManager::GetInstance().OnPlayerEnterWorld();
  EXPECT_EQ(
      Run("LuaFacade.PreloadAssetInBackground(1, {'Sign.txt'}) LuaPreloadPathsBuilder.AddPath('Flag.txt') "
          "LuaFacade.PreloadAssetInBackgroundFromBuilder(3)"),
      "");
  Step(FrameSeconds, 6);
  EXPECT_TRUE(AssetStatus::IsActiveObject("Flag.u") && !AssetStatus::IsActiveObject("Sign.u"));
  EXPECT_EQ(Run("LuaFacade.ClearPreloadInBackground()"), "");
  Step(FrameSeconds, 20);
  EXPECT_FALSE(AssetStatus::IsActiveObject("Sign.u"));
}

TEST_F(LuaFacadeAssets, AreShownOneAfterTheOther) {
  using Assets = test::AssetsTest;
  Assets::Put("Tree.u", BundleWriter().Add("Tree", "template", "{}"));
  Assets::Start({{"Tree.u"}},
                {{"Tree.prefab", {"Tree.u"}}, {"Tree.png", {"Tree.u"}}, {"Tent.prefab", {"Tree.u"}}});
  Step(0);
  EXPECT_EQ(Run("LuaFacade.TestAllResourcesName('') LuaFacade.TestAllResourcesName('Tree')"), "");
  EXPECT_THAT(TakeInfo(), testing::ElementsAre("3", "0 Tree.prefab\n5000 Tent.prefab\n", "3", ""));
  TimerHeap::Reset();
  EXPECT_EQ(Run("LuaFacade.TestAllResourcesName('tree')"), "");
  EXPECT_THAT(TakeInfo(), testing::ElementsAre("3", "0 Tree.prefab\n"));
  Assets::Finish();
  EXPECT_TRUE(Scenes::Find("Tree(Clone)"));
  Step(5);
  Step(0.1);
  EXPECT_FALSE(Scenes::Find("Tree(Clone)"));
}

TEST_F(LuaFacadeAssets, AreSwitchedAndPreloadedByStartUp) {
  static int preloads = 0;
  lua_api::PreloadNeededResourcesEx.Set(Action<>::Unowned([] { ++preloads; }));
  Expect({
      {"LuaFacade.PreloadNeededResourcesEx() LuaFacade.SetLoadAsync(true)", ""},
      {"LuaFacade.SetCanDelayLoading(true) return LuaFacade.GetCanDelayLoading()", "true"},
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
  });
}

TEST_F(LuaFacadeAssets, OfCharactersSkillsAndEffectsAreKnownByTheirIds) {
  const auto hero = std::make_shared<ACTDataActor>();
  hero->ModelPath = "Assets/Resources/Hero.prefab";
  const auto fire = std::make_shared<ACTDataVisualFX>();
  fire->Perfabs_H_Name = "Assets/Resources/Fx/fire";
  ACTSerializableData data;
  data.ActorsDict.Add(7, hero);
  data.VisualFXsDict.Add(3, fire);
  const auto slash = std::make_shared<ACTDataSkill>();
  slash->SoundFXList = {std::make_shared<ACTEventSoundFX>()};
  slash->SoundFXList[0]->HitSoundList = {{.ClipPath = "Assets/Resources/Slash.ogg"}};
  data.SkillsDict.Add(5, slash);
  test::SetRows("spell", {"<id>9</id><events>5,0,0</events>"});
  SceneObject::Create("system")->Add<ACTSystemDriver>()->SystemData.InitBySerializableData(std::move(data));
  using Assets = test::AssetsTest;
  Assets::PutText("Skin.u", "");
  Assets::PutText("Hero.u", "");
  Assets::PutText("Slash.u", "");
  Assets::Start({{"Skin.u"}, {"Hero.u"}, {"Slash.u"}},
                {{"Hero.prefab", {"Skin.u", "Hero.u"}}, {"Slash.ogg", {"Slash.u"}}});

  Expect({
      {"return LuaFacade.GetResourceDepandence(7)", "Skin.u,Hero.u"},
      {"LuaPreloadPathsBuilder.AddActorID(7) LuaPreloadPathsBuilder.AddVisualFXID(3) "
       "LuaPreloadPathsBuilder.AddSkillID(9) "
       "local paths = LuaPreloadPathsBuilder.GetPaths() return paths[0], paths[1], paths[2]",
       "Hero.prefab Fx/fire Slash.ogg"},
      {"done = 0 function count() done = done + 1 end "
       "LuaFacade.PreloadActor(7, count) LuaFacade.PreloadSkillAssets(9, count) return done",
       "0"},
  });
  Assets::Finish();
  EXPECT_EQ(Run("return done"), "2");
  EXPECT_TRUE(AssetStatus::IsActiveObject("Hero.u") && AssetStatus::IsActiveObject("Slash.u"));

  Expect({
      {"return LuaFacade.GetResourceDepandence(8)", ""},
      {"LuaFacade.PreloadActor(8, function() done = 8 end) return done", "8"},
  });
  EXPECT_THAT(TakeLog(), test::Lines("LoadActor数据配置错误 actorID = 8", "actorID = 8"));
}
}  // namespace
