/*
 * Starts the client up to its Lua scripts and checks what the engine has prepared by then, what
 * the scripts are told, and what a pause releases. The sample's main script is replaced by a small
 * one that prints each call it hears, so calls from the engine can be read back from the info log.
 * A test writes its script before the boot, waits until the Lua driver exists, and only then looks
 * at calls, assets or effects. Pauses are followed by a step of no length, after which their
 * effect is checked.
 */
#include "engine/start/game/main.h"

#include <fmt/ranges.h>

#include <fstream>

#include "act/effects/act_visual_fx_manager.h"
#include "act/system/act_layer_utils.h"
#include "act/system/act_system_driver.h"
#include "combat/buff/buffer_manager.h"
#include "engine/core/entity/entity_mgr.h"
#include "engine/start/start_up_test.h"
#include "loader/video/video_mgr.h"
#include "lua/api/tools/inspecting_tool.h"
#include "lua/driver/lua_driver.h"
#include "platform/files/files.h"
#include "platform/host/host.h"
#include "platform/media/audio_listener.h"
#include "platform/physics/ignored_layer_pairs.h"
#include "platform/scene/layers.h"
#include "platform/types/type_registry.h"
#include "resource/loader/bundle_source.h"
#include "resource/pool/asset_status.h"
#include "resource/pool/object_pool.h"
#include "support/screens.h"
#include "view/camera/camera_manager.h"
#include "world/entity/entity_creature.h"

namespace {
using namespace platform;
using enum RuntimePlatform;
using test::Lines;
using testing::Contains, testing::ElementsAre, testing::HasSubstr, testing::IsEmpty, testing::Not;

// Tells what the client calls.
constexpr std::string_view RecordingScript = R"(
for _, name in ipairs({"ON_INIT_VIDEO_END", "ON_SET_DEVICE_INFO", "ON_SET_IOS_DEVICE_INFO", "SET_CLINET_IP",
                       "SET_CLINET_MAC_ADDR", "ON_APPLICATION_PAUSE", "ON_APPLICATION_QUIT"}) do
  _G["CSCALL_" .. name] = function(...) print("script", name, ...) end
end
)";

class Mains : public test::StartUpTest {
 protected:
  ~Mains() override { EXPECT_THAT(TakeLog(), IsEmpty()); }

  // In place of the sample's main script.
  void BootWith(std::string_view script) {
    // Where phones, the Windows player and the editors look first.
    const std::string folders[] = {DataFolder() / "RuntimeResource/Lua", ContentPath("StreamingAssets/Lua"),
                                   ContentPath("files/data/lua")};
    for (const std::string& folder : folders) {
      Files::MakeFolders(folder);
      // The stream is a temporary and closes at the end of the statement, so the script is
      // complete on disk before the boot reads it.
      std::ofstream(folder + "/Main.lua") << script;
    }
    Boot();
  }
  static bool HasScripts() { return bool(LuaDriver::Instance()); }
  // What the recording script has heard.
  std::vector<std::string> TakeCalls() {
    // Lua's print puts tabs between its arguments, so a recorded call begins with "script" and a
    // tab. All other info lines are taken along and dropped; a test that needs them has to use
    // TakeInfo instead.
    std::vector<std::string> lines = TakeInfo();
    std::erase_if(lines, [](const std::string& line) { return !line.starts_with("script\t"); });
    return lines;
  }
};

TEST_F(Mains, TheMainScriptRunsAndHearsOfTheDevice) {
  BootWith(RecordingScript);
  ASSERT_TRUE(RunUntil(HasScripts));
  EXPECT_EQ(test::LoadingScreen::Tip(), "Preparing the login...");
  // The four values as print joins them. On Android the iOS call still comes, but with two empty
  // arguments, which is why its line ends in two bare tabs.
  const std::string device = "4096\tHeadless phone\tAndroid OS 9 / API-28\t0123456789abcdef0123456789abcdef";
  EXPECT_THAT(TakeCalls(),
              ElementsAre("script\tON_INIT_VIDEO_END", "script\tON_SET_DEVICE_INFO\t" + device,
                          "script\tON_SET_IOS_DEVICE_INFO\t\t", "script\tSET_CLINET_IP\t192.0.2.10",
                          "script\tSET_CLINET_MAC_ADDR\t02005E100001"));
  EXPECT_EQ(IgnoredLayerPairs::List().size(), 5u);
  EXPECT_EQ(ACTLayerUtils::Instance().Actor, Layers::NumberOf("Actor"));
}

TEST_F(Mains, EachPlatformAndModeTakesItsRoadToTheScripts) {
  const struct {
    RuntimePlatform platform;
    bool releaseMode;
    const char* line;
    bool isEditor = false;
  } cases[] = {
      {Android, true, "[Android发布模式][Main] 加载代码库[Start]"},
      {IPhone, true, "[Main] 正在初始化XmlData"},
      {WindowsPlayer, true, "[开发模式下--发布模式][Main] 加载代码库[Start]"},
      {MacEditor, false, "[IphoneTest模式][Main] 加载代码库[Start]", true},
  };
  SetCfg("<IsLogForSP>1</IsLogForSP><IsAsyncInvoke>1</IsAsyncInvoke>");
  // The editor row has to stay last: the code after the loop uses the log hook that only an editor
  // start sets.
  for (const auto& [platform, releaseMode, line, isEditor] : cases) {
    SCOPED_TRACE(line);
    SetMode(releaseMode, false);
    RestartEmpty(platform);
    BootWith(RecordingScript);
    ASSERT_TRUE(RunUntil(HasScripts));
    EXPECT_THAT(TakeInfo(), Contains(HasSubstr(line)));
    // IsLogForSP is on in every row, yet the hook and the inspecting component may appear in the
    // editor alone.
    EXPECT_EQ(bool(ObjectPool::Instance().WriteLog), isEditor);
    EXPECT_EQ(bool(LoaderDriver::Instance()->GetOwner().Get<BeInspectedBehaviour>()), isEditor);
  }
  ObjectPool::Instance().WriteLog("GUI/Panel.prefab");
  // The shutdown comes before the file is read, so that what was written is on disk by then.
  client.ShutDown();
  const std::string folder = DataFolder() / "RuntimeResource/LogForSP/";
  EXPECT_THAT(Files::Read(folder + Files::List(folder).at(0)),
              testing::Optional(HasSubstr("GUI/Panel.prefab")));
}

TEST_F(Mains, AConfigTableThatIsMissingEndsTheStartWithOneLine) {
  Files::Delete(ContentPath("files/data/pbufs/buff.pbuf"));
  // Without a package the loose files under the content folder are read, so deleting one there is
  // enough to make the table missing.
  SetMode(false, false);  // without a package
  // Once with the tables loaded in the plain way and once with asynchronous calls. Both ways must
  // end the start, and neither may log the failure twice.
  for (const char* cfg : {"", "<IsAsyncInvoke>1</IsAsyncInvoke>"}) {
    SetCfg(cfg);
    RestartEmpty(MacEditor);
    BootWith(RecordingScript);
    EXPECT_FALSE(RunUntil(HasScripts, 5));
    EXPECT_THAT(TakeLog(), Lines("config table buff: there is no file"));
  }
}

TEST_F(Mains, TheScriptsWaitForTheStartUpVideo) {
  SetCfg("<PlayStartVideo>1</PlayStartVideo>");
  BootWith(RecordingScript);
  ASSERT_TRUE(RunUntil([] { return LoaderDriver::Instance() && LoaderDriver::Instance()->pvCallback; }));
  EXPECT_FALSE(HasScripts());
  const SceneObject& driver = LoaderDriver::Instance()->GetOwner();
  const Ref<SceneObject> music = driver.FindChild("BgMusicSlot");
  EXPECT_FALSE(music->IsActive() || AudioListener::GetLive()) << "the video has a sound of its own";

  VideoMgr::Instance().Stop();
  // Stopping the video does not start the scripts within the same call; they come in a later step.
  EXPECT_FALSE(HasScripts());
  ASSERT_TRUE(RunUntil(HasScripts));
  EXPECT_TRUE(music->IsActive());
  EXPECT_EQ(AudioListener::GetLive(), driver.Get<AudioListener>());
  // A progress of 1 means that the login panel and both avatars were loaded completely while the
  // scripts were waiting.
  EXPECT_EQ(AssetStatus::GetLoadingProgress({"GUI/cn/Panel_Login/Panel_Login.prefab",
                                             "Characters/Avatar/101/101.prefab",
                                             "Characters/Avatar/102/102.prefab"}),
            1);
  const float ofScene = AssetStatus::GetLoadingProgress({"Scenes/1000/1000_p/1000.prefab"});
  EXPECT_TRUE(0 < ofScene && ofScene < 1) << "its textures come later";
  EXPECT_THAT(TakeCalls(), testing::SizeIs(5));
}

TEST_F(Mains, PausesFreeAllAssetsButThoseOfTheFirstScreens) {
  constexpr const char* Ground = "Scenes/1000/1000_p/1000.prefab";
  // The doubled braces come out as the single ones of a Lua table. The recording script is joined
  // on outside the format call, because its own braces would be read as fields.
  BootWith(std::string(RecordingScript) +
           fmt::format("LuaFacade.PreloadNeededResourcesEx() LuaFacade.PreloadAsset({{'{}'}}, nil)", Ground));
  ASSERT_TRUE(RunUntil(HasScripts));
  Run(1);
  const ObjectPool& pool = ObjectPool::Instance();
  EXPECT_TRUE(AssetStatus::IsActiveObject("Shader$Boss.u")) << "it is warm";
  EXPECT_TRUE(BundleSource::Instance().StreamingAssetsFilesInfo.contains("scenes$1000$1000_p$1000.prefab.u"));
  // The mapping must work both ways: the path gives a name, and the name gives the same path back.
  EXPECT_EQ(pool.GetResMappings({pool.GetResMapping(Ground)}), ObjectPool::Paths{Ground});

  const float whileItRan = AssetStatus::GetLoadingProgress({Ground});
  Host::Pause();
  Step(0);
  // The scene was preloaded but nothing uses it, so the pause may free it. The camera prefab
  // belongs to the first screens and has to stay fully loaded.
  EXPECT_LT(AssetStatus::GetLoadingProgress({Ground}), whileItRan);
  EXPECT_EQ(AssetStatus::GetLoadingProgress({CameraManager::GetInstance().MAIN_CAMERA_PREFAB}), 1);
}

TEST_F(Mains, PausesEndEffectsAndGiveBackWhatTheyAndSoundsHold) {
  BootWith(RecordingScript);
  ASSERT_TRUE(RunUntil(HasScripts));
  Run(1);
  // Taken after a second of running, so that the counts of the start itself have settled and the
  // comparison at the end can be exact.
  const auto before = AssetStatus::GetAssetReferenceCountDict();
  for (const float duration : {0.0f, -1.0f}) {  // the object of the first waits in its pool by then
    ACTVisualFXManager::GetInstance().PlayACTVisualFX("Fx/Caller/IceBurst.prefab", {}, {}, duration);
  }
  const Ref<AudioSource> source = SceneObject::Create("guard")->Add<AudioSource>();
  ACTSystemDriver::GetInstance()->SoundPlayer->Play(*source, "Assets/Resources/Sound/Slash.ogg", 1, false);
  ASSERT_TRUE(RunUntil([&] { return source->IsPlaying(); }));
  // Makes sure that effect and sound do hold their assets. Otherwise equal counts after the pause
  // would prove nothing.
  for (const char* held : {"IceBurst", "Slash"})
    EXPECT_THAT(AssetStatus::GetAssetReferenceCountDict(), Contains(testing::Key(HasSubstr(held))));

  Host::Pause();
  Step(0);
  EXPECT_EQ(AssetStatus::GetAssetReferenceCountDict(), before);
}

TEST_F(Mains, PausesLeaveBuffsInSight) {
  constexpr int32_t Stunned = 2001;
  // A Lua entity whose every field is print, so that whatever method the engine calls on it exists
  // and does no harm.
  constexpr const char* Deaf =
      "function CSCALL_CREATE_ENTITY() return setmetatable({}, {__index = function() return print end}) end";
  BootWith(fmt::format("{}{}", RecordingScript, Deaf));
  ASSERT_TRUE(RunUntil(HasScripts));
  EntityMgr& registry = EntityMgr::Instance();
  registry.RegisterEntityType("Dummy", TypeRegistry::Instance().Get("EntityCreature"));
  const auto dummy = Ref(registry.CreateClientEntity("Dummy", {})).As<EntityCreature>();
  dummy->SetActor(1);
  // The actor is delivered some steps after it is asked for, and the buff needs it to show its
  // effect.
  ASSERT_TRUE(RunUntil([&] { return bool(dummy->actor); }));
  dummy->AddBuffer(Stunned, BufferManager::WithoutEnd);
  Host::Pause();
  Step(0);
  // The pause ends effects played on their own, as the test above shows, but the one that belongs
  // to a lasting buff must still be alive.
  EXPECT_EQ(ACTVisualFXManager::GetInstance().CountLive(), 1u);
}

TEST_F(Mains, AScriptThatFailsIsLoggedWithItsPlaceAndCostsNoMoreThanItsCall) {
  const std::string failing = "function CSCALL_ON_INIT_VIDEO_END() error('no video') end\nerror('no login')";
  BootWith(std::string(RecordingScript) + failing);
  ASSERT_TRUE(RunUntil(HasScripts));
  EXPECT_THAT(TakeLog(), Lines("Main.lua:7: no login", "Main.lua:6: no video"));
  // Four calls instead of five: the failing function has replaced the recorder for the end of the
  // video, and the others still come.
  EXPECT_THAT(TakeCalls(), testing::SizeIs(4));
}

// Nobody needs `ParseJson`, and the panel of the fights brings the numbers.
TEST_F(Mains, EveryHookHasItsService) {
  BootWith(RecordingScript);
  ASSERT_TRUE(RunUntil(HasScripts));
  EXPECT_THAT(HookBase::ListUnset(),
              ElementsAre("AssetJsonBridge.ParseJson", "PerformaceManager.ShowDamageNumber"));
  // A pause and a shutdown follow, so that the log also covers hooks that are used only then.
  Host::Pause();
  Step(0);
  client.ShutDown();
  EXPECT_THAT(TakeLog(), IsEmpty());
}
}  // namespace
