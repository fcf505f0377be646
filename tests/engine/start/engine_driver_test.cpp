#include "engine/start/world/engine_driver.h"

#include "engine/start/start_up_test.h"
#include "engine/start/world/resource_manifests.h"
#include "foundation/events/event_dispatcher.h"
#include "foundation/system/system_config.h"
#include "loader/files/file_access_manager.h"
#include "net/proxy/local_proxy.h"
#include "platform/core/waits.h"
#include "platform/files/files.h"
#include "platform/host/host.h"
#include "resource/pool/asset_manifest.h"
#include "resource/pool/object_pool.h"
#include "scene/loading/scene_resource.h"
#include "support/screens.h"
#include "support/zips.h"

namespace {
using namespace platform;
using test::MainScript;
using enum RuntimePlatform;
using testing::Contains, testing::ElementsAre, testing::HasSubstr, testing::IsEmpty, testing::Not;

class Connection final : public LocalProxy {
 public:
  void Process() override { calls += "p"; }
  void Update() override { calls += "u"; }
  void enableTimeout(bool state) override { calls += state ? "+" : "-"; }
  void Disconnect() override {
    packageIsClosed = FileAccessManager::LoadText(MainScript)->empty();
    calls += "d";
  }
  void Release() override { calls += "r"; }

  std::string calls;
  bool packageIsClosed = false;
};

class EngineDrivers : public test::StartUpTest {
 protected:
  ~EngineDrivers() override { EXPECT_THAT(TakeLog(), IsEmpty()); }

  std::string ManifestPath() const { return DataFolder() / "RuntimeResource/Resources/_resources.mk"; }

  Connection connection;
};

TEST_F(EngineDrivers, ReadTheManifestsOfTheirRoadAndThenMakeTheClient) {
  struct Case {
    RuntimePlatform platform;
    bool releaseMode;
    const char* cfg;
    std::vector<std::string> lines;  // in this order
    std::string_view absent;
    bool isCopied = false;
  };
  Files::Write(ContentPath("StreamingAssets/Resources/_assets.mk.zip"),
               test::ZipOf({{"_assets.mk", "a.u\r\na.u\n\n b.u \n"}}));
  const char* const reskinned = "<Sockpuppet>1</Sockpuppet><VestSetting>{}</VestSetting>";
  // clang-format off
  const Case cases[] = {
      {Android, true, "",
       {"VornWorld.Init cost", "LoadWwwAndUnzip mk: ", "成功", "RuntimeResource/Resources/_resources.mk [OK] bytes",
        "StreamingAssets/Resources/_externals.mk [OK]", "[[发布模式]] assetRootPath", "OnInitObjectPool cost", "LoadAssetsInfo: 2"},
       "_nickname", true},
      {IPhone, true, reskinned,
       {"LoadWwwAndUnzip NICKNAME_MK", "Resources/_nickname.mk [OK]", "_singlesprite.mk.zip [OK]", "_resources.mk [OK]", "LoadAssetsInfo"},
       "失败", true},
      {Android, true, "<IsRunInMemory>1</IsRunInMemory><Sockpuppet>1</Sockpuppet>", {}, "_resources"},  // logs nothing
      {WindowsPlayer, true, "", {"[[开发模式下--发布模式]]", "StreamingAssets/Resources/_resources.mk [OK]"}, "LoadWwwAndUnzip"},
      {MacEditor, false, reskinned, {"[开发模式] 加载:", "files/Resources/_resources.mk", "[开发模式] assetRootPath:"}, "_nickname"},
  };
  // clang-format on
  for (const Case& row : cases) {
    SCOPED_TRACE(testing::PrintToString(row.lines));
    SetMode(row.releaseMode, true);
    SetCfg(row.cfg);
    RestartEmpty(row.platform);
    SystemConfig::Instance().DllPath = ContentPath("libraries/");  // a player reads no editor setting
    BootWithEngine();
    ASSERT_TRUE(RunUntil(IsGameRunning));
    Run(2);  // the list of files comes late

    const std::vector<std::string> log = TakeInfo();
    auto next = log.begin();
    for (const std::string& words : row.lines) {
      next = std::find_if(next, log.end(), testing::Matches(HasSubstr(words)));
      ASSERT_NE(next, log.end()) << words;
    }
    EXPECT_THAT(log, Not(Contains(HasSubstr(row.absent))));
    EXPECT_TRUE(AssetManifest::Instance().CheckAssetExists("Scenery/Tent.prefab"));
    EXPECT_TRUE(ObjectPool::Instance().GetJson);
    EXPECT_EQ(Files::Exists(ManifestPath()), row.isCopied);
    EXPECT_THAT(TakeLog(), IsEmpty());
  }
}

TEST_F(EngineDrivers, TakeTheSwitchesOfThePoolFromTheCfg) {
  struct Case {
    const char* cfg;
    bool isWww, isAsync;
    std::string code;
    std::set<std::string> unbatched, highModels;
  };
  const Case cases[] = {
      {"", false, true, "", {}, {}},
      {"<IsWWWLoad>1</IsWWWLoad><IsAsyncLoad>0</IsAsyncLoad><SockpuppetCode>3,-5</SockpuppetCode>"
       "<SkipStaticBatchScenes>camp,lake</SkipStaticBatchScenes><NoLowModelScenes>town</NoLowModelScenes>",
       true,
       false,
       "3,-5",
       {"camp", "lake"},
       {"town"}},
      {"<IsWWWLoad>true</IsWWWLoad><IsAsyncLoad>1</IsAsyncLoad>", false, true, "", {}, {}},
  };
  for (const Case& row : cases) {
    SetCfg(row.cfg);
    RestartEmpty(Android);
    BootWithEngine();
    ASSERT_TRUE(RunUntil(IsGameRunning));
    const ObjectPool& pool = ObjectPool::Instance();
    EXPECT_EQ(std::tie(pool.IsWWW, pool.IsAsnycLoad, pool.SockpuppetCode),
              std::tie(row.isWww, row.isAsync, row.code));
    EXPECT_EQ(SceneResource::Shared().SkipStaticBatchScenes, row.unbatched);
    EXPECT_EQ(SceneResource::Shared().NoLowModelScenes, row.highModels);
  }
}

TEST_F(EngineDrivers, PauseHalfASecondAfterACopyAndNotWithoutOne) {
  BootWithEngine();
  ASSERT_TRUE(RunUntil([&] { return Files::Exists(ManifestPath()); }));
  EXPECT_FALSE(RunUntil(IsGameRunning, 0.5));
  EXPECT_TRUE(RunUntil(IsGameRunning, 0.5));

  Restart();
  BootWithEngine();
  ASSERT_TRUE(RunUntil([] { return bool(EngineDriver::Instance()); }));
  EXPECT_TRUE(RunUntil(IsGameRunning, 0.5));
}

TEST_F(EngineDrivers, EndStartUpWhereTheyCannotGoOn) {
  struct Case {
    std::vector<std::string> missing;  // in the folder of the shipped manifests
    const char* cfg;
    std::vector<std::string> problems;
    bool hasDefinitions = true;
    bool goesOn = false;
  };
  const std::string definitions = "the list of entity types is missing";
  const Case cases[] = {
      {{"_resources.mk", "_resources.mk.zip"},
       "",
       {"_resources.mk.zip[not found]", "_resources.mk[not found]", "_resources.mk[Fail]"}},
      {{"_resources.mk.zip"}, "<IsRunInMemory>1</IsRunInMemory>", {"_resources.mk.zip LoadBytes [Fail]"}},
      {{}, "", {definitions}, false},
      {{}, "<IsAsyncInvoke>1</IsAsyncInvoke>", {definitions}, false},
      {{"_externals.mk"}, "", {}, true, true},
      {{"_assets.mk.zip"}, "", {"_assets.mk.zip LoadBytes [Fail]"}, true, true},
  };
  const std::string folder = ContentPath("StreamingAssets/Resources/");
  for (const Case& row : cases) {
    SCOPED_TRACE(testing::PrintToString(row.problems));
    for (const std::string& name : row.missing) Files::Rename(folder + name, ContentPath(name));
    SetMode(row.hasDefinitions, true);  // the runtime folder has no loose ones
    SetCfg(row.cfg);
    RestartEmpty(Android);
    BootWithEngine();
    EXPECT_EQ(RunUntil(IsGameRunning, 5), row.goesOn);
    Run(2);  // the list of files comes late
    EXPECT_FALSE(test::Dialog::IsShown());
    const std::vector<std::string> problems = TakeLog();
    ASSERT_EQ(problems.size(), row.problems.size()) << testing::PrintToString(problems);
    for (size_t index = 0; index < problems.size(); ++index)
      EXPECT_THAT(problems[index], HasSubstr(row.problems[index]));
    for (const std::string& name : row.missing) Files::Rename(ContentPath(name), folder + name);
  }
}

TEST_F(EngineDrivers, EndStartUpWithALineForADamagedManifest) {
  for (const char* text : {"no JSON", R"({"assetMemoryDict": {}})"}) {
    RestartEmpty(Android);
    Files::MakeFolders((DataFolder() / "RuntimeResource/Resources").string());
    Files::Write(ManifestPath(), text);
    BootWithEngine();
    EXPECT_FALSE(RunUntil(IsGameRunning, 5));
    EXPECT_THAT(TakeLog(), test::Lines("Resources/_resources.mk: "));
  }
}

TEST_F(EngineDrivers, PumpTheConnectionAndFollowPauses) {
  Boot();
  ASSERT_TRUE(RunUntil([] { return bool(EngineDriver::Instance()); }));
  ServerProxy::Switch(connection);
  int updates = 0;
  EngineDriver::Instance()->onUpdate = Action<>::Unowned([&] { ++updates; });
  Step(0, 2);
  Host::Pause();
  Step(0);
  Host::Resume();
  Step(0);
  EXPECT_EQ(connection.calls, "pupu-pu+pu");
  EXPECT_EQ(updates, 4);
}

TEST_F(EngineDrivers, CloseConnectionAndPackageBeforeOthersHearOfTheQuit) {
  // Made after the driver, as the client's components are.
  struct Late : Component {
    void OnQuit() override { *heard = connection->calls; }
    const Connection* connection = nullptr;
    std::string* heard = nullptr;
  };
  const std::pair<RuntimePlatform, std::string_view> cases[] = {{Android, "dr"}, {WindowsPlayer, ""}};
  for (const auto& [platform, calls] : cases) {
    SetCfg("<IsRunInMemory>1</IsRunInMemory>");  // only there a closed package has lost its entries
    RestartEmpty(platform);
    BootWithEngine();
    ASSERT_TRUE(RunUntil(IsGameRunning));
    ServerProxy::Switch(connection);
    std::string heard;
    const Ref<Late> late = SceneObject::Create("late")->Add<Late>();
    late->connection = &connection;
    late->heard = &heard;
    client.ShutDown();
    EXPECT_EQ(heard, calls);
    EXPECT_EQ(connection.packageIsClosed, !calls.empty());
    connection.calls.clear();
    connection.packageIsClosed = false;
  }
}

TEST_F(EngineDrivers, TurnMessagesOfTheHostIntoEvents) {
  Boot();
  ASSERT_TRUE(RunUntil([] { return bool(EngineDriver::Instance()); }));
  std::vector<std::string> heard;
  const char* const events[] = {"OnStartRecordOK", "OnStopRecordOK", "OnAstarEvent"};
  for (const std::string name : events) {
    EventDispatcher::AddEventListener(name, Action<std::string_view>::Unowned([&heard, name](auto result) {
                                        heard.push_back(fmt::format("{} {}", name, result));
                                      }));
    Host::SendMessage("Driver", name, "7");
  }
  for (const char* name : {"VoiceVolume", "StartTalk", "TalkError", "VoiceMessage", "EndTalk"})
    Host::SendMessage("Driver", name, "7");
  Step();
  EXPECT_THAT(heard, ElementsAre("OnStartRecordOK 7", "OnStopRecordOK 7", "OnAstarEvent 7"));
}

Routine<> LoadFromServer() { std::ignore = co_await engine::LoadResourcesMkAtWeb("web"); }

TEST_F(EngineDrivers, CanTakeTheManifestsFromTheServerAndMakeTheClientByMessage) {
  server.Put("/new/Bytes$_resources.mk.bytes.u",
             R"({"assetMemoryDict": {}, "assetDependenceDict": {"a": []}})");
  server.Put("/new/Bytes$_versions.mk.bytes.u", R"({"a.u": 7})");
  SetCfg("<RemoteResourcesUrl>${address}/new</RemoteResourcesUrl>");
  BootWithEngine();
  ASSERT_TRUE(RunUntil([] { return bool(EngineDriver::Instance()); }));
  EXPECT_FALSE(IsGameRunning());
  EngineDriver::Instance()->OnSyncLoadClient();
  EXPECT_TRUE(IsGameRunning());

  std::ignore = server.TakeRequests();
  WallClock::Set(WallClock::Utc(std::chrono::milliseconds(1'700'000'000'012)), std::chrono::hours(8));
  const RoutineHandle loading = EngineDriver::Instance()->Start(LoadFromServer());
  ASSERT_TRUE(RunUntil([&] { return loading.IsDone(); }));
  EXPECT_THAT(AssetManifest::Instance().GetAssetPaths(), ElementsAre("a"));
  EXPECT_EQ(AssetManifest::Instance().GetVersion("a.u"), 7);
  std::vector<std::string> asked;
  for (const standin::RecordedRequest& request : server.TakeRequests())
    asked.push_back(request.path + "?" + request.query);
  EXPECT_THAT(asked, ElementsAre("/new/Bytes$_resources.mk.bytes.u?date=20231115061320012000",
                                 testing::StartsWith("/new/Bytes$_versions.mk.bytes.u?date=20231115")));
}
}  // namespace
