/*
 * Drives VersionManager through its version check and its repair, in worlds that VersionTest
 * prepares. The configuration names the wanted program and resource versions, and the check ends
 * either in its continuation or in a program update that is handed to the host, whose answer comes
 * back through CheckPkgVersion. The repair deletes what was installed, ends a check that is under
 * way and leads the user to quit.
 */
#include "loader/update/version_manager.h"

#include "foundation/system/system_config.h"
#include "foundation/text/default_language.h"
#include "loader/package/vorn_file_system.h"
#include "loader/version/select_version_controller.h"
#include "loader/version/version_test.h"
#include "platform/core/application.h"
#include "platform/files/files.h"
#include "platform/host/host_recorder.h"
#include "support/data_path.h"
#include "support/file_probe.h"
#include "support/packages.h"
#include "support/screens.h"

namespace {
using namespace platform;
using namespace test;
using testing::ElementsAre;

using VersionManagerTest = VersionTest;

TEST_F(VersionManagerTest, TheCfgDecidesWhereTheCheckEnds) {
  struct Case {
    const char* program;
    const char* resource;
    bool isOnlyUsePlatformCtrUpdate;
    bool isProgramUpdated;
  };
  // The shipped record says 2 and 5. A wanted 3 with resources 6 goes to the host, while 2.5 with
  // resources 4 does not. With isOnlyUsePlatformCtrUpdate even the equal 2 and 5 goes there.
  const Case cases[] = {
      {"", "", false, false},  {"2", "5", false, false}, {"2.5", "4", false, false},
      {"3", "6", false, true}, {"2", "5", true, true},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(fmt::format("{} and {}", c.program, c.resource));
    Start();
    SystemConfig& config = SystemConfig::Instance();
    config.ProgramVersion = c.program;
    config.ResourceVersion = c.resource;
    config.IsOnlyUsePlatformCtrUpdate = c.isOnlyUsePlatformCtrUpdate;
    config.IsUsePlatformUpdate = config.IsUpdateBigApk = true;
    const std::string programs[] = {RuntimePath("game.apk"), RuntimePath("game.apk.1.draft")};
    for (const std::string& path : programs) Put(path, "program");

    // A program update keeps the client from going on, so Check is false for it and both program
    // files stay, the draft included. In the other cases they are leftovers and get deleted.
    EXPECT_EQ(Check(), !c.isProgramUpdated);
    EXPECT_EQ(SelectVersionController::Instance().LocalVersion, VersionManager::Instance()->LocalVersion);
    for (const std::string& path : programs) EXPECT_EQ(Files::Exists(path), c.isProgramUpdated);
    EXPECT_EQ(HostRecorder::Instance().TakeCalls().empty(), !c.isProgramUpdated);
  }
}

TEST_F(VersionManagerTest, TheHostsAnswerEndsTheCheckOnceThoughAnOldProgramStays) {
  SystemConfig::Instance().IsOnlyUsePlatformCtrUpdate = true;
  EXPECT_FALSE(Check());
  TakeLog();

  Put(RuntimePath("game.apk"), "program");
  FileProbe probe(LogFolder());
  probe.Arm(FileFault::Locked);
  // This is the host's answer. The locked apk cannot be deleted, which is logged but does not hold
  // back the continuation, and a second answer must not run it again.
  VersionManager::Instance()->CheckPkgVersion();
  EXPECT_THAT(TakeLog(), Lines("apk文件 [Fail]"));
  EXPECT_EQ(continuations, 1);
  VersionManager::Instance()->CheckPkgVersion();
  EXPECT_EQ(continuations, 1);
}

TEST_F(VersionManagerTest, TheClosedCheckCopiesOnlyInReleaseModeAndAsksNoVersion) {
  SystemConfig::Instance().ProgramVersion = "9";
  SystemConfig::Instance().ReleaseMode = false;
  LeaveRecord(Record("3", "7"));
  LeavePackage();
  // A check without a continuation has to be accepted too.
  VersionManager::Instance()->CheckVersion(nullptr, false);
  BeginCheck(false);
  EXPECT_EQ(continuations, 1);
  EXPECT_EQ(ReadPackage(PackagePath()), OldEntries);

  SystemConfig::Instance().ReleaseMode = true;
  // In release mode the closed check replaces the package although the record claims more, so the
  // record falls from 3 and 7 to the shipped 2 and 5. The wanted program 9 plays no part.
  EXPECT_TRUE(Check(false));
  EXPECT_EQ(ReadPackage(PackagePath()), ShippedEntries);
  EXPECT_EQ(StoredRecord(), Record("2", "5"));
}

TEST_F(VersionManagerTest, InTheEditorProgramsGoToTheDataFolder) {
  Start(Platform::WindowsEditor);
  SystemConfig::Instance().RuntimeResourcePath = ContentPath("StreamingAssets/");
  EXPECT_EQ(VersionManager::Instance()->GetOutputRuntimeResourceFolder(), DataPath("RuntimeResource/"));
  EXPECT_EQ(VersionManager::Instance()->GetStreamingAssetsmkFilePath(),
            "file://" + ContentPath("StreamingAssets/Resources/_resources.mk"));
}

TEST_F(VersionManagerTest, TheRepairDeletesWhatWasInstalledAndQuits) {
  // The repair has to work without a readable record.
  LeaveRecord("damaged");
  LeaveCutShortUpdate();
  LeaveLooseFiles();
  for (const char* name : {"Config/servers.xml", "Config/DefaultLanguage.xml", "Config/a10001.xml",
                           "Config/own.xml", "ProgressBar/1.png"}) {
    Put(RuntimePath(name), "bytes");
  }
  // The package is open when the repair begins, so the repair has to close it as well as delete
  // its file.
  VornFileSystem::Instance().Init(PackagePath());

  VersionManager::Instance()->ClearClientAllFile();
  EXPECT_TRUE(VornFileSystem::Instance().IsClosed());
  EXPECT_THAT(Files::List(RuntimePath("")), ElementsAre("Config", "log"));
  EXPECT_THAT(Files::List(RuntimePath("Config")), ElementsAre("own.xml"));
  EXPECT_EQ(Dialog::Message(), DefaultLanguage::GetString("reboot_game_end"));
  Dialog::Press(DefaultLanguage::GetString("exit"));
  EXPECT_TRUE(Application::Asked().quit);
}

TEST_F(VersionManagerTest, TheRepairEndsACheckThatIsUnderWay) {
  BeginCheck();
  VersionManager::Instance()->ClearClientAllFile();
  Run(1);
  EXPECT_EQ(continuations, 0);
  EXPECT_FALSE(StoredRecord());
}
}  // namespace
