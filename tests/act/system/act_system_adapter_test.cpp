#include "act/system/act_system_adapter.h"

#include "act/actor/act_bone_controller.h"
#include "act/system/act_runtime_data.h"
#include "act/system/act_system_driver.h"
#include "act/system/act_time_scale_manager.h"
#include "config/lookups/global_params_helper.h"
#include "engine/core/world/async_mgr.h"
#include "foundation/system/system_config.h"
#include "platform/core/clock.h"
#include "platform/core/display.h"
#include "platform/files/files.h"
#include "platform/scene/scene.h"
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
  // Beside the frames, or inside the call.
  static void Start(bool isAsync) {
    AsyncMgr::Instance().IsAsync = isAsync;
    bool isReady = false;
    Step(0);
    ACTSystemAdapter::InitACTSystem(Action<>::Unowned([&] { isReady = true; }));
    EXPECT_EQ(isReady, !isAsync);
    Settle();
    Step();
    EXPECT_TRUE(isReady);
  }
  // From now on the loose files are copies, in the data folder.
  static void CopyFiles() {
    std::string& root = SystemConfig::Instance().ResPath;
    const std::string folder(proto::ActionDataFolder), source = std::exchange(root, test::DataPath("loose/"));
    Files::MakeFolders(root + folder);
    for (const std::string& name : Files::List(source + folder))
      Files::Write(root + folder + name, Files::Read(source + folder + name).value());
  }
  // The loggers' lines come after the engine's.
  static auto AlsoMissesPostEffects(std::string_view line) {
    return testing::UnorderedElementsAre(HasSubstr(std::string(line)),
                                         "not built yet: PostEffectHandler.Instance");
  }
};

TEST_F(ActStart, ReadsTheRecords) {
  for (const bool isAsync : {false, true}) {
    Restart();
    Start(isAsync);
    EXPECT_EQ(ACTSystemAdapter::GetActorModelPath(1), "Characters/Avatar/101/101.prefab");
    EXPECT_TRUE(ACTRunTimeData::GetSkillData(1001));
    EXPECT_EQ(ACTSystemAdapter::GetVisualFXPath(1), "Fx/Guard/BladeWave.prefab");
    EXPECT_TRUE(ACTRunTimeData::GetEquipmentData(101));
    EXPECT_EQ(ACTSystemAdapter::GetActorModelPath(999), "");
    EXPECT_EQ(ACTSystemDriver::GetInstance()->ObjectPool->assetLoader().GetResMapping("Assets/Resources/a"),
              "a");
    EXPECT_THAT(TakeLog(), Lines("not built yet: PostEffectHandler.Instance"));
  }
}

TEST_F(ActStart, TheSystemRunsOnWhileScenesChange) {
  Display::Instance().targetFrameRate = 60;
  Display::Instance().verticalSyncCount = 1;
  Start(false);
  EXPECT_EQ(Display::Instance().targetFrameRate, 30);
  EXPECT_EQ(Display::Instance().verticalSyncCount, 0);
  EXPECT_TRUE(ShaderRuntime::Instance().loader);

  Scenes::Unload(Scenes::Active());
  ACTTimeScaleManager::GetInstance().KeepTimeScale(0.5f, 0);
  Step(2);
  EXPECT_EQ(Clock::TimeScale(), 1);
  EXPECT_TRUE(ACTSystemDriver::GetInstance());
  TakeLog();
}

TEST_F(ActStart, ADamagedFileCostsItsRecordsAndThoseAfterIt) {
  for (const bool isAsync : {false, true}) {
    Restart();
    CopyFiles();
    const std::string path = SystemConfig::Instance().ResPath + "data/pbufs/ACTDataVisualFX.pbuf";
    const std::string bytes = Files::Read(path).value();
    Files::Write(path, bytes.substr(0, bytes.size() - 1));
    Start(isAsync);
    EXPECT_THAT(TakeLog(), AlsoMissesPostEffects("cannot read the action data of ACTDataVisualFX.pbuf"));
    EXPECT_TRUE(ACTRunTimeData::GetActorData(1) && ACTRunTimeData::GetSkillData(1001));
    EXPECT_FALSE(ACTRunTimeData::GetEquipmentData(101));
    EXPECT_EQ(ACTSystemAdapter::GetVisualFXPath(1), "");
    EXPECT_THAT(TakeLog(), Lines("VisualFXid =1"));
  }
}

TEST_F(ActStart, AReleaseReadsThePackage) {
  // The tables would need a real package, so this one is opened first.
  global_params_helper::GetListFloat(GlobalParamId::default_camera_h_rotate_params);
  SystemConfig& config = SystemConfig::Instance();
  config.ReleaseMode = true;
  config.IsUseFileSystem = false;
  CopyFiles();
  config.RuntimeResourcePath = config.ResPath;
  Files::Delete(config.ResPath + "data/pbufs/ACTDataSkill.pbuf");
  Start(false);
  EXPECT_THAT(TakeInfo(), testing::IsSupersetOf({HasSubstr("正在初始化pbuf"),
                                                 HasSubstr("pbuf文件:data/pbufs/ACTDataSkill.pbuf,找不到")}));
  EXPECT_THAT(TakeLog(), AlsoMissesPostEffects("ACTDataSkill.pbuf: the file is missing"));
  EXPECT_TRUE(ACTRunTimeData::GetActorData(1));
}

TEST_F(ActStart, TheCfgSetsTheHeightOfTheCameraSlot) {
  const std::pair<std::string, float> cases[] = {{"", 1.5f}, {"2.5", 2.5f}, {"high", 1.5f}};
  for (const auto& [value, height] : cases) {
    Restart();
    SystemConfig::Instance().CfgNodeData.Set("CameraSlotHight", value);
    Start(false);
    EXPECT_EQ(ACTBoneController::Shared().CameraSlotHight, height);
    TakeLog();
  }
}
}  // namespace
}  // namespace act
