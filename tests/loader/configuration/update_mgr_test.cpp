#include "foundation/crypto/md5_utils.h"
#include "foundation/text/a10001.h"
#include "foundation/text/default_language.h"
#include "foundation/upload/log_uploader.h"
#include "loader/configuration/configuration_test.h"
#include "platform/assets/bundle_writer.h"
#include "platform/core/application.h"
#include "platform/files/files.h"
#include "support/file_walk.h"
#include "support/screens.h"

namespace test {
namespace {
using namespace platform;
using namespace std::chrono_literals;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

class UpdateMgrTest : public ConfigurationTest {
 protected:
  UpdateMgrTest() {
    StartAnew();
    server.Put("/a", CfgFile({{"from", "server"}}));
  }

  void StartAnew(RuntimePlatform platform = RuntimePlatform::Android) {
    StartBare(platform);
    StoreSystemConfig();
  }
  void UpdateFor(double seconds) {
    Update();
    Run(seconds);
  }
};

TEST_F(UpdateMgrTest, TheTableAndItsSwitchesStandBeforeTheGameLogsAtAll) {
  server.Put("/a", CfgFile({{"IsRunInMemory", "1"}, {"UploadLogUrl", "http://logs"}}));
  UpdateFor(1);
  EXPECT_EQ(updatesDone, 1);
  EXPECT_TRUE(SystemConfig::Instance().IsRunInMemory);
  EXPECT_EQ(LogUploader::GetInstance().UploadLogUrl, "http://logs");
  EXPECT_FALSE(LogUploader::GetInstance().NeedUploadLog);
  EXPECT_THAT(Files::List(LogFolder()), ElementsAre(testing::StartsWith("driver_")));
}

TEST_F(UpdateMgrTest, EachPlatformHasItsFile) {
  for (const auto& [platform, name] : {std::pair(RuntimePlatform::IPhone, "system_config_ios.xml"),
                                       std::pair(RuntimePlatform::WindowsPlayer, "system_config.xml")}) {
    StartBare(platform);
    Files::DeleteTree(StoredPath(""));
    StoreSystemConfig("", name);
    UpdateFor(1);
    EXPECT_EQ(UpdateMgr::GetCfgInfoUrl("from"), "server") << name;
  }
}

TEST_F(UpdateMgrTest, TheSnapshotServesForTenWholeDaysOfLocalTime) {
  const std::pair<std::string, bool> cases[] = {
      {"2024-03-21", true}, {"2024-03-09 13:00", true}, {"2024/3/9 12:00:00", false}, {"2023-03-20", false}};
  for (const auto& [date, isSnapshot] : cases) {
    SCOPED_TRACE(date);
    StartAnew();
    WallClock::Set(std::chrono::sys_days(2024y / 3 / 20) + 4h, 8h);
    StoreSystemConfig("<localCfgDate date='" + date + "'/>");
    UpdateFor(1);
    EXPECT_EQ(updatesDone, 1);
    EXPECT_EQ(TakePaths().empty(), isSnapshot);
    EXPECT_EQ(UpdateMgr::GetCfgInfoUrl("date"), isSnapshot ? "1" : "");
    EXPECT_EQ(UpdateMgr::GetCfgInfoUrl("ProgramVersion"), isSnapshot ? "1.3.0" : "");
  }
}

TEST_F(UpdateMgrTest, ASystemConfigThatCannotBeReadShowsTheBox) {
  Store("system_config_android.xml", "<config><link/></config>");
  Update();
  for (const char* next : {"no XML", "<config><cfg url='x'/><localCfgDate date='soon'/></config>"}) {
    Store("system_config_android.xml", next);
    Dialog::Press("Try again");
  }
  EXPECT_THAT(TakeLog(), Lines("载入文件==:system_config_android [Fail]", "XML", "no date"));
  EXPECT_EQ(Dialog::Message(), DefaultLanguage::GetString("error_file"));

  StoreSystemConfig();
  Dialog::Press("Try again");
  Run(1);
  EXPECT_EQ(updatesDone, 1);
}

TEST_F(UpdateMgrTest, ALocalCfgTakesThePlaceOfTheChainAndIsReadAgainUntilItHasEntries) {
  Store("cfg.xml", "<cfg/>");
  UpdateFor(7);
  EXPECT_THAT(TakeLog(), Lines("isStart==False", "cfgUrl:", "协程执行", "isStart==True", "cfgUrl:"));

  Store("cfg.xml", CfgFile({{"from", "disk"}, {"parent", Url("/a")}}));
  Run(2);
  EXPECT_EQ(updatesDone, 0);
  Run(20);
  EXPECT_EQ(updatesDone, 1);
  EXPECT_EQ(UpdateMgr::GetCfgInfoUrl("from"), "disk");
  EXPECT_THAT(TakePaths(), IsEmpty());
  EXPECT_THAT(TakeLog(), Lines("协程执行"));
}

TEST_F(UpdateMgrTest, OfOverlappingAttemptsTheFirstThatSucceedsCountsAlone) {
  server.SetFault("/a", {.status = 503});
  UpdateFor(1);
  server.ClearFault("/a");
  server.Put("/late", CfgFile({{"late", "1"}}));
  for (const std::string slow : {"/late", "/lateAndMissing"}) {
    server.Put("/a", CfgFile({{"from", "slow"}, {"slow", "1"}, {"parent", Url(slow)}}));
    server.HoldBack(slow);
    Run(5);
  }
  server.Put("/a", CfgFile({{"from", "quick"}}));
  Run(5);
  EXPECT_EQ(updatesDone, 1);
  TakeLog();
  TakePaths();

  server.Release("/late");
  server.Release("/lateAndMissing");
  Run(11);
  EXPECT_EQ(updatesDone, 1);
  EXPECT_EQ(UpdateMgr::CfgInfoNew(), (CfgTable{{"from", "quick"}}));
  EXPECT_THAT(TakeLog(), Lines("/lateAndMissing is not fetched"));
  EXPECT_THAT(TakePaths(), IsEmpty());
}

TEST_F(UpdateMgrTest, BothTextTablesAreCheckedInTurnAndAFailureDoesNotStopIt) {
  const std::string texts = "<texts><t7>new</t7></texts>";
  server.Put("/texts", texts);
  server.Put("/a", CfgFile({{"DefaultLanguageUrl", Url("/missing")},
                            {"DefaultLanguageMd5", "other"},
                            {"a10001Url", Url("/texts")},
                            {"a10001Md5", MD5Utils::CreateMD5(texts)}}));
  UpdateFor(3);
  EXPECT_EQ(updatesDone, 1);
  EXPECT_THAT(TakePaths(), ElementsAre("/a", "/missing", "/texts"));
  EXPECT_THAT(TakeLog(), Lines("LoadBytes [Fail]"));
  EXPECT_EQ(a10001::GetString(7), "new");
  EXPECT_EQ(DefaultLanguage::GetString("exit"), "Exit");
}

std::string BundleOf(std::string_view library) {
  return BundleWriter().AddText("GameLoader", library).Write();
}

class LoaderDownloadTest : public UpdateMgrTest {
 protected:
  LoaderDownloadTest() { Announce("1.0.10"); }

  void Announce(const std::string& version, std::optional<std::string> md5 = {}) {
    server.Put("/loader", bundle);
    server.Put("/a", CfgFile({{"GameLoaderUrl", Url("/loader")},
                              {"GameLoaderVersion", version},
                              {"GameLoaderMd5", md5.value_or(MD5Utils::CreateMD5(bundle))}}));
  }

  static std::string LibraryPath() { return DataPath("RuntimeResource/Resources/GameLoader.dll"); }
  static std::optional<std::string> Library() { return Files::Read(LibraryPath()); }
  // Empty without a record; raises for a damaged one.
  static CfgTable Record() {
    CfgTable versions;
    const XmlElement record =
        XmlElement::Parse(Files::Read(StoredPath("VersionInfo.xml")).value_or("<none/>"));
    for (const XmlElement& version : record.children) versions.Set(version.tag, version.text);
    return versions;
  }

  const std::string bundle = BundleOf("new code");
};

TEST_F(LoaderDownloadTest, OnlyAGreaterVersionIsFetched) {
  const struct {
    std::optional<std::string> local;
    std::string announced;
    bool isFetched;
  } cases[] = {
      {"1.0.9", "1.0.10", true}, {"1.2.0.5", "1.2", false}, {"1.2", "1.2.0.5", false}, {"2", "1.9", false},
      {"1.0", "", false},        {{}, "0.0", true},         {{}, "", false},
  };
  for (const auto& [local, announced, isFetched] : cases) {
    SCOPED_TRACE(local.value_or("none") + " and " + announced);
    StartAnew();
    Files::Delete(LibraryPath());
    CfgTable record{{"ResourceVersion", "7"}};
    if (local) record.Set("GameLoaderVersion", *local);
    Store("VersionInfo.xml", CfgFile(record));
    Announce(announced);

    UpdateFor(2);
    if (isFetched) record.Set("GameLoaderVersion", announced);
    EXPECT_EQ(updatesDone, 1);
    EXPECT_EQ(Library().has_value(), isFetched);
    EXPECT_EQ(Record(), record);
  }
}

TEST_F(LoaderDownloadTest, TheWindowsPlayerKeepsItInItsOwnFolder) {
  StartAnew(RuntimePlatform::WindowsPlayer);
  StoreSystemConfig("", "system_config.xml");
  UpdateFor(2);
  EXPECT_EQ(Files::Read(Folders::Instance().package + "/Resources/GameLoader.dll"), "new code");
  EXPECT_EQ(Library(), std::nullopt);
}

TEST_F(LoaderDownloadTest, TheBuiltInRecordServesForADamagedOneWhichStays) {
  Store("VersionInfo.xml", "<config><Res");
  UpdateFor(2);
  EXPECT_EQ(updatesDone, 1);
  EXPECT_EQ(Library(), "new code");
  EXPECT_EQ(Files::Read(StoredPath("VersionInfo.xml")), "<config><Res");
  EXPECT_THAT(TakeLog(), Lines("is passed over"));
}

TEST_F(LoaderDownloadTest, ABadDownloadWritesNothingAndIsTriedAgain) {
  const auto replaceBy = [](std::string other) {
    return standin::Fault{.change = [other](std::string& body) { body = other; }};
  };
  const struct {
    standin::Fault fault;
    std::string message, line;
  } cases[] = {
      {replaceBy(BundleOf("foreign code")), "md5Fail_file", "md5 check fail"},
      {replaceBy(BundleOf("")), "null_file", "内容为空[Fail]"},
      {replaceBy("no bundle"), "null_file", "内容为空[Fail]"},
      {{.status = 404}, "null_file", "内容为空[Fail]"},
  };
  Update();
  for (const auto& [fault, message, line] : cases) {
    server.SetFault("/loader", fault);
    if (Dialog::IsShown()) Dialog::Press("Try again");
    Run(2);
    EXPECT_EQ(Dialog::Message(), DefaultLanguage::GetString(message));
    EXPECT_THAT(TakeLog(), Contains(HasSubstr(line)));
    EXPECT_TRUE(updatesDone == 0 && !Library() && Record().IsEmpty());
  }
  server.ClearFault("/loader");
  Dialog::Press("Try again");
  Run(2);
  EXPECT_EQ(updatesDone, 1);
  EXPECT_EQ(Library(), "new code");
  EXPECT_EQ(LoadingScreen::Percentage(), "9%");
}

TEST_F(LoaderDownloadTest, TheLogNamesWhatTheCfgLacks) {
  server.Put("/a", CfgFile({{"GameLoaderVersion", "2"}}));
  UpdateFor(2);
  EXPECT_EQ(Dialog::Message(), DefaultLanguage::GetString("null_file"));
  EXPECT_THAT(TakeLog(), Lines("the cfg has no \"GameLoaderUrl\""));
}

TEST_F(LoaderDownloadTest, AnUpperCaseDigestNeverMatchesAndExitQuits) {
  std::string md5 = MD5Utils::CreateMD5(bundle);
  for (char& digit : md5) digit = static_cast<char>(std::toupper(digit));
  Announce("2", md5);
  UpdateFor(2);
  EXPECT_THAT(TakeLog(), Lines("md5 check fail srcmd5:" + md5));
  Dialog::Press("Exit");
  EXPECT_TRUE(Application::Asked().quit);
}

TEST_F(LoaderDownloadTest, AContinuationThatFailsIsNoFailedDownload) {
  GetBoot().updater.Update(Action<>::Unowned([] { throw Error("mine"); }));
  Run(2);
  EXPECT_THAT(TakeLog(), Lines("mine"));
  EXPECT_FALSE(Dialog::IsShown());
}

TEST_F(LoaderDownloadTest, ItMayBeStoppedAnywhere) {
  const CfgTable builtIn{{"ProgramVersion", "1.3.0"},
                         {"ResourceVersion", "1.3.0.4"},
                         {"GameLoaderVersion", "1.0.9"},
                         {"ProgressBarBgVersion", "1.0"}};
  CfgTable updated = builtIn;
  updated.Set("GameLoaderVersion", "1.0.10");

  for (const bool isFirstStart : {true, false}) {
    const auto prepare = [&] {
      StoreSystemConfig();
      if (isFirstStart) return;
      Store("VersionInfo.xml", CfgFile(builtIn));
      FileUtils::SaveBytes(LibraryPath(), "old code");
    };
    const auto act = [&] {
      UpdateFor(2);
      EXPECT_EQ(Dialog::Message(), updatesDone ? "" : DefaultLanguage::GetString("error_file"));
      if (updatesDone) {
        EXPECT_EQ(Record(), updated);
      }
    };
    const auto check = [&] {
      if (Library() != "new code") {
        EXPECT_EQ(Library().value_or("none"), isFirstStart ? "none" : "old code");
        EXPECT_NE(Record(), updated);
      }
      if (Record() != updated) {
        EXPECT_EQ(Record(), isFirstStart ? CfgTable() : builtIn);
      }

      UpdateFor(2);
      EXPECT_EQ(updatesDone, 1);
      EXPECT_EQ(Library(), "new code");
      EXPECT_EQ(Record(), updated);
    };
    FileWalk{.prepare = prepare, .act = act, .check = check}.Run(*this);
  }
}
}  // namespace
}  // namespace test
