/*
 * Checks how the loader reconciles the stored version record, the installed package and what the
 * program ships. A test leaves some state of an earlier run, starts the check and compares the
 * record, the package entries and the loose files afterwards. The rule behind most cases is that
 * the record must not claim newer resources than the package holds. InstallWalkTest repeats
 * installs under file faults and expects a following start to find a usable state and finish the
 * work.
 */
#include "foundation/system/system_config.h"
#include "foundation/text/default_language.h"
#include "loader/package/vorn_file_system.h"
#include "loader/update/version_manager.h"
#include "loader/version/version_test.h"
#include "platform/data/xml.h"
#include "platform/files/files.h"
#include "support/file_walk.h"
#include "support/packages.h"
#include "support/screens.h"
#include "support/zips.h"

namespace {
using namespace platform;
using namespace test;
using testing::Contains, testing::HasSubstr;

using VersionInfoTest = VersionTest;

TEST_F(VersionInfoTest, MergingOnlyRaisesAndSavesOnlyWhenItMust) {
  VersionInfo record;
  // The lenient read takes nothing from a text without a program version: the 9 is ignored and the
  // resource version stays 0.0.0.0. With true, an incomplete text raises an error instead.
  record.ReadFromXml("<any><ResourceVersion>9</ResourceVersion></any>", false);
  EXPECT_EQ(record.ToString(),
            "ProgramVer: 0.0.0.1, ResourceVer: 0.0.0.0, GameLoaderVer: 0.0.0.0, ProgressBarBgVer: 0.0.0.0, ");
  EXPECT_THAT([&] { record.ReadFromXml("<c><ProgramVersion>9</ProgramVersion></c>", true); },
              Raises("lacks <ResourceVersion>"));
  EXPECT_FALSE(StoredRecord());

  record.ReadFromXml(Record("1.2", "3", "4"), false);
  // The fields merge one by one: 1.2.5 does not raise 1.2, resource 2 does not lower 3, and loader
  // 5 replaces 4. The last is the change that makes this call save.
  record.ReadFromXml(Record("1.2.5", "2", "5"), false);
  EXPECT_EQ(StoredRecord(), Record("1.2", "3", "5"));
}

TEST_F(VersionInfoTest, ReconcilesWhatIsInstalledWithWhatIsShipped) {
  enum Package { Missing, Empty, Old };
  // Kept leaves the old package and the loose files. Copied installs the shipped package and
  // leaves the loose files. Discarded installs the shipped package and deletes the loose resource
  // folders too.
  enum Outcome { Kept, Copied, Discarded };
  struct Case {
    const char* what;
    std::optional<std::string> record;
    Package package;
    Outcome outcome;
    std::string recordAfter;
    bool isDelByProgramVersion = false;
    bool isUpdateBigApk = false;
    bool keepsLibrary = true;
  };
  // The shipped record is 2, 5 and loader 1. Resources 7 over a present package are kept, but once
  // that package is lost or empty the record drops to 5, because the new copy holds no more than
  // that; loader 3 survives this. An older program leads to a discard if both switches are set,
  // and otherwise just rises from 1 to 2.
  const Case cases[] = {
      {"first start", {}, Missing, Copied, Record("2", "5")},
      {"no record", {}, Old, Kept, Record("2", "5")},
      {"no record, empty package", {}, Empty, Copied, Record("2", "5")},
      {"second start", Record("2", "5"), Old, Kept, Record("2", "5")},
      {"patched", Record("2", "7"), Old, Kept, Record("2", "7")},
      {"patched and lost", Record("2", "7", "3"), Missing, Copied, Record("2", "5", "3")},
      {"patched and empty", Record("2", "7"), Empty, Copied, Record("2", "5")},
      {"older resources", Record("2", "4"), Old, Discarded, Record("2", "5")},
      {"older program, one switch", Record("1", "7"), Old, Kept, Record("2", "7"), true, false},
      {"older program, the other", Record("1", "7"), Old, Kept, Record("2", "7"), false, true},
      {"older program, both", Record("1", "7"), Old, Discarded, Record("2", "5"), true, true},
      {"same program, both", Record("2", "7"), Old, Kept, Record("2", "7"), true, true},
      {"older loader", Record("2", "5", "0"), Old, Kept, Record("2", "5"), false, false, false},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(c.what);
    // The folder goes away between the two runs, so no case inherits files from the one before it.
    Restart([&] { std::filesystem::remove_all(DataFolder() / "RuntimeResource"); });
    SetUpLoader();
    SystemConfig::Instance().IsDelByProgramVersion = c.isDelByProgramVersion;
    SystemConfig::Instance().IsUpdateBigApk = c.isUpdateBigApk;
    LeaveLooseFiles();
    if (c.record) LeaveRecord(*c.record);
    if (c.package == Old) LeavePackage();
    if (c.package == Empty) Put(PackagePath(), "");

    ASSERT_TRUE(Check());
    EXPECT_EQ(StoredRecord(), c.recordAfter);
    EXPECT_EQ(ReadPackage(VornFileSystem::Instance().FileFullName()),
              c.outcome == Kept ? OldEntries : ShippedEntries);
    EXPECT_EQ(Files::Exists(RuntimePath("Resources/ui")), c.outcome != Discarded);
    EXPECT_EQ(Files::Exists(RuntimePath("SmallPackage")), c.outcome != Discarded);
    // The library depends on the loader version alone: it is deleted where the record says 0
    // against the shipped 1, and it outlives even a discard.
    EXPECT_EQ(Files::Exists(RuntimePath("Resources/GameLoader.dll")), c.keepsLibrary);
  }
}

TEST_F(VersionInfoTest, TheShippedVersionsMayComeFromTheReadOnlyFolder) {
  const std::string file = ContentPath("StreamingAssets/VersionInfo.xml");
  // Without this file the switch has no effect and the versions come from the program's own
  // resources, 2 and 5. The loop below uses 6 and 7, so that a match proves which file was read.
  std::filesystem::remove(file);
  SystemConfig::Instance().UseStreamingAssetsVersionInfo = true;
  ASSERT_TRUE(Check());
  EXPECT_EQ(StoredRecord(), Record("2", "5"));

  for (const auto& [platform, version] :
       {std::pair(Platform::Android, "6"), {Platform::WindowsEditor, "7"}}) {
    Put(file, Record("2", version));
    Start(platform);
    SystemConfig::Instance().UseStreamingAssetsVersionInfo = true;
    ASSERT_TRUE(Check());
    EXPECT_EQ(StoredRecord(), Record("2", version));
  }
}

TEST_F(VersionInfoTest, ADamagedRecordStopsTheCheckAndDeletesNothing) {
  LeavePackage();
  LeaveRecord("");
  EXPECT_FALSE(Check());
  EXPECT_THAT(TakeLog(), Lines("VersionInfo.xml is damaged", "CheckVersion [Fail] reason:"));

  // This one is met frames later.
  LeaveRecord(Record("1", "1"));
  // These shipped versions lack the loader and picture versions, which the check finds out after
  // it has begun. The stored 1 and 1 is valid and older, so a package replaced too early would
  // show up below.
  Put(ContentPath("StreamingAssets/VersionInfo.xml"),
      "<c><ProgramVersion>2</ProgramVersion><ResourceVersion>5</ResourceVersion></c>");
  SystemConfig::Instance().UseStreamingAssetsVersionInfo = true;
  EXPECT_FALSE(Check());
  EXPECT_THAT(TakeLog(),
              Lines("CheckVersion [Fail] message:the version record lacks", "CheckVersion [Fail] reason:"));
  EXPECT_EQ(StoredRecord(), Record("1", "1"));
  EXPECT_EQ(ReadPackage(PackagePath()), OldEntries);
}

TEST_F(VersionInfoTest, WithoutAPackageNoVersionRisesUntilTryGetsOne) {
  // No package is there, so the 7 has nothing behind it and falls to 5 even before a copy
  // succeeds. The program stays at 1 until the retry has installed the package, and then rises to
  // 2.
  LeaveRecord(Record("1", "7"));
  Put(ZipPath(), ZipOf({{"other", "file"}}));
  EXPECT_FALSE(Check());
  EXPECT_EQ(Dialog::Message(), DefaultLanguage::GetString("error_file"));
  EXPECT_EQ(StoredRecord(), Record("1", "5"));
  EXPECT_THAT(TakeLog(), Contains(HasSubstr("the zip lacks first_pkg")));

  ShipZip();
  Dialog::Press(DefaultLanguage::GetString("try"));
  Run(1);
  EXPECT_EQ(continuations, 1);
  EXPECT_EQ(StoredRecord(), Record("2", "5"));
  EXPECT_EQ(ReadPackage(PackagePath()), ShippedEntries);
}

TEST_F(VersionInfoTest, AClientOfLooseFilesGoesOnWithoutAPackage) {
  std::filesystem::remove(ZipPath());
  SystemConfig::Instance().ReleaseMode = false;
  // With this switch the client insists on a package even outside release mode. Without it, the
  // failed searches are merely logged and the start goes on.
  SystemConfig::Instance().isIphoneTest = true;
  EXPECT_FALSE(Check());

  SystemConfig::Instance().isIphoneTest = false;
  EXPECT_TRUE(Check());
  EXPECT_EQ(StoredRecord(), Record("2", "5"));
  EXPECT_THAT(TakeLog(), testing::Each(HasSubstr("[not found]")));
}

TEST_F(VersionInfoTest, AnOldPackageThatOutlastsAFailedCopyKeepsItsRecord) {
  for (const Platform platform : {Platform::Android, Platform::WindowsPlayer}) {
    // The copy fails in two ways: the file is no zip, or it is a zip without first_pkg. Either way
    // the old package still serves, so its record must stay at 4 rather than rise to the shipped
    // 5.
    for (const std::string& zip : {std::string("no zip"), ZipOf({{"another file", ""}})}) {
      Start(platform);
      LeaveRecord(Record("1", "4"));
      LeavePackage();
      Put(ZipPath(), zip);
      EXPECT_TRUE(Check(false));
      EXPECT_EQ(StoredRecord(), Record("1", "4"));
      EXPECT_EQ(ReadPackage(PackagePath()), OldEntries);
      EXPECT_THAT(TakeLog(), Contains(HasSubstr("导出文件")));
    }
  }
}

TEST_F(VersionInfoTest, InMemoryThePackageLeavesNoFile) {
  SystemConfig::Instance().IsRunInMemory = true;
  LeaveRecord(Record("2", "7"));
  std::filesystem::remove(ZipPath());
  EXPECT_FALSE(Check());

  Put(ZipPath(), "no zip");
  Dialog::Press(DefaultLanguage::GetString("try"));
  Run(3);
  EXPECT_EQ(continuations, 0);

  ShipZip();
  Dialog::Press(DefaultLanguage::GetString("try"));
  Run(3);
  EXPECT_EQ(continuations, 1);
  EXPECT_EQ(VornFileSystem::Instance().LoadTextFile("main.lua"), "new");
  // The version in memory is that of the shipped package, not the 7 of the earlier record, which
  // is gone from the disk.
  EXPECT_EQ(VersionManager::Instance()->LocalVersion->ResourceVersion.ToString(), "5");
  EXPECT_FALSE(StoredRecord() || Files::Exists(PackagePath()));
  TakeLog();
}

TEST_F(VersionInfoTest, TheWindowsPlayerLosesNothingThatItShipsWith) {
  Start(Platform::WindowsPlayer);
  EXPECT_EQ(PackagePath(), ContentPath("StreamingAssets/first_pkg"));
  // On Android, resources 4 would cost the loose folders and loader 0 the library. Here they
  // belong to the shipped program and have to stay.
  LeaveRecord(Record("1", "4", "0"));
  LeavePackage();
  LeaveLooseFiles();
  ASSERT_TRUE(Check());
  EXPECT_EQ(ReadPackage(PackagePath()), ShippedEntries);

  // The repair may delete the package here because the zip beside it can supply it again. In the
  // second half there is no zip, so the package itself must survive.
  VersionManager::Instance()->ClearClientAllFile();
  EXPECT_FALSE(StoredRecord() || Files::Exists(PackagePath()));
  for (const char* name :
       {"first_pkg.zip", "Resources/GameLoader.dll", "Resources/ui/a.u", "SmallPackage/b.u"}) {
    EXPECT_TRUE(Files::Exists(RuntimePath(name))) << name;
  }

  // Without a zip, the package is itself what was shipped.
  std::filesystem::remove(ZipPath());
  Put(PackagePath(), PackageOf(ShippedEntries));
  LeaveRecord(Record("1", "4"));
  Start(Platform::WindowsPlayer);
  ASSERT_TRUE(Check());
  VersionManager::Instance()->ClearClientAllFile();
  EXPECT_EQ(ReadPackage(PackagePath()), ShippedEntries);
}

TEST_F(VersionInfoTest, ACraftedFolderNameDeletesNothing) {
  const std::string table = Files::Read(ContentPath("resources/a10001.text")).value();
  // The names lead to the runtime folder itself, above it or to the root: x/../.. ends one level
  // up. Deleting such a folder would take save.txt with it.
  for (const char* name : {"", ".", "./", "..", "x/../..", "/"}) {
    SCOPED_TRACE(name);
    Put(ContentPath("resources/a10001.text"), table);
    EditContent("resources/a10001.text", ">SmallPackage/<", fmt::format(">{}<", name));
    EditContent("resources/a10001.text", ">Resources<", fmt::format(">{}<", name));
    Start();
    Put(RuntimePath("save.txt"), "dear");
    LeaveRecord(Record("2", "4"));

    EXPECT_TRUE(Check());
    VersionManager::Instance()->ClearClientAllFile();
    EXPECT_EQ(Files::Read(RuntimePath("save.txt")), "dear");
    // Two folder names are refused by the check and again by the repair, which makes four lines.
    EXPECT_THAT(TakeLog(), testing::AllOf(testing::SizeIs(4), testing::Each(HasSubstr("not deleted"))));
  }
}

// Interrupts an install by file faults and then plays the next start: first the state left behind
// must be sound, then a normal check must complete it.
class InstallWalkTest : public VersionTest {
 protected:
  // `leave` makes what an earlier run left. `OldEntries` are then of `oldVersion`.
  void Walk(const std::function<void()>& leave, std::string_view oldVersion, const std::function<void()>& act,
            bool isOpen = true) {
    FileWalk walk;
    walk.prepare = [&] {
      SetUpLoader();
      leave();
      // Read after leave, because ExpectInstalled wants the library to be there afterwards exactly
      // if it was there before.
      hadLibrary = Files::Exists(RuntimePath(Library));
    };
    walk.act = act;
    walk.check = [&] {
      SetUpLoader();
      // This has to precede Check, which would mend the very state that is to be judged.
      ExpectSound(oldVersion);
      ASSERT_TRUE(Check(isOpen));
      ExpectInstalled();
    };
    walk.faults = {FileFault::Stop, FileFault::DiskFull};
    walk.Run(*this);
  }

  std::function<void()> Checking(bool isOpen = true) {
    return [=, this] { Check(isOpen); };
  }

 private:
  static constexpr std::string_view Library = "Resources/GameLoader.dll";

  // A sound state has a record that parses or none, a copied zip that is whole or none, and a
  // package with either the old or the shipped entries. The record may claim less than the package
  // holds but not more: 7 over the shipped entries of 5 would hide that the patches are gone.
  // Without a package the claim does not matter, since the next check copies one.
  void ExpectSound(std::string_view oldVersion) const {
    VersionInfo claimed;
    if (const auto record = StoredRecord()) claimed.RaiseTo(loader::Versions(XmlElement::Parse(*record)));
    if (const auto zip = Files::Read(PackagePath() + ".zip")) {
      EXPECT_EQ(zip, Files::Read(ZipPath()));
    }
    if (!Files::Exists(PackagePath())) return;

    const Entries entries = ReadPackage(PackagePath());
    EXPECT_THAT(entries, testing::AnyOf(OldEntries, ShippedEntries));
    const VersionCodeInfo held(entries == OldEntries ? oldVersion : "5");
    EXPECT_FALSE(loader::IsGreater(claimed.ResourceVersion, held)) << claimed.ToString();
  }

  void ExpectInstalled() const {
    EXPECT_EQ(ReadPackage(PackagePath()), ShippedEntries);
    EXPECT_EQ(StoredRecord(), Record("2", "5"));
    EXPECT_FALSE(Files::Exists(VornFileSystem::BackUpPathOf(PackagePath())));
    EXPECT_FALSE(Files::Exists(RuntimePath("Resources/ui")) || Files::Exists(RuntimePath("SmallPackage")));
    EXPECT_EQ(Files::Exists(RuntimePath(Library)), hadLibrary);
  }

  bool hadLibrary = false;
};

TEST_F(InstallWalkTest, AFirstInstall) {
  Walk([] {}, "0", Checking());
}

TEST_F(InstallWalkTest, AnInstallOverAnOlderOne) {
  const auto leave = [this] {
    LeaveRecord(Record("1", "4"));
    LeaveCutShortUpdate();
    LeaveLooseFiles();
  };
  Walk(leave, "4", Checking());
}

TEST_F(InstallWalkTest, TheNewCopyOfAPatchedPackageThatWasLost) {
  const auto leave = [this] {
    LeaveRecord(Record("2", "7"));
    LeaveCutShortUpdate();
    // This leaves the index backup without its package. It belongs to the lost file and must not
    // be applied to the new copy.
    std::filesystem::remove(PackagePath());
  };
  Walk(leave, "7", Checking());
}

TEST_F(InstallWalkTest, TheClosedCheckOverAPatchedPackage) {
  // The closed check installs the shipped package over a patched one, whole or cut short, so the
  // record has to come down from 7 to 5 in step with it.
  for (const auto leavePackage : {&VersionTest::LeavePackage, &VersionTest::LeaveCutShortUpdate}) {
    const auto leave = [&] {
      LeaveRecord(Record("2", "7"));
      (this->*leavePackage)();
    };
    Walk(leave, "7", Checking(false), false);
  }
}

TEST_F(InstallWalkTest, TheRepairOfAnOlderInstall) {
  const auto leave = [this] {
    LeaveRecord(Record("1", "4"));
    LeaveCutShortUpdate();
    // The library is left out on purpose: the repair deletes the whole Resources folder, while
    // ExpectInstalled would demand a library that was there before.
    Put(RuntimePath("Resources/ui/a.u"), "old");
  };
  Walk(leave, "4", [] { VersionManager::Instance()->ClearClientAllFile(); });
}
}  // namespace
