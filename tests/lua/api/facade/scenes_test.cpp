#include "act/act_test.h"
#include "act/actor/act_actor.h"
#include "act/system/act_driver.h"
#include "audio/game_object_sound_manager.h"
#include "engine/core/world/vorn_world.h"
#include "foundation/system/system_config.h"
#include "lua/api/api_test.h"
#include "platform/animation/animator.h"
#include "platform/animation/legacy_animation.h"
#include "platform/core/clock.h"
#include "platform/physics/sphere_collider.h"
#include "platform/render/camera.h"
#include "resource/pool/asset_status.h"
#include "scene/path/find_path_manager.h"
#include "scene/path/safe_area_manager.h"
#include "support/assets_test.h"
#include "world/entity/game_object_pool_manager.h"

namespace {
using namespace platform;
using test::Lines;
using testing::ElementsAre, testing::SizeIs;

// The action system runs, and has the template of an effect, "spark". A camera far behind sees it.
struct LuaFacadeScenes : test::ApiTest {
  using Loader = act::ActTest::Loader;

  LuaFacadeScenes() {
    loader.templates["spark"] = SceneObject::CreateTemplate("spark");
    const Ref<SceneObject> eye = SceneObject::Create("eye");
    eye->GetTransform().SetPosition({0, 0, -100});
    eye->Add<Camera>()->isMain = true;
  }

  static Loader& MakeSystem() {
    const Ref<SceneObject> system = SceneObject::Create("system");
    system->Add<ACTDriver>();
    auto loader = std::make_unique<Loader>();
    Loader& kept = *loader;
    system->Add<ACTSystemDriver>()->ObjectPool->SetAssetLoader(std::move(loader));
    return kept;
  }

  static Ref<ACTActor> MakeModel(std::string_view name, Vector3 place = {}) {
    const Ref<SceneObject> model = SceneObject::Create(name);
    model->GetTransform().SetPosition(place);
    return ACTSystemDriver::actorManager().CreateActor(*model, 0);
  }

  Loader& loader = MakeSystem();
};

TEST_F(LuaFacadeScenes, AreSearchedForTheirRoots) {
  SceneObject::Create("Gate", SceneObject::Create("Old Camp"));
  Expect({
      {"return LuaFacade.GetSceneRootObject('Camp').name", "Old Camp"},
      {"return LuaFacade.GetSceneRootObject('camp')", "nil"},
      {"return LuaFacade.GetSceneRootObject('Gate')", "nil"},
      {"return LuaFacade.GetSceneRootObject('').name", "scripts"},
  });
}

TEST_F(LuaFacadeScenes, HaveTwoGrids) {
  SystemConfig::Instance().RuntimeResourcePath = SystemConfig::Instance().ResPath;
  const FindPathManager& paths = FindPathManager::GetInstance();
  const SafeAreaManager& safety = SafeAreaManager::GetInstance();
  Expect({{"LuaFacade.LoadBlockMap('1001')", ""}});
  EXPECT_TRUE(paths.blockMap() && safety.safeAreaMap());
  Expect({{"LuaFacade.LoadBlockMap('Moon')", ""}});
  EXPECT_TRUE(paths.blockMap() && !safety.safeAreaMap());
  EXPECT_THAT(TakeLog(), Lines("Moon"));
}

TEST_F(LuaFacadeScenes, HaveObjectsThatScriptsAnimate) {
  const Ref<LegacyAnimation> flag = SceneObject::Create("flag")->Add<LegacyAnimation>();
  const Ref<Animator> gate = SceneObject::Create("gate")->Add<Animator>();
  gate->SetController(
      AnimatorController::FromDescription({"gate", {{.name = "open"}}, {{"Direction", ParameterKind::Int}}}));
  flag->SetEnabled(false);
  gate->SetEnabled(false);
  SceneObject::Create("stone");
  Expect({
      {"LuaFacade.SceneObjAniPlay('flag', 1)", ""},
      {"LuaFacade.SceneObjAniPlay('gate', -1)", ""},
      {"LuaFacade.SceneObjAniPlay('stone', 1)", "case:1: stone has no animation"},
      {"LuaFacade.SceneObjAniPlay('ghost', 1)", ""},
  });
  EXPECT_TRUE(flag->IsEnabled() && gate->IsEnabled());
  EXPECT_EQ(gate->GetInteger("Direction"), -1);
  EXPECT_THAT(TakeLog(), Lines("ghost"));
}

TEST_F(LuaFacadeScenes, ShowEffectsAndSlowDown) {
  Expect({{"fx = LuaFacade.PlayFX('spark', {x=1, y=2, z=3}, {x=0, y=90, z=0}, 0.5) return fx > 0", "true"}});
  const Ref<SceneObject> spark = loader.made.at(0);
  EXPECT_EQ(spark->GetTransform().GetPosition(), Vector3(1, 2, 3));
  EXPECT_EQ(spark->GetTransform().GetEulerAngles(), Vector3(0, 90, 0));
  EXPECT_TRUE(spark->IsActiveInTree());
  Step(FrameSeconds, 7);
  EXPECT_FALSE(spark->IsActiveInTree());

  Run("fx = LuaFacade.PlayFX('spark', {x=0, y=0, z=0}, {x=0, y=0, z=0}, -1)");
  EXPECT_TRUE(spark->IsActiveInTree());
  Run("LuaFacade.StopFX(fx)");
  EXPECT_FALSE(spark->IsActiveInTree());

  Run("LuaFacade.KeepTimeScale(0.5, 0.25)");
  EXPECT_EQ(Clock::TimeScale(), 0.5f);
  Step(FrameSeconds, 4);
  EXPECT_EQ(Clock::TimeScale(), 1);
}

// An effect that ends goes to the pool of objects, so that must be emptied last.
TEST_F(LuaFacadeScenes, LeaveNothingInThePoolsToTheNextOne) {
  using test::AssetsTest;
  AssetsTest::Put("horn.u", BundleWriter().Add("Horn", "sound", R"({"length": 1})"));
  AssetsTest::Start({{"horn.u"}}, {{"Sound/Horn.ogg", {"horn.u"}}});
  Run("SceneMgr.CanCacheSceneMax = 0 setting = LoadSceneSetting.New()");  // so nothing is loaded

  constexpr std::pair<const char*, bool> Cases[] = {
      {"ClearCacheBeforeLoading()", true},
      {"LoadScene(setting, function() Record('loaded') end)", true},
      {"PreloadScene(setting, function() Record('preloaded') end)", false},
  };
  for (const auto& [call, clears] : Cases) {
    const Ref<ACTActor> idle = MakeModel("wolf");
    GameObjectPoolManager::GetInstance().ReleaseActorGameObject(1, *idle);
    Run("LuaFacade.PlayFX('spark', {x=0, y=0, z=0}, {x=0, y=0, z=0}, -1)");
    const Ref<SceneObject> spark = loader.made.back();
    const Ref<AudioSource> source = SceneObject::Create("guard")->Add<AudioSource>();
    GameObjectSoundManager::Instance().Play(*source, source->GetOwner(), "Sound/Horn.ogg", 1, false);
    AssetsTest::Finish();
    EXPECT_THAT(AssetStatus::GetAssetReferenceCountDict(), SizeIs(1));

    EXPECT_EQ(Run(fmt::format("LuaFacade.{}", call)), "");
    EXPECT_EQ(!idle, clears) << call;
    EXPECT_EQ(!spark, clears) << call;
    EXPECT_EQ(AssetStatus::GetAssetReferenceCountDict().empty(), clears) << call;
  }
  EXPECT_THAT(TakeCalls(), ElementsAre("loaded()", "preloaded()"));
}

TEST_F(LuaFacadeScenes, HaveBoxesThatTellWhichCreaturesComeAndGo) {
  Expect({{R"(
    function CSCALL_CREATE_ENTITY(type, entity) return {entity = entity, OnEnterWorld = function() end} end
    function CSCALL_CREATE_LUA_BEHAVIOUR(class)
      made = Recorder(class, '__init__', 'Awake', 'OnEnable', 'Start', 'OnDisable', '__destroy__',
                      'OnEnterSpaceBox', 'OnExitSpaceBox')
      return made
    end
    LuaFacade.RegisterEntityType('Wolf', 'EntityCreature')
    LuaFacade.RegisterEntityType('Chest', 'EntityDropItems')
    LuaFacade.CreateEntity(7, 'Wolf', nil)
    LuaFacade.CreateEntity(8, 'Chest', nil)
    local box = LuaFacade.CreateSpaceBox('Camp', 'fence', {x=0, y=0, z=0}, {x=2, y=2, z=8}, {x=0, y=90, z=0})
    return box == made, LuaFacade.GetSceneRootObject('fence').layer)",
           fmt::format("true {}", Layers::NumberOf("SpaceAction"))}});
  const Ref<ACTActor> wolf = MakeModel("wolf"), chest = MakeModel("chest"), stray = MakeModel("stray");
  wolf->owner = *VornWorld::GetEntity(7);
  chest->owner = *VornWorld::GetEntity(8);
  const Ref<SceneObject> stone = SceneObject::Create("stone");
  stone->Add<SphereCollider>();

  const auto moveTo = [&](float x) {
    for (SceneObject* visitor : {&wolf->GetOwner(), &chest->GetOwner(), &stray->GetOwner(), stone.Get()})
      visitor->GetTransform().SetPosition({x, 0, 0});
    Step();
  };
  moveTo(9);
  EXPECT_THAT(TakeCalls(),
              ElementsAre("Camp:__init__(LuaBehaviour)", "Camp:Awake()", "Camp:OnEnable()", "Camp:Start()"));
  for (const float x : {3.0f, 2.0f, 6.0f}) moveTo(x);
  EXPECT_THAT(TakeCalls(), ElementsAre("Camp:OnEnterSpaceBox(7)", "Camp:OnExitSpaceBox(7)"));
  Run("LuaFacade.Destroy(LuaFacade.GetSceneRootObject('fence'))");
  Step();
  EXPECT_THAT(TakeCalls(), ElementsAre("Camp:OnDisable()", "Camp:__destroy__()"));
}
}  // namespace
