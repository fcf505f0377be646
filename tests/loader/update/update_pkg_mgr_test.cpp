#include "loader/update/update_pkg_mgr.h"

#include "foundation/crypto/md5_utils.h"
#include "foundation/system/system_config.h"
#include "foundation/text/default_language.h"
#include "loader/hooks.h"
#include "loader/update/version_manager.h"
#include "loader/version/version_test.h"
#include "platform/core/application.h"
#include "platform/files/files.h"
#include "support/data_path.h"
#include "support/packages.h"
#include "support/patches.h"
#include "support/screens.h"
#include "support/zips.h"

namespace {
using namespace platform;
using namespace test;
using loader::UpdateStatus;
using testing::ElementsAre, testing::IsEmpty;

constexpr const char* FirstPatch = "/patches/package1.3.0.4-1.3.0.5.pkg";
constexpr const char* SecondPatch = "/patches/package1.3.0.5-1.3.0.6.pkg";
constexpr const char* List = "/patches/list.xml";

// An installed client whose server offers two patches in a row.
class UpdatePkgMgrTest : public VersionTest {
 protected:
  UpdatePkgMgrTest() {
    Put(ContentPath("resources/VersionInfo.text"), Installed);
    Install();
  }

  void Install() {
    Start();
    LeaveRecord(Installed);
    LeavePackage();
    OfferPatches(server, Changed);
  }

  // Runs the update of an installed client for so many frames. True if it has ended by then.
  bool BeginUpdate(int frames) {
    Install();
    BeginCheck();
    while (frames-- > 0) {
      Settle();
      Step(1);
    }
    return continuations > 0;
  }

  // Whether the client goes on, or stands before a dialog.
  bool Update() {
    BeginCheck();
    return WaitForTheEnd();
  }
  bool WaitForTheEnd() {
    EXPECT_TRUE(RunUntil([this] { return continuations > 0 || Dialog::IsShown(); }, 60)) << "start-up hangs";
    return continuations > 0;
  }

  void ExpectPatched(const Entries& package) {
    EXPECT_EQ(ReadPackage(PackagePath()), package);
    EXPECT_EQ(Files::Read(RuntimePath("Resources/hero.u")), "new hero");
    EXPECT_EQ(StoredRecord(), Record("1.3.0", "1.3.0.6"));
    ExpectNothingLeft();
  }
  void ExpectAsInstalled() {
    EXPECT_EQ(ReadPackage(PackagePath()), OldEntries);
    EXPECT_EQ(StoredRecord(), Installed);
    ExpectNothingLeft();
  }
  static void ExpectNothingLeft() {
    std::vector<std::string> packages = Files::List(RuntimePath(""));
    std::erase_if(packages, [](const std::string& name) { return !name.starts_with("first_pkg"); });
    EXPECT_THAT(packages, ElementsAre("first_pkg"));
    EXPECT_THAT(Files::List(RuntimePath("pkg")), IsEmpty());
  }

  const std::string Installed = Record("1.3.0", "1.3.0.4");
  const std::string Grown = std::string(600, 'm');
  const Entries Changed = {{"1.3.0.5/main.lua", "newer"},
                           {"1.3.0.5/added.lua", "added"},
                           {"1.3.0.5/PatchResources/hero.u", "new hero"},
                           {"1.3.0.6/main.lua", Grown}};
  const Entries Patched = {{"main.lua", Grown}, {"gone.lua", "gone"}, {"added.lua", "added"}};
};

TEST_F(UpdatePkgMgrTest, AnInstalledClientTakesAllPatches) {
  EXPECT_TRUE(Update());
  ExpectPatched(Patched);
  EXPECT_THAT(loggedUpdates, ElementsAre(UpdateStatus::Begun));

  server.TakeRequests();
  Start();
  OfferPatches(server, Changed);
  EXPECT_TRUE(Update());
  EXPECT_THAT(server.TakeRequests(), IsEmpty());
}

TEST_F(UpdatePkgMgrTest, ALostPackageIsPatchedFromTheShippedOneOn) {
  Files::Delete(PackagePath());
  LeaveRecord(Record("1.3.0", "1.3.0.6"));
  EXPECT_TRUE(Update());
  ExpectPatched({{"main.lua", Grown}, {"added.lua", "added"}});
}

TEST_F(UpdatePkgMgrTest, WhatAnEarlierRunLeftCountsForNothing) {
  LeaveCutShortUpdate();
  Put(PackagePath() + "_update", "half a copy");
  Put(PackagePath() + "_update.first_pkg.index", "its index");
  Put(RuntimePath("pkg/package0-1.pkg"), "an old patch");
  EXPECT_TRUE(Update());
  ExpectPatched(Patched);
}

TEST_F(UpdatePkgMgrTest, ASecondAnswerOfTheHostStartsNoSecondUpdate) {
  server.HoldBack(SecondPatch);
  BeginCheck();
  Run(5);
  VersionManager::Instance()->CheckPkgVersion();
  server.Release(SecondPatch);
  EXPECT_TRUE(WaitForTheEnd());
  EXPECT_EQ(continuations, 1);
  ExpectPatched(Patched);
  EXPECT_EQ(server.TakeRequests().size(), 3);
}

// "try" goes on once the server is well again.
TEST_F(UpdatePkgMgrTest, AServerThatServesNothingGoodEndsInADialog) {
  struct Case {
    const char* path;
    standin::Fault fault;
    const char* message;
    int requests;
  };
  const auto damage = [](std::string& body) { body[body.size() / 2] ^= 1; };
  const auto empty = [](std::string& body) { body.clear(); };
  const auto errorPage = [](std::string& body) { body = "<html><body>busy</body></html>"; };
  const Case cases[] = {
      {List, {.status = 404}, "服务器维护中，请稍后重试!", 5},
      {List, {.change = empty}, "下载出现未知情况，请稍后重试！", 5},
      {List, {.change = errorPage}, "下载出现未知情况，请稍后重试！", 5},
      {SecondPatch, {.status = 404}, "服务器维护中，请稍后重试!", 1},
      {SecondPatch, {.change = damage}, "下载出现未知情况，请稍后重试！", 5},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(fmt::format("{} {}", c.path, c.message));
    Install();
    server.TakeRequests();
    server.SetFault(c.path, c.fault);
    EXPECT_FALSE(Update());
    EXPECT_EQ(Dialog::Message(), c.message);
    EXPECT_EQ(std::ranges::count(server.TakeRequests(), c.path, &standin::RecordedRequest::path), c.requests);
    EXPECT_EQ(ReadPackage(PackagePath()), OldEntries);
    EXPECT_EQ(StoredRecord(), Installed);
    TakeLog();

    server.ClearFault(c.path);
    Dialog::Press(DefaultLanguage::GetString("try"));
    EXPECT_TRUE(WaitForTheEnd());
    ExpectPatched(Patched);
  }
}

TEST_F(UpdatePkgMgrTest, TheLogNamesWhatTheCfgLacks) {
  const std::pair<std::string SystemConfig::*, std::string> cases[] = {
      {&SystemConfig::PackageMd5Url, "no \"PackageMd5List\""},
      {&SystemConfig::PackageUrl, "no \"PackageUrl\""}};
  for (const auto& [entry, words] : cases) {
    Install();
    SystemConfig::Instance().*entry = "";
    EXPECT_FALSE(Update());
    EXPECT_THAT(TakeLog(), testing::AllOf(testing::SizeIs(5), testing::Each(testing::HasSubstr(words))));
  }
}

TEST_F(UpdatePkgMgrTest, AListWithoutPatchesNeedsNoAddressOfThem) {
  server.Put(List, "<packages/>");
  SystemConfig::Instance().PackageUrl = "";
  EXPECT_TRUE(Update());
}

TEST_F(UpdatePkgMgrTest, APatchThatCannotBeUnpackedLeavesTheGameAsItWas) {
  const auto offer = [this](const std::string& zip) {
    server.Put(FirstPatch, zip);
    server.Put(List,
               fmt::format("<l><f n='package1.3.0.4-1.3.0.5.pkg'>{}</f></l>", MD5Utils::CreateMD5(zip)));
  };
  const auto expectFailure = [this] {
    EXPECT_FALSE(Update());
    EXPECT_THAT(TakeLog(), Lines("解压[Fail]", "资源更新失败！"));
    EXPECT_EQ(Dialog::Message(), "The update to version 1.3.0.5 could not be unpacked.");
    EXPECT_EQ(loggedUpdates.back(), UpdateStatus::Failed);
    ExpectAsInstalled();
    Dialog::Press(DefaultLanguage::GetString("exit"));
    EXPECT_TRUE(Application::Asked().quit);
  };

  std::string damaged = ZipOf({{"main.lua", std::string(9000, 'x')}}, ZipPassword());
  damaged[damaged.size() / 3] ^= 1;
  offer(damaged);
  expectFailure();

  Install();
  offer(ZipOf({{"../out.lua", "x"}, {"../out.u", "x"}, {"main.lua", Grown}}, ZipPassword()));
  EXPECT_TRUE(Update());
  EXPECT_THAT(TakeLog(), Lines("is skipped", "is skipped"));
  EXPECT_EQ(ReadPackage(PackagePath()).at("main.lua"), Grown);
  EXPECT_FALSE(Files::Exists(DataPath("out.u")));
}

TEST_F(UpdatePkgMgrTest, AClientInMemoryHasNoFileToPatch) {
  LeaveCutShortUpdate();
  Files::Delete(PackagePath());  // and then the client was stopped
  SystemConfig::Instance().IsRunInMemory = true;
  EXPECT_FALSE(Update());
  EXPECT_EQ(Dialog::Message(), "The update to version 1.3.0.5 could not be unpacked.");
  EXPECT_FALSE(Files::Exists(PackagePath()));
}

// Both strike after each frame of an update in turn, while the pool is at work.
TEST_F(UpdatePkgMgrTest, TheRepairEndsAnUpdateForGood) {
  for (int frames = 0; !BeginUpdate(frames); ++frames) {
    SCOPED_TRACE(frames);
    VersionManager::Instance()->ClearClientAllFile();
    VersionManager::Instance()->CheckPkgVersion();
    Run(3);
    TakeLog();  // the file whose digest was being taken may be gone
    EXPECT_FALSE(Files::Exists(PackagePath()) || Files::Exists(PackagePath() + "_update"));
    EXPECT_FALSE(Files::Exists(RuntimePath("Resources")) || StoredRecord());
    EXPECT_EQ(continuations, 0);
  }
}

TEST_F(UpdatePkgMgrTest, AFailureLeavesTheBoxOfTheRepair) {
  server.SetFault(FirstPatch, {.status = 404});
  for (int frames = 0; BeginUpdate(frames), !Dialog::IsShown(); ++frames) {
    SCOPED_TRACE(frames);
    VersionManager::Instance()->ClearClientAllFile();
    Run(1);
    EXPECT_EQ(Dialog::Message(), DefaultLanguage::GetString("reboot_game_end"));
  }
  TakeLog();
}

TEST_F(UpdatePkgMgrTest, TheRepairEndsADownload) {
  server.HoldBack(FirstPatch);
  BeginUpdate(20);
  VersionManager::Instance()->ClearClientAllFile();
  server.Release(FirstPatch);
  Run(3);
  EXPECT_THAT(Files::List(RuntimePath("pkg")), IsEmpty());
}

TEST_F(UpdatePkgMgrTest, AClientThatQuitsMeanwhileSwitchesNothing) {
  for (int frames = 0; !BeginUpdate(frames); ++frames) {
    SCOPED_TRACE(frames);
    Start();
    EXPECT_EQ(ReadPackage(PackagePath()), OldEntries);
    EXPECT_EQ(StoredRecord(), Installed);
  }
}
}  // namespace
