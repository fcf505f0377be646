/*
 * Boots the client against a test server and follows its start from the configuration through
 * version check, package and libraries to the running game. A test first shapes the surroundings
 * (configuration text, mode, platform, server faults, changed content), then boots, then lets time
 * pass until a condition holds or the given seconds run out. The outcome is read from the log, the
 * dialogs, the recorded requests and the files left behind. Configuration and content have to be
 * changed before the boot that should see them, and expected log lines have to be taken before the
 * fixture goes.
 */
#include "engine/start/boot/loader_driver.h"

#include <fstream>

#include "engine/start/start_up_test.h"
#include "foundation/crypto/key_utils.h"
#include "foundation/files/file_utils.h"
#include "foundation/system/driver_host.h"
#include "foundation/text/a10001.h"
#include "foundation/text/text_utils.h"
#include "loader/files/file_access_manager.h"
#include "loader/package/pkg_file_utils.h"
#include "loader/package/vorn_file_system.h"
#include "loader/video/video_mgr.h"
#include "platform/core/application.h"
#include "platform/core/display.h"
#include "platform/files/files.h"
#include "platform/host/host_recorder.h"
#include "platform/script/binding.h"
#include "sdk/platform_sdk_mgr.h"
#include "standin/host/sdk_host.h"
#include "support/packages.h"
#include "support/patches.h"
#include "support/screens.h"
#include "support/zips.h"

namespace {
using namespace platform;
using enum RuntimePlatform;
using test::Dialog, test::Lines, test::LoadingScreen, test::MainScript;
using testing::Contains, testing::ElementsAre, testing::HasSubstr, testing::IsEmpty, testing::Not;

// The path on the test server at which answers are held back or made to fail. The SDK exit test
// spells the same path out in its own cfg text, so the two must change together.
constexpr std::string_view ChannelCfg = "/cfg/channel.xml";

class LoaderDrivers : public test::StartUpTest {
 protected:
  // Whatever a test has not taken from the log by now fails it. A test that provokes an error must
  // therefore take that line itself, and an unexpected error cannot pass unnoticed.
  ~LoaderDrivers() override { EXPECT_THAT(TakeLog(), IsEmpty()); }

  // The installed copy in the data folder, which the client writes itself. It is not the package
  // delivered under StreamingAssets, which other tests here change through ContentPath.
  std::string PackagePath() const { return DataFolder() / "RuntimeResource/first_pkg"; }
};

// Every row is a complete start on an emptied client. The expected texts are fragments, and other
// lines may stand between them; only their order counts.
TEST_F(LoaderDrivers, EachPlatformAndModeTakesItsRoadToTheClient) {
  struct Case {
    RuntimePlatform platform;
    bool releaseMode;
    bool checksVersion;
    std::vector<std::string> lines;  // in this order
    // Does not simply follow releaseMode: the MacEditor row runs without release mode and still
    // reads from the package, while the Android and WindowsPlayer rows without it read loose
    // files.
    bool usesPackage = true;
  };
  // clang-format off
  const Case cases[] = {
      {Android, true, false, {"[Android发布模式] 版本检查[Start]", "apk和pkg都没有可更新！", "Init VornFileSystem [OK]",
                              "[Android发布模式][LoadEngine]", "[Android发布模式][LoadClient] 加载主程序:GameMain.dll[Start]"}},
      {Android, false, false, {"[Android发布模式] 版本检查[Start]", "releaseMode:False", "[Android发布模式][LoadClient]"}, false},
      {IPhone, true, true, {"[IPhone发布模式] 版本检查[Start]", "[IPhone发布模式][LoadEngine]", "[IPhone发布模式][LoadClient]"}},
      {WindowsEditor, true, true, {"[IphoneTest模式] 版本检查开启状态:True", "apk和pkg都没有可更新！",
                                   "[IphoneTest模式][LoadEngine]", "[IphoneTest] 加载主程序"}},
      {MacEditor, false, true, {"[开发模式] 加载引擎库[Start]", "File not exist", "[IphoneTest模式][LoadEngine]"}},
      {WindowsPlayer, true, false, {"[开发模式下--发布模式] 版本检查开启状态:False", "[开发模式下--发布模式][LoadEngine]",
                                    "[开发模式下--发布模式][LoadClient]"}},
      {WindowsPlayer, false, true, {"[开发模式] 加载引擎库[Start]", "开发模式[LoadEngine] 加载引擎库[Start]",
                                    "[开发模式] 加载主程序代码库:"}, false},
  };
  // clang-format on
  for (const Case& row : cases) {
    SCOPED_TRACE(row.lines.front());
    SetMode(row.releaseMode, row.checksVersion);
    RestartEmpty(row.platform);
    SystemConfig::Instance().DllPath = ContentPath("libraries/");  // a player reads no editor setting
    BootWithGame();
    ASSERT_TRUE(RunUntil(IsGameRunning));

    const std::vector<std::string> log = TakeInfo();
    // The search goes on from the last match instead of the beginning, which is what checks the
    // order. The iterator stays on the matched line, so two neighbouring fragments may be met by
    // one and the same line.
    auto next = log.begin();
    for (const std::string& words : row.lines) {
      next = std::find_if(next, log.end(), testing::Matches(HasSubstr(words)));
      // ASSERT leaves the test here, so the next search never begins at the end of the log, and
      // the message names the fragment that was not found.
      ASSERT_NE(next, log.end()) << words;
    }
    // A file that lies beside the package but is not in it. With a package the loader must answer
    // with an empty text, which shows that it did not fall back to the folder; without one it
    // reads "loose".
    FileUtils::SaveText(SystemConfig::Instance().RuntimeResourcePath + "loose.lua", "loose");
    EXPECT_EQ(FileAccessManager::LoadText("loose.lua"), row.usesPackage ? "" : "loose");
    // This follows the mode and not the package: on the MacEditor row the package is in use, and
    // yet the main script is not found.
    EXPECT_EQ(FileAccessManager::IsFileExist(MainScript), row.releaseMode);
    // Taken in each round, so that a stray error is reported under the trace of its own row and
    // not at the end of the table.
    EXPECT_THAT(TakeLog(), IsEmpty());
  }
}

TEST_F(LoaderDrivers, OnAnyOtherPlatformStartUpEndsAfterTheConfiguration) {
  RestartAs(MacPlayer);
  BootWithGame();
  // A start that must not arrive can only be shown by waiting the full five seconds. The two
  // checks below then tell how far it came: the activation time is set, but no package was
  // installed.
  EXPECT_FALSE(RunUntil(IsGameRunning, 5));
  EXPECT_THAT(LoaderDriver::Instance()->activeTime, Not(IsEmpty()));
  EXPECT_FALSE(Files::Exists(PackagePath()));
}

TEST_F(LoaderDrivers, KeepTheDriverObjectAndItsTimersRunningForTheEngine) {
  struct Engine : Component {};
  // An empty component takes the place of the real engine driver. Nothing goes on after the
  // handover then, so percentage, tip and sleep setting are still those the loader left.
  TypeRegistry::Instance().Replace<Engine, Component>("EngineDriver");
  Boot();
  ASSERT_TRUE(RunUntil([] { return !Scenes::FindAll<Engine>().empty(); }));
  EXPECT_EQ(LoadingScreen::Percentage(), "25%");
  EXPECT_EQ(LoadingScreen::Tip(), "Loading the game...");
  EXPECT_TRUE(Display::Instance().neverSleep);

  bool isHandedOver = false;
  // The action refers to a local flag, so it has to run before the test returns. One step must be
  // enough for it.
  foundation::DriverHost::Invoke(Action<>::Unowned([&] { isHandedOver = true; }));
  Step();
  EXPECT_TRUE(isHandedOver);
  EXPECT_TRUE(Scenes::Find("Driver/TimerHeapDriver") && Scenes::Find("Driver/FrameTimerHeapDriver"));
}

TEST_F(LoaderDrivers, ChooseTheSdkByPlatformSwitchAndLanguage) {
  struct Case {
    RuntimePlatform platform;
    bool usesSdk;
    const char* language;
    const char* line;  // none if it is null
    // Expected type name of the live manager. The log line and the type are checked apart because
    // they can differ: the Korean Android row has a line of its own but keeps the default type
    // here.
    const char* manager = "PlatformSdkMgr";
  };
  const Case cases[] = {
      {Android, true, "cn", "添加AndroidSdkMgr[OK]", "AndroidSdkMgr"},
      {Android, true, "kr", "添加AndroidKoreaSdkMgr[OK]"},
      {Android, true, "us", "添加US AndroidSdkMgr[OK]", "AndroidUsSdkMgr"},
      {Android, false, "us", "添加PlatformSdkMgr[OK]"},
      {IPhone, true, "tw", "添加TW IOSSdkMgr[OK]"},
      {IPhone, true, "th", nullptr},
      {WindowsEditor, true, "cn", "添加PlatformSdkMgr[OK]"},
  };
  for (const Case& row : cases) {
    SCOPED_TRACE(fmt::format("{} {}", static_cast<int>(row.platform), row.language));
    // The :d turns the bool into 1 or 0; without it fmt would write true or false into the cfg.
    SetCfg(fmt::format("<IsUsePlatformSdk>{:d}</IsUsePlatformSdk><Language>{}</Language>", row.usesSdk,
                       row.language));
    RestartEmpty(row.platform);
    standin::SdkHost::Install();
    BootWithGame();
    ASSERT_TRUE(RunUntil(IsGameRunning));

    // A row without a line looks for the common ending "SdkMgr[OK]" and demands zero matches, so
    // for IPhone with "th" no manager at all may be reported. The other rows demand their line
    // exactly once.
    EXPECT_THAT(TakeInfo(), Contains(HasSubstr(row.line ? row.line : "SdkMgr[OK]")).Times(row.line ? 1 : 0));
    EXPECT_EQ(TypeRegistry::Instance().Of(*PlatformSdkMgr::Instance()).name, row.manager);
  }
}

// The cfg asks for the SDK, but no SdkHost is installed to answer. The failed calls cost two log
// lines and the game must run all the same.
TEST_F(LoaderDrivers, AHostWithoutTheSdkDoesNotEndStartUp) {
  SetCfg("<IsUsePlatformSdk>1</IsUsePlatformSdk>");
  BootWithGame();
  EXPECT_TRUE(RunUntil(IsGameRunning));
  EXPECT_THAT(TakeLog(), Lines("AndroidSdkMgr", "the ids of the SDK"));
}

TEST_F(LoaderDrivers, AChannelCfgThatIsDownIsAskedForAgainWithOneSdkAndOneVideo) {
  SetCfg("<PlayStartVideo>1</PlayStartVideo>");
  server.SetFault(ChannelCfg, {.status = 503});
  BootWithGame();
  ASSERT_TRUE(RunUntil(Dialog::IsShown));
  EXPECT_THAT(Dialog::Message(), HasSubstr("could not be reached"));
  EXPECT_THAT(TakeLog(), Lines("channel.xml is not fetched: The request failed: (503)"));

  // The server has to recover before the button is pressed, or the second attempt would meet the
  // 503 again.
  server.ClearFault(ChannelCfg);
  Dialog::Press("Try again");
  ASSERT_TRUE(RunUntil(IsGameRunning));
  EXPECT_THAT(SystemConfig::Instance().ServerUrl, testing::EndsWith("channel.xml"));
  EXPECT_EQ(Scenes::FindAll<PlatformSdkMgr>().size(), 1u);
  // No info lines were taken earlier in this test, so the count covers both attempts: the retry
  // must not play the video a second time, just as it must not add a second SDK manager.
  EXPECT_THAT(TakeInfo(), Contains(HasSubstr("[PlayPV]")).Times(1));
  EXPECT_FALSE(Application::Asked().quit);
}

TEST_F(LoaderDrivers, AResetBeforeTheVersionCheckEndsStartUp) {
  for (const int status : {0, 503}) {
    RestartEmpty(Android);
    // Holding the answer back freezes the start in the middle of its request, so that the reset
    // surely comes before the version check.
    server.HoldBack(ChannelCfg);
    BootWithGame();
    Run(6);
    LoadingScreen::PressReset();
    Dialog::Press("OK");
    // The outcome is chosen while the request still waits, and released after the reset. Whether
    // the late answer is good or a 503, it must neither revive the start nor replace the reset
    // message. The round with 0 logs nothing, hence the single line expected after the loop.
    server.SetFault(ChannelCfg, {.status = status});
    server.Release(ChannelCfg);
    EXPECT_FALSE(RunUntil(IsGameRunning, 3));
    EXPECT_THAT(Dialog::Message(), HasSubstr("have been reset"));
  }
  EXPECT_THAT(TakeLog(), Lines("(503)"));
}

TEST_F(LoaderDrivers, TheFailureDialogOutlastsTheResetButtonAndItsExitGoesToTheSdk) {
  standin::SdkHost::Install();
  SetCfg("<IsUsePlatformSdk>1</IsUsePlatformSdk><C1>${address}/cfg/channel.xml</C1>");
  server.SetFault(ChannelCfg, {.status = 404});
  BootWithGame();
  ASSERT_TRUE(RunUntil(Dialog::IsShown));
  EXPECT_THAT(TakeLog(), Lines("(404)"));
  Run(6);
  LoadingScreen::PressReset();
  // Exit is pressed without the OK that confirms a reset, so this works only if the failure dialog
  // is still the one on the screen.
  Dialog::Press("Exit");
  const std::vector<HostCall> calls = HostRecorder::Instance().TakeCalls();
  // Calling back() on an empty vector is undefined, so a missing call is compared as an empty text
  // and shows up as a plain failure.
  EXPECT_EQ(calls.empty() ? "" : calls.back().ToString(), "activity.restartGame()");
}

TEST_F(LoaderDrivers, ABrokenConfigurationShowsItsOwnMessageAndExitQuitsWithOrWithoutAnSdk) {
  EditContent("resources/VersionInfo.text", "ProgramVersion", "Other");
  // The second address lies under .invalid, a domain reserved never to resolve. The message must
  // still be about the unreadable configuration and not about a server out of reach.
  for (const char* cfg : {"<UseLocalCfg>1</UseLocalCfg>", "<C0>http://channel.invalid/</C0>"}) {
    SetCfg(cfg);
    RestartEmpty(Android);
    BootWithGame();
    ASSERT_TRUE(RunUntil(Dialog::IsShown));
    EXPECT_EQ(Dialog::Message(), "The client configuration could not be read.");
    EXPECT_THAT(TakeLog(), Lines("names no program version"));
    Dialog::Press("Exit");
    // Here Exit quits the application itself. In the test above, with the SDK in use, it ends in a
    // call to the host instead.
    EXPECT_TRUE(Application::Asked().quit);
  }
}

TEST_F(LoaderDrivers, TheEngineWaitsForTheVideoOnlyIfTheCfgSaysSo) {
  for (const bool waits : {true, false}) {
    SetCfg(fmt::format("<PlayStartVideo>1</PlayStartVideo><WaitStartVideo>{:d}</WaitStartVideo>", waits));
    RestartEmpty(Android);
    BootWithGame();
    // With waits true the five seconds pass without a game, so RunUntil returns false, which
    // equals !waits. With waits false the game runs while the video is still playing.
    EXPECT_EQ(RunUntil(IsGameRunning, 5), !waits);
    EXPECT_TRUE(LoaderDriver::Instance()->pvPlaying);
    VideoMgr::Instance().Stop();
    EXPECT_FALSE(LoaderDriver::Instance()->pvPlaying);
    // One second suffices in both rounds: either the game was running already, or the end of the
    // video lets the engine go on.
    EXPECT_TRUE(RunUntil(IsGameRunning, 1));
  }
}

TEST_F(LoaderDrivers, OnAndroid10NoVideoIsCopiedOutOfThePackage) {
  SetCfg("<PlayStartVideo>1</PlayStartVideo><WaitStartVideo>1</WaitStartVideo>");
  RestartEmpty(Android);
  Device::Instance().operatingSystem = "Android OS 10 / API-29";
  BootWithGame();
  // The cfg says that the engine waits for the video. A video that cannot be played must therefore
  // release that wait, or the game would never come.
  EXPECT_TRUE(RunUntil(IsGameRunning, 5));
  EXPECT_THAT(TakeLog(), Lines("[PlayPV Error]"));
}

TEST_F(LoaderDrivers, WhatWaitsForTheVideoDoesNotBeginWhenTheClientQuits) {
  SetCfg("<PlayStartVideo>1</PlayStartVideo><WaitStartVideo>1</WaitStartVideo>");
  BootWithGame();
  // A callback that is set means that something is waiting for the video. The instance is tested
  // first, because it does not exist in the first steps after the boot.
  ASSERT_TRUE(RunUntil([] { return LoaderDriver::Instance() && LoaderDriver::Instance()->pvCallback; }));
  LoaderDriver::Instance()->pvCallback = Action<>::Unowned([] { ADD_FAILURE(); });
  client.ShutDown();
}

TEST_F(LoaderDrivers, TheOperatorHearsOfTheStartAndOfAnUpdateOnceTheCfgNamesHim) {
  a10001::LoadLocal();  // the table names the patches
  test::OfferPatches(server, {{"1.3.0.5/data/a.lua", "a"}});
  SetCfg(
      "<UploadYunYingLogUrl>${address}/events/{0}/</UploadYunYingLogUrl>"
      "<UploadYunYingLogServer>7</UploadYunYingLogServer>");
  // A fixed clock makes the reported times predictable. It moves on while the client runs, so the
  // patterns below leave the last two digits open.
  WallClock::Set(WallClock::Utc(std::chrono::seconds(1'700'000'000)), std::chrono::hours(8));
  BootWithGame();
  ASSERT_TRUE(RunUntil(IsGameRunning));
  EXPECT_EQ(LoaderDriver::Instance()->activeTime, "1700000000");

  std::vector<std::string> events;
  for (const standin::RecordedRequest& request : server.TakeRequests()) {
    // With server 7, "/events/{0}/" becomes "/events/7/", and the rest of the path is the message.
    // The part before "log_type" is cut off, because it begins with values such as the ip that are
    // of no interest here.
    if (request.path.starts_with("/events/7/0|{\"ip\":"))
      events.push_back(request.path.substr(request.path.find("\"log_type\"")));
  }
  // Describes one update event; the start reports status 0 first and status 1 after it. In the
  // format string the doubled brace gives a single one, and the backslash before it keeps the
  // regex from reading it as a repetition.
  const auto update = [](int status) {
    return testing::MatchesRegex(
        fmt::format(R"("log_type":"2","update_time":"17000000..","update_status":"{}",)"
                    R"("update_end_time":"17000000..","update_cost":"[0-9]+"\}})",
                    status));
  };
  EXPECT_THAT(events,
              ElementsAre(R"("log_type":"1","activate_game_time":"1700000000"})", update(0), update(1)));
}

TEST_F(LoaderDrivers, AMissingGeneratedLibraryIsPassedOverAndADamagedEngineLibraryEndsStartUp) {
  const std::string package = ContentPath("StreamingAssets/first_pkg");
  // Unpacks the delivered zip into a plain package beside it, because entries can be taken out and
  // put back only there. The zip itself stays as it was.
  Files::Write(package, PkgFileUtils::UnpackMemory(Files::Read(package + ".zip").value()));
  test::Entries entries = test::ReadPackage(package);

  entries.erase("libs/GeneratedConfigA.dll");
  Files::Write(package, test::PackageOf(entries));
  RestartEmpty(WindowsPlayer);
  BootWithGame();
  ASSERT_TRUE(RunUntil(IsGameRunning));
  EXPECT_THAT(TakeInfo(), Contains(HasSubstr("代码库文件:libs/GeneratedConfigA.dll,找不到")));
  EXPECT_EQ(LoadingScreen::Percentage(), "30%");

  // The generated library is still missing from these entries, but the first start has shown that
  // this alone stops nothing. What ends the second start is the engine library.
  entries["libs/GameEngine.dll"] = "no library";
  Files::Write(package, test::PackageOf(entries));
  RestartEmpty(WindowsPlayer);
  BootWithGame();
  EXPECT_FALSE(RunUntil(IsGameRunning, 5));
  EXPECT_THAT(TakeLog(), Lines("LoadDllFromFileSystem libs/GameEngine.dll failed:"));
}

TEST_F(LoaderDrivers, ADamagedIndexStopsStartUpAndTheResetButtonIsTheWayOut) {
  BootWithGame();
  ASSERT_TRUE(RunUntil(IsGameRunning));
  const std::string damaged = Files::Read(PackagePath()).value() + "tail";
  // The damage is written by the function handed to Restart, and the data folder is kept, so the
  // next start finds this very file.
  Restart([&] { std::ofstream(PackagePath()) << damaged; });

  BootWithGame();
  EXPECT_FALSE(RunUntil(IsGameRunning, 6));
  EXPECT_THAT(TakeLog(), Lines("is damaged"));
  // The loader must not repair, shorten or replace a damaged package on its own; only the reset
  // may remove it.
  EXPECT_EQ(Files::Read(PackagePath()), damaged);
  LoadingScreen::PressReset();
  Dialog::Press("OK");
  Dialog::Press("Exit");
  EXPECT_TRUE(Application::Asked().quit);

  // A plain Restart keeps the data folder. That the game runs again shows that the confirmed reset
  // did clear away the damaged package.
  Restart();
  BootWithGame();
  EXPECT_TRUE(RunUntil(IsGameRunning));
}

TEST_F(LoaderDrivers, InMemoryTheClientLeavesNeitherPackageNorRecordNorGameLog) {
  SetCfg("<IsRunInMemory>1</IsRunInMemory>");
  BootWithGame();
  ASSERT_TRUE(RunUntil(IsGameRunning));
  EXPECT_THAT(FileAccessManager::LoadText(MainScript), testing::Optional(HasSubstr("require")));
  // The folder is searched after the shutdown, so that files written at the very end are found as
  // well.
  client.ShutDown();
  for (const auto& file : std::filesystem::recursive_directory_iterator(DataFolder())) {
    if (file.is_regular_file()) {
      EXPECT_THAT(file.path().filename(), testing::ContainsRegex("^(settings|system_config|driver_)"));
    }
  }
}

TEST_F(LoaderDrivers, WithTheSnapshotNoCfgIsFetchedAndTheGameWritesNoLog) {
  // The closing tag is replaced by the new element and the tag itself, which keeps the XML well
  // formed. The date lies far ahead, so the test does not go stale.
  EditContent("resources/system_config_android.text", "</config>",
              R"(<localCfgDate date="2999-01-01 00:00:00"/></config>)");
  BootWithGame();
  ASSERT_TRUE(RunUntil(IsGameRunning));
  EXPECT_THAT(server.TakeRequests(), IsEmpty());
  client.ShutDown();
  EXPECT_THAT(Files::List(LogFolder()), testing::Each(testing::StartsWith("driver_")));
}

TEST_F(LoaderDrivers, NoLogHoldsAKeyOrThePassword) {
  const std::string secrets[] = {KeyUtils::Instance().downloadKey, KeyUtils::Instance().resBytes,
                                 KeyUtils::Instance().indexBytes, test::ZipPassword()};
  const std::string zip = ContentPath("StreamingAssets/first_pkg.zip");
  const std::string sound = Files::Read(zip).value();
  // A zip that another password locks makes the start fail while it handles the password, so the
  // logs searched below also hold the lines of such a failure.
  Files::Write(zip, test::ZipOf({{"first_pkg", "entries"}}, "another password"));
  BootWithGame();
  ASSERT_TRUE(RunUntil(Dialog::IsShown));
  // One wrong password in 256 passes the zip's check, and then fails as damage.
  EXPECT_THAT(TakeLog(), Contains(HasSubstr("cannot read \"first_pkg\" of the zip")));

  Files::Write(zip, sound);
  Dialog::Press("Try again");
  ASSERT_TRUE(RunUntil(IsGameRunning));
  client.ShutDown();
  // Without this count an empty log folder would let the loop below pass without having looked at
  // anything.
  ASSERT_THAT(Files::List(LogFolder()), testing::SizeIs(2));
  for (const std::string& name : Files::List(LogFolder())) {
    for (const std::string& secret : secrets)
      EXPECT_THAT(*Files::Read(LogFolder() + "/" + name), Not(HasSubstr(secret)));
  }
}

TEST_F(LoaderDrivers, LowerTheResolutionToTheDesignWidth) {
  Boot();
  ASSERT_TRUE(RunUntil([] { return bool(LoaderDriver::Instance()); }));
  // A narrower screen keeps its size, as 1080 does under 1440. A wider one shrinks in proportion:
  // 2560x1440 becomes 1440x810, as 1440 * 1440 / 2560 = 810. Both "wide" and "0" lead to a width
  // of 1440. In the last case 701 * 1000 / 1500 = 467.3 ends as 467.
  const std::tuple<const char*, int, int, int, int> cases[] = {{"1440", 1080, 1920, 1080, 1920},
                                                               {"wide", 2560, 1440, 1440, 810},
                                                               {"0", 2560, 1440, 1440, 810},
                                                               {"1000", 1500, 701, 1000, 467}};
  Display& display = Display::Instance();
  for (const auto& [designWidth, width, height, newWidth, newHeight] : cases) {
    SystemConfig::Instance().CfgNodeData.Set("DesignWidth", designWidth);
    display.SetResolution(width, height, true, 0);
    LoaderDriver::Instance()->SetDesignContentScale();
    EXPECT_EQ(std::pair(display.width, display.height), std::pair(newWidth, newHeight)) << designWidth;
  }
}

TEST_F(LoaderDrivers, SetupRefusesWhatIsNoScreen) {
  const Ref<LoaderDriver> loader = SceneObject::Create("Driver")->Add<LoaderDriver>();
  // The loader is added by hand and no client is booted, since the list is refused at once. The
  // error names the position of the bad item, here the number at index 0.
  EXPECT_THAT([&] { loader->Setup({}, false, {1.0f}); }, test::Raises("item 0"));
}
}  // namespace
