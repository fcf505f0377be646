/*
 * Drives the action system through ACTSystemAdapter: first its start from record files, then
 * changes to characters that are already there. ActStart starts the system in the call or on
 * another thread and can exchange the record files for copies that a test may damage. SampleGuards
 * takes a pooled guard and swaps its animator controllers. Starts and swaps report through
 * callbacks, so the tests let frames pass with Settle, Step or Finish before they look at the
 * outcome.
 */
#include "act/system/act_system_adapter.h"

#include "act/actor/pooled_characters_test.h"
#include "act/actor/sound_notes.h"
#include "act/system/act_runtime_data.h"
#include "act/system/act_system_driver.h"
#include "act/system/act_time_scale_manager.h"
#include "config/lookups/global_params_helper.h"
#include "engine/core/entity/entity_mgr.h"
#include "engine/core/world/async_mgr.h"
#include "foundation/system/system_config.h"
#include "graphics/post/post_effect_handler_base.h"
#include "platform/core/clock.h"
#include "platform/core/display.h"
#include "platform/files/files.h"
#include "platform/scene/scene.h"
#include "platform/script/binding.h"
#include "proto/actdata/action_files.h"
#include "resource/shaders/shader_runtime_loader.h"
#include "support/data_path.h"
#include "support/game_test.h"

namespace act {
namespace {
using namespace platform;
using test::Lines, testing::HasSubstr;

// Starts the action system with the sample's records.
class ActStart : public test::GameTest {
 protected:
  // Reads the records on another thread, or in the call.
  static void Start(bool isAsync) {
    AsyncMgr::Instance().IsAsync = isAsync;
    bool isReady = false;
    Step(0);
    // The callback writes to a local variable, so it has to come before Start returns.
    ACTSystemAdapter::InitACTSystem(Action<>::Unowned([&] { isReady = true; }));
    // A read in the call has already reported here. A read on another thread must not have: its
    // report waits for the frames that follow.
    EXPECT_EQ(isReady, !isAsync);
    Settle();
    Step();
    EXPECT_TRUE(isReady);
  }
  // From now on the client reads copies of the loose files, which a test may change.
  static void CopyFiles() {
    std::string& root = SystemConfig::Instance().ResPath;
    // The exchange makes root, a reference into the config, name the folder of the copies, and
    // returns the former root as the source. The order matters, since both are used below.
    const std::string folder(proto::ActionDataFolder), source = std::exchange(root, test::DataPath("loose/"));
    Files::MakeFolders(root + folder);
    for (const std::string& name : Files::List(source + folder))
      Files::Write(root + folder + name, Files::Read(source + folder + name).value());
  }
};

TEST_F(ActStart, ReadsTheRecords) {
  for (const bool isAsync : {false, true}) {
    // Each way of reading gets a fresh game, so the second pass cannot find records left by the
    // first.
    Restart();
    Start(isAsync);
    EXPECT_EQ(ACTSystemAdapter::GetActorModelPath(1), "Characters/Avatar/101/101.prefab");
    EXPECT_TRUE(ACTRunTimeData::GetSkillData(1001));
    EXPECT_EQ(ACTSystemAdapter::GetVisualFXPath(1), "Fx/Guard/BladeWave.prefab");
    EXPECT_TRUE(ACTRunTimeData::GetEquipmentData(101));
    EXPECT_EQ(ACTSystemAdapter::GetActorModelPath(999), "");
    // The shortened path shows that the start has given the pool a loader that cuts off
    // "Assets/Resources/".
    EXPECT_EQ(ACTSystemDriver::GetInstance()->ObjectPool->assetLoader().GetResMapping("Assets/Resources/a"),
              "a");
  }
}

TEST_F(ActStart, TheSystemRunsOnWhileScenesChange) {
  // These values differ from those that the start sets, so the checks below show that it really
  // sets them.
  Display::Instance().targetFrameRate = 60;
  Display::Instance().verticalSyncCount = 1;
  Start(false);
  EXPECT_EQ(Display::Instance().targetFrameRate, 30);
  EXPECT_EQ(Display::Instance().verticalSyncCount, 0);
  EXPECT_TRUE(ShaderRuntime::Instance().loader);
  EXPECT_TRUE(PostEffectHandlerBase::Instance());

  Scenes::Unload(Scenes::Active());
  // A hold of 0 seconds is ended by a later frame of the system. The scale is back at 1 only if
  // the driver still gets its frames after the scene has gone.
  ACTTimeScaleManager::GetInstance().KeepTimeScale(0.5f, 0);
  Step(2);
  EXPECT_EQ(Clock::TimeScale(), 1);
  EXPECT_TRUE(ACTSystemDriver::GetInstance());
}

TEST_F(ActStart, ADamagedFileCostsItsRecordsAndThoseAfterIt) {
  for (const bool isAsync : {false, true}) {
    Restart();
    CopyFiles();
    const std::string path = SystemConfig::Instance().ResPath + "data/pbufs/ACTDataVisualFX.pbuf";
    const std::string bytes = Files::Read(path).value();
    // One missing byte at the end is enough to make the whole file unreadable.
    Files::Write(path, bytes.substr(0, bytes.size() - 1));
    Start(isAsync);
    EXPECT_THAT(TakeLog(), Lines("cannot read the action data of ACTDataVisualFX.pbuf"));
    // Actors and skills are read before the damaged file and remain. The effects in it and the
    // equipment after it are lost, but the start still reports that it is ready.
    EXPECT_TRUE(ACTRunTimeData::GetActorData(1) && ACTRunTimeData::GetSkillData(1001));
    EXPECT_FALSE(ACTRunTimeData::GetEquipmentData(101));
    EXPECT_EQ(ACTSystemAdapter::GetVisualFXPath(1), "");
    // The log was emptied above, so this line comes from the lookup of the effect's path.
    EXPECT_THAT(TakeLog(), Lines("VisualFXid =1"));
  }
}

TEST_F(ActStart, AReleaseReadsThePackage) {
  // This table is read first, since there is no real package from which it could come later.
  global_params_helper::GetListFloat(GlobalParamId::default_camera_h_rotate_params);
  SystemConfig& config = SystemConfig::Instance();
  config.ReleaseMode = true;
  config.IsUseFileSystem = false;
  CopyFiles();
  // This has to follow CopyFiles, which sets the path used here.
  config.RuntimeResourcePath = config.ResPath;
  Files::Delete(config.ResPath + "data/pbufs/ACTDataSkill.pbuf");
  Start(false);
  EXPECT_THAT(TakeInfo(), testing::IsSupersetOf({HasSubstr("正在初始化pbuf"),
                                                 HasSubstr("pbuf文件:data/pbufs/ACTDataSkill.pbuf,找不到")}));
  // Unlike a damaged file, a missing one is named as missing. Start has already checked that the
  // system became ready all the same.
  EXPECT_THAT(TakeLog(), Lines("ACTDataSkill.pbuf: the file is missing"));
  EXPECT_TRUE(ACTRunTimeData::GetActorData(1));
}

TEST_F(ActStart, TheCfgSetsTheHeightOfTheCameraSlot) {
  // Both an empty value and one that is no number leave the height at 1.5.
  const std::pair<std::string, float> cases[] = {{"", 1.5f}, {"2.5", 2.5f}, {"high", 1.5f}};
  for (const auto& [value, height] : cases) {
    Restart();
    SystemConfig::Instance().CfgNodeData.Set("CameraSlotHight", value);
    Start(false);
    EXPECT_EQ(ACTBoneController::Shared().CameraSlotHight, height);
  }
}

// A guard of the sample, and its controllers.
class SampleGuards : public PooledCharactersTest {
 protected:
  Action<> Count() {
    return Action<>::Unowned([this] { ++answers; });
  }
  // Compares the assets, since controllers have no names.
  bool Plays(std::string_view controller) const {
    const Ref<Object> asset = Get(fmt::format("Controllers/{}.controller", controller));
    // Without the test for asset, a controller that failed to load would match an animator that
    // has none.
    return asset && guard->animationController->GetAnimator()->GetController() == asset;
  }

  const Ref<ACTActor> guard = Take(Guard);
  int answers = 0;
};

TEST_F(SampleGuards, TakeOtherControllersAndTellOnceTheyHaveThem) {
  using Adapter = ACTSystemAdapter;
  // This call takes the path of a controller in place of a number, so the number is dropped to
  // make it fit the table.
  const auto transform = [](Ref<ACTActor> actor, bool packUpWeapon, int32_t, const Action<>& callBack) {
    Adapter::SetTransformActorCityState(actor, packUpWeapon, "Controllers/Wolf.controller", callBack);
  };
  const struct {
    std::function<void(Ref<ACTActor>, bool, int32_t, const Action<>&)> swap;
    std::string_view controller;
    int32_t action;
  } cases[] = {{Adapter::SetUIActorController, "CallerUI", 0},
               {Adapter::SetCreateActorController, "CallerCreate", 0},
               {Adapter::SetActorCityState, "CallerCombat", 42},
               {transform, "Wolf", 42}};
  bool isPackedUp = false;
  for (const auto& [swap, controller, action] : cases) {
    SCOPED_TRACE(controller);
    Step(FrameSeconds, 9);
    // The value alternates from case to case, so each swap has to change what the one before it
    // left.
    isPackedUp = !isPackedUp;
    answers = 0;
    swap(guard, isPackedUp, 3, Count());
    // The weapon state changes in the call, while the answer waits for the controller.
    EXPECT_EQ(guard->equipController->IsPackedUp(), isPackedUp);
    EXPECT_EQ(answers, 0);
    // The limit of 99 frames makes a swap that never answers fail instead of hanging the test.
    for (int frame = 0; frame < 99 && answers == 0; ++frame) {
      Settle();
      Step(0.01);
    }
    EXPECT_EQ(answers, 1);
    Step(0.01);
    EXPECT_EQ(guard->animationController->GetAnimator()->GetInteger("Action"), action);
    EXPECT_TRUE(Plays(controller));
  }
}

TEST_F(SampleGuards, AreSilentOnceNobodyIsThere) {
  // The count is checked once at the end, so it covers a null actor, an actor on a bare object, an
  // asker that is gone and a guard that is destroyed.
  const auto swap = [&](Ref<ACTActor> actor) {
    ACTSystemAdapter::SetActorCityState(actor, false, 1, Count());
    ACTSystemAdapter::SetUIActorController(actor, false, 1, Count());
  };
  swap(nullptr);
  swap(ACTSystemDriver::actorManager().CreateActor(*SceneObject::Create("stone"), 0));

  const Ref<SceneObject> asker = SceneObject::Create("asker");
  // The callback belongs to asker and falls silent with it, but the swap itself still has to be
  // completed.
  ACTSystemAdapter::SetActorCityState(guard, false, 3, Action<>::Of(asker, [this] { ++answers; }));
  Destroy(asker);
  Finish();
  EXPECT_TRUE(Plays("CallerCombat"));

  // The guard is destroyed while both swaps are under way, so their results arrive for an actor
  // that is gone.
  swap(guard);
  Destroy(Ref(guard->GetOwner()));
  Finish();
  EXPECT_EQ(answers, 0);
}

TEST_F(SampleGuards, PassOverParametersThatAControllerLacks) {
  ACTAnimationController& acts = *guard->animationController;
  const auto swap = [&](std::string_view path) {
    ACTSystemAdapter::SetTransformActorCityState(guard, false, path, Count());
    Finish();
  };
  // Moving by (0, 0, 2) gives the speed of 2 that has to outlast both swaps.
  guard->actorController->Move({0, 0, 2});
  Step();
  swap("Controllers/Wing.controller");
  // These calls go to a controller that lacks parameters they use. They must leave it in its own
  // state and not disturb the kept speed.
  guard->actorController->Jump(5, 0);
  acts.PlayAction(11);
  acts.CrashWall();
  acts.ChangeReadyDamagedState(true);
  acts.ReturnReady();
  Step(0.1, 3);
  EXPECT_TRUE(acts.IsInState("flap"));
  EXPECT_EQ(acts.GetSpeed(), 2);

  swap("Controllers/GuardCity.controller");
  // The kept speed has to be written to the animator again after the swap, not just remembered by
  // the animation controller.
  EXPECT_EQ(acts.GetAnimator()->GetFloat("Speed"), 2);
  EXPECT_EQ(answers, 2);
}

TEST_F(SampleGuards, StandInTheWaterOfThePond) {
  SoundNotes& notes = SoundNotes::Install();
  guard->footStep->canUse = true;
  const Ref<SceneObject> land = GetInstance("Scenes/1000/1000_p/1000.prefab");
  ASSERT_TRUE(land);
  // With the land at the origin, the places below can be given in its own coordinates.
  land->GetTransform().SetPosition({});
  // The first two places are in the water and the last is on dry ground, so the edge of the pond
  // lies between x = -16.5 and x = -14.
  const std::pair<Vector3, const char*> cases[] = {
      {{-20, 0, 2}, "/StepWater.ogg"}, {{-16.5f, 0, 2}, "/StepWater.ogg"}, {{-14, 0, 2}, "/Step.ogg"}};
  for (const auto& [place, sound] : cases) {
    guard->SetPosition(place);
    guard->ToGround();
    guard->footStep->OnFootEvent();
    EXPECT_THAT(notes.Take(), Lines(sound));
  }
}

TEST_F(ActStart, KnowsWhomACharacterBelongsTo) {
  struct Owner final : Object, IACTActorOwner {
    uint32_t GetActorOwnerID() const override { return 2; }
    bool IsPlayer() const override { return false; }
  };
  const auto owner = std::make_unique<Owner>();
  const Ref<ACTActor> actor = SceneObject::Create("rat")->Add<ACTActor>();
  EXPECT_FALSE(ACTSystemAdapter::GetOwner(nullptr) || ACTSystemAdapter::GetOwner(actor));
  actor->owner = *owner;
  // The owner gives the ID 2, but there is no entity with that ID yet. The same lookup succeeds
  // once the entity has been created.
  EXPECT_FALSE(ACTSystemAdapter::GetOwner(actor));
  EntityMgr& registry = EntityMgr::Instance();
  registry.RegisterDefaultEntityType(TypeRegistry::Instance().Get("Entity"));
  const Ref<Entity> rat = registry.CreateEntity(2, "Monster", {});
  EXPECT_EQ(ACTSystemAdapter::GetOwner(actor), rat);
}
}  // namespace
}  // namespace act
