/*
 * Drives SceneMgr through whole scene changes and checks what is left in the world after them. A
 * test takes a setting from At, changes it and starts the load, mostly through Enter, which also
 * waits. Then it compares four things: the callbacks in heard, the objects of Standing, the sky
 * and light maps, and the bundles in Held. Besides plain changes it covers loads that overtake
 * each other, cached scenes, weak devices, failures and preloading. One test plays random visits
 * from a seed, so that a failing round can be repeated.
 */
#include "scene/loading/scene_mgr.h"

#include "engine/core/entity/entity_mgr.h"
#include "platform/core/application.h"
#include "platform/core/device.h"
#include "platform/core/random.h"
#include "platform/render/mesh_renderer.h"
#include "platform/render/scene_look.h"
#include "platform/script/binding.h"
#include "resource/delay/delayed_config.h"
#include "resource/pool/asset_status.h"
#include "scene/loading/scenes_test.h"
#include "support/chance.h"

namespace {
using namespace platform;
using test::Below, test::OneIn;
using testing::ElementsAre, testing::IsEmpty;

using SceneLoads = test::ScenesTest;

SceneMgr& Mgr() { return SceneMgr::Instance(); }

TEST_F(SceneLoads, BringAllThatASceneNamesAndTakeItAwayAgain) {
  Enter(At("A"));
  EXPECT_EQ(heard, "A");
  EXPECT_THAT(Standing(), ElementsAre("A", "A.Town(Clone)", "A.Wood(Clone)"));
  EXPECT_EQ(Sky(), "Day");
  EXPECT_EQ(SceneLook::Instance().lightmaps.size(), 1u);
  EXPECT_TRUE(EntityMgr::Instance().IsInSpace());

  Enter(At("B"));
  EXPECT_EQ(heard, "AB");
  EXPECT_THAT(Standing(), ElementsAre("B", "B.Town(Clone)", "B.Wood(Clone)"));
  // Five bundles, and none of A. The sky is the same for both scenes, and it is still held just
  // once.
  EXPECT_THAT(Held(),
              ElementsAre("Scenes$B$B_p$0_light.png.u", "Scenes$B$B_p$B.prefab.u",
                          "Scenes$B$B_p$Town.prefab.u", "Scenes$B$B_p$Wood.prefab.u", "Sky$Day.mat.u"));
}

// Then whoever waits for a scene need not wait for its static objects, and may leave it in that very call.
TEST_F(SceneLoads, TellEarlierWithLateLoading) {
  DelayedConfig::Instance().InitConfig();
  Texts standing;
  // Runs inside the callback of the first load. It notes what stands at that moment and starts the
  // next load before the first has brought its static objects.
  const auto goOn = [&] {
    standing = Standing();
    Mgr().LoadScene(At("B"), Hear(At("B")));
  };
  Mgr().LoadScene(At("A"), Action<>::Unowned(goOn));
  Arrive();
  EXPECT_THAT(standing, ElementsAre("A"));
  EXPECT_EQ(heard, "B");
  EXPECT_THAT(Standing(), ElementsAre("B", "B.Town(Clone)", "B.Wood(Clone)"));
  // The late objects of A must give their bundles back or not come at all. What is left is the
  // prefab, two static objects, the light map and the sky of B.
  EXPECT_EQ(Held().size(), 5u);
  EXPECT_EQ(SceneLook::Instance().lightmaps.size(), 1u);
}

// The first load still has to clear the world, and the second one doesn't.
TEST_F(SceneLoads, EndInTheLastSceneThatWasAskedFor) {
  SceneSetting first = At("A"), next = At("B");
  first.clearSceneMemory = first.resetAllScenes = true;
  next.clearSceneMemory = false;
  Mgr().LoadScene(first, Hear(first));
  // No frame passes between the two calls, so the first load is still at its beginning when the
  // second one comes.
  Mgr().LoadScene(next, Hear(next));
  Arrive();
  EXPECT_THAT(Standing(), ElementsAre("B", "B.Town(Clone)", "B.Wood(Clone)"));
}

// A is a plain scene, and B an engine scene.
class RandomSceneLoads : public test::ScenesTest {
 protected:
  // With `isAtOnce` the loads take no frames of their own. Else several run at a time.
  void Play(bool isAtOnce);
};

// Starts five random visits with at most seven frames between them, so that a new load often meets
// an unfinished one. Afterwards the world has to look as if only the last visit had taken place.
void RandomSceneLoads::Play(bool isAtOnce) {
  // Kept outside the loop, since the checks after it are about the last visit.
  std::string name, sky;
  DelayedConfig::Instance().SetCanDelayLoading(OneIn(2));
  for (int visit = 0; visit < 5; ++visit) {
    name = OneIn(2) ? "A" : "B";
    sky = std::array{"none", "Day", "Dusk", "missing"}[Below(4)];
    SceneSetting setting = At(name);
    setting.useEngine = name == "B";
    setting.canCache = OneIn(2);
    setting.clearSceneMemory = !isAtOnce && !OneIn(3);
    setting.resetAllScenes = OneIn(2);
    setting.skybox = sky == "none" ? "" : fmt::format("Sky/{}.mat", sky);
    heard.clear();
    Mgr().LoadScene(setting, Hear(setting));
    for (int frames = Below(8); frames > 0; --frames) {
      if (OneIn(2)) Settle();
      Step();
    }
  }
  Arrive();
  // An earlier load may still have told its caller after the clearing, so only the end of the text
  // is certain.
  EXPECT_THAT(heard, testing::EndsWith(name));
  // A sky that can't be loaded has to leave none, and not the one of an earlier visit.
  EXPECT_EQ(Sky(), sky == "missing" ? "none" : sky);
  const bool hasEngine = name == "B";
  Texts standing{name, name + ".Town(Clone)", name + ".Wood(Clone)"};
  // The engine scene brings one more object, which sorts right behind the scene's own name.
  if (hasEngine) standing.insert(standing.begin() + 1, name + ".Sun");
  EXPECT_EQ(Standing(), standing);
  EXPECT_EQ(SceneLook::Instance().lightmaps.size(), hasEngine ? 0u : 1u);
  // Each standing object has a bundle of its own, and the light map and the sky may add one each.
  // Scene A with a sky gives 3 + 1 + 1 = 5, and B without one gives 4 + 0 + 0 = 4.
  EXPECT_EQ(Held().size(), standing.size() + !hasEngine + (Sky() != "none"));
  TakeLog();  // of the missing sky
}

TEST_F(RandomSceneLoads, LeaveOneSceneHoweverTheyOvertakeEachOther) {
  test::PlaySeeds("SCENE_ROUNDS", 100, [this](int seed) {
    Random::Engine().Seed(seed);
    // Odd seeds play with isAtOnce, even ones without.
    Play(seed % 2);
  });
}

TEST_F(SceneLoads, TheOldSkyStaysUntilTheNextOneHasCome) {
  Enter(At("A"));
  SceneSetting next = At("B");
  next.skybox = "Sky/Dusk.mat";
  Mgr().LoadScene(next, {});
  // The sky may change from Day to Dusk but must not be empty in between. The limit of 100 frames
  // ends the loop if Dusk doesn't come, and the check below then fails.
  for (int frame = 0; frame < 100 && Sky() != "Dusk"; ++frame) {
    EXPECT_EQ(Sky(), "Day");
    Settle();
    Step();
  }
  EXPECT_EQ(Sky(), "Dusk");
}

TEST_F(SceneLoads, WaitForNothingThatAnEarlierOneStillMisses) {
  for (const char* part : {"sky", "light", "object"}) AddMissing(part);
  // The fixture has started the pool already. It is started again so that it knows the missing
  // parts too.
  StartPool();
  SceneSetting setting = At("A");
  setting.skybox = "sky";
  setting.lightmapPaths.Set(0, {"light"});
  setting.staticPrefabs = {"object"};
  Enter(setting);
  // The load is still waiting for its parts, and so its caller hasn't been told.
  EXPECT_EQ(heard, "");
  EXPECT_THAT(TakeLog(), testing::SizeIs(3));

  Enter(At("B"));
  // Just B: giving up the first load must not tell its caller after all.
  EXPECT_EQ(heard, "B");
  EXPECT_EQ(Sky(), "Day");
  EXPECT_EQ(SceneLook::Instance().lightmaps.size(), 1u);
}

// The visits of capitals may be cached. They have no light maps, so whoever comes back to a cached scene
// finds none.
TEST_F(SceneLoads, CacheTheValuesOfFirstVisits) {
  // In the last case A, B and C fill the three places, and A is visited again. When D comes, A has
  // to go, as it was cached first, and that is the one unload. With no room, each of the three
  // departures in "ABCA" is followed by an unload.
  const struct {
    const char* what;
    int32_t size;
    std::string_view visits;
    std::string cached;
    int unloads;  // of what nobody uses any more
  } cases[] = {
      {"there is no room", 0, "ABCA", "", 3},
      {"there is room for all", 3, "ABCA", "ABC", 0},
      {"some may not be cached", 3, "aBCB", "BC", 1},
      {"the first goes, though it was in use last", 3, "ABCADB", "BCD", 1},
  };
  for (const auto& [what, size, visits, cached, unloads] : cases) {
    SCOPED_TRACE(what);
    Restart();
    StartPool();
    // Set after Restart, since a new start works the size out from the device.
    Mgr().CanCacheSceneMax = size;
    for (const char visit : visits) {
      SceneSetting setting = At(std::string(1, static_cast<char>(std::toupper(visit))));
      // A small letter means the same scene, but with caching forbidden: 'a' visits A.
      setting.canCache = std::isupper(visit);
      setting.clearSceneMemory = true;
      setting.lightmapPaths.Clear();
      Enter(setting);
    }
    // Read before the visits below, which are there to find out what is cached and don't belong to
    // the case.
    EXPECT_EQ(Application::Asked().assetUnloads, unloads);
    std::string found;
    for (const std::string name : {"A", "B", "C", "D"}) {
      Enter(At(name));
      // At names a light map, so a scene that is loaded anew has one. If there is none, the values
      // of the first visit were used.
      if (SceneLook::Instance().lightmaps.empty()) found += name;
    }
    EXPECT_EQ(found, cached);
  }
}

using SceneCaches = test::WorldTest;

// The bounds are exclusive: with 2500 MB nothing is cached, with 2501 one scene is. On the iPhone
// even 8192 MB give no room.
TEST_F(SceneCaches, AreAsLargeAsTheDeviceAllows) {
  const struct {
    RuntimePlatform platform;
    int megabytes;
    int32_t size;
  } cases[] = {{RuntimePlatform::Android, 2500, 0},
               {RuntimePlatform::Android, 2501, 1},
               {RuntimePlatform::Android, 3001, 3},
               {RuntimePlatform::WindowsPlayer, 4001, 5},
               {RuntimePlatform::IPhone, 8192, 0}};
  for (const auto& [platform, megabytes, size] : cases) {
    Restart();
    // The device has to be described after Restart and before Mgr() is first used, or the size
    // would be that of another device.
    Device::Instance().platform = platform;
    Device::Instance().memoryMb = megabytes;
    EXPECT_EQ(Mgr().CanCacheSceneMax, size) << megabytes;
  }
}

TEST_F(SceneLoads, WeakDevicesHideTheLesserObjectsAndGetThePlainerFormNext) {
  const auto isWoodShown = [] { return bool(Scenes::Find("A.Wood(Clone)")); };
  SceneResource::Shared().NoLowModelScenes = {"C"};
  Enter(At("A"));
  Mgr().SetHideAddStaticPrefabs(true);
  // The first static object stays and the second is hidden.
  EXPECT_TRUE(Scenes::Find("A.Town(Clone)") && !isWoodShown());
  Mgr().SetHideAddStaticPrefabs(false);
  EXPECT_TRUE(isWoodShown());
  Mgr().SetHideAddStaticPrefabs(true);
  Enter(At("C"));
  // C is listed as having no plainer form, so it comes whole although hiding is still on.
  EXPECT_TRUE(Scenes::Find("C.Wood(Clone)"));

  SceneSetting engineScene = At("B");
  engineScene.useEngine = true;
  Enter(engineScene);
  // The objects are those of B_L, and no Sun stands, although the setting asks for the engine
  // scene.
  EXPECT_THAT(Standing(), ElementsAre("B", "B_L.Town(Clone)", "B_L.Wood(Clone)"));
  // Standing lists hidden objects too, whereas Find passes over them. So the wood is there, but
  // hidden.
  EXPECT_FALSE(Scenes::Find("B_L.Wood(Clone)"));
  // In its plainer form the scene has a light map, which an engine scene does without.
  EXPECT_EQ(SceneLook::Instance().lightmaps.size(), 1u);
}

TEST_F(SceneLoads, BatchWhatNeverMovesIfThereIsMemory) {
  SceneResource::Shared().SkipStaticBatchScenes = {"C"};
  const struct {
    const char* scene;
    int32_t cacheSize;
    bool isBatched;
  } cases[] = {{"A", 1, false}, {"B", 2, true}, {"C", 2, false}};
  // Batching needs room for two cached scenes. C has the room, but is on the list of those to
  // skip.
  for (const auto& [scene, cacheSize, isBatched] : cases) {
    SCOPED_TRACE(scene);
    Mgr().CanCacheSceneMax = cacheSize;
    Enter(At(scene));
    EXPECT_EQ(Scenes::Find(fmt::format("{}.Town(Clone)", scene))->isStatic, isBatched);
    EXPECT_FALSE(Scenes::Find(fmt::format("{}.Wood(Clone)", scene))->isStatic);
    const Ref<SceneObject> walls = Scenes::Find("Static");
    // A batched renderer carries the id of the object above it, under which the walls are joined.
    // Zero means no batch.
    EXPECT_EQ(Scenes::Find("Wall")->Get<MeshRenderer>()->staticBatch, isBatched ? walls->GetInstanceId() : 0);
  }
}

struct Stumbler : Entity {
  void OnEnterSpace() override { throw Error("stumbled"); }
};

TEST_F(SceneLoads, GoOnWhenSomethingIsMissingOrSomebodyFails) {
  TypeRegistry::Instance().Add<Stumbler, Entity>("Stumbler");
  // From here on an avatar is a Stumbler, which throws when it enters a space. It has to exist
  // before the load for its failure to fall into it.
  EntityMgr::Instance().RegisterEntityType("PlayerAvatar", TypeRegistry::Instance().Get("Stumbler"));
  EntityMgr::Instance().CreateClientEntity("PlayerAvatar", {});
  SceneSetting setting = At("None");
  setting.staticPrefabs = {"Scenes/A/A_p/Town.prefab", "Scenes/None.prefab"};
  setting.skybox.clear();
  // The callback notes the scene before it throws, so the test can tell that it was reached.
  Mgr().LoadScene(setting, Action<>::Unowned([this] {
                    heard = "None";
                    throw Error("on purpose");
                  }));
  Arrive();
  EXPECT_EQ(heard, "None");
  // One of the two static objects exists, and it has to come although the scene's own prefab and
  // the other one are missing.
  EXPECT_THAT(Standing(), ElementsAre("A.Town(Clone)"));
  EXPECT_THAT(TakeLog(), test::Lines("stumbled", "None_p/None.prefab", "Scenes/None.prefab",
                                     "None_p/0_light.png", "on purpose"));
  Enter(At("A"));
  EXPECT_EQ(heard, "NoneA");
  // The avatar fails again with each scene, but nothing else of the first load is left to disturb
  // this one.
  EXPECT_THAT(TakeLog(), test::Lines("stumbled"));
}

TEST_F(SceneLoads, CanLeaveTheOldSceneWhereItIs) {
  Enter(At("A"));
  SceneSetting setting = At("B");
  setting.destroyOldSceneObject = false;
  Enter(setting);
  // With the old objects kept, nothing of B appears, though its caller is told.
  EXPECT_THAT(Standing(), ElementsAre("A", "A.Town(Clone)", "A.Wood(Clone)"));

  // Puts C beside what stands, without taking A away.
  Mgr().CreateSceneResources(At("C"), Hear(At("C")));
  Arrive();
  EXPECT_EQ(heard, "ABC");
  EXPECT_THAT(Standing(),
              ElementsAre("A", "A.Town(Clone)", "A.Wood(Clone)", "C", "C.Town(Clone)", "C.Wood(Clone)"));
  EXPECT_THAT(TakeLog(), test::Lines("CreateSceneResources!!A"));
}

TEST_F(SceneLoads, ArePreparedOnlyWhereThereIsMemory) {
  const ObjectPool::Paths paths = At("A").GetAllResourceName(false);
  Mgr().CanCacheSceneMax = 1;
  Mgr().PreloadScene(At("A"), Hear(At("A")));
  // With room for one scene nothing is prepared, and the caller is told within the call.
  EXPECT_EQ(heard, "A");
  Mgr().CanCacheSceneMax = 3;
  Pool().GetResMappings =
      decltype(Pool().GetResMappings)::Unowned([](const auto&) { return ObjectPool::Paths{""}; });
  Mgr().PreloadScene(At("A"), Hear(At("A")));
  // Here there is room, but the mapping gives an empty path in place of the assets. Again the
  // caller is told at once, and the progress below stays at 0.
  EXPECT_EQ(heard, "AA");
  Finish();
  EXPECT_EQ(AssetStatus::GetLoadingProgress(paths), 0);

  Pool().GetResMappings = {};
  Mgr().PreloadScene(At("A"), Hear(At("A")));
  // Now there is something to load, so the caller has to wait until Finish.
  EXPECT_EQ(heard, "AA");
  Finish();
  EXPECT_EQ(heard, "AAA");
  EXPECT_EQ(AssetStatus::GetLoadingProgress(paths), 1);
  // Prepared assets are loaded but not held, so nobody has to give them back.
  EXPECT_THAT(Held(), IsEmpty());
}
}  // namespace
