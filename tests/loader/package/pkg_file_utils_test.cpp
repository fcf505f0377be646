/*
 * Packs and unpacks zips and applies them as patches, then compares the installed package, the
 * loose files under the target folder, the progress counts and the log. Helpers make each starting
 * state, and three views read the result: ReadPackage from the disk, LiveEntries through the open
 * instance and LooseFiles from the folder. The patch tests turn on one rule: after damage or a
 * stop, the package holds either the old entries or the new ones, not a mixture. Other tests cover
 * plain folders, zips in memory, names that lead outside and mutated input.
 */
#include "loader/package/pkg_file_utils.h"

#include <filesystem>

#include "foundation/files/file_utils.h"
#include "foundation/text/text_utils.h"
#include "loader/package/vorn_file_system.h"
#include "platform/data/zip_reader.h"
#include "platform/files/files.h"
#include "support/allocations.h"
#include "support/data_path.h"
#include "support/file_walk.h"
#include "support/game_test.h"
#include "support/mutator.h"
#include "support/packages.h"
#include "support/zips.h"

namespace {
using namespace platform;
using namespace test;
using namespace testing;
using foundation::AsBytes;

std::string Target() { return DataPath("target/"); }
std::string ZipPath() { return DataPath("patch.zip"); }
std::string PackagePath() { return DataPath(VornFileSystem::FILE_NAME()); }
bool HasBackUp() { return Files::Exists(VornFileSystem::BackUpPathOf(PackagePath())); }
VornFileSystem& Package() { return VornFileSystem::Instance(); }

void InstallPackage(const Entries& entries) {
  Package().Close();
  Files::Write(PackagePath(), PackageOf(entries));
  Package().Init(PackagePath());
}

void SaveZip(const OrderedEntries& entries) { Files::Write(ZipPath(), ZipInOrder(entries, ZipPassword())); }
void Patch(const PkgFileUtils::Progress& progress = {}) {
  PkgFileUtils::DecompressToVornFileAndDirectory(Target(), ZipPath(), progress);
}

void SaveFiles(const Entries& files) {
  for (const auto& [name, bytes] : files) FileUtils::SaveBytes(Target() + name, bytes);
}

// Maps each file's path below the target to its bytes. Folders are left out, and a missing target
// gives an empty map.
Entries LooseFiles() {
  Entries files;
  if (!Files::Exists(Target())) return files;
  for (const auto& item : std::filesystem::recursive_directory_iterator(Target())) {
    const std::string path = item.path();
    if (item.is_regular_file()) files[path.substr(Target().size())] = *Files::Read(path);
  }
  return files;
}

// What this run reads, as against what lies on the disk.
Entries LiveEntries() {
  Entries entries;
  for (const IndexInfo& record : Package().FileIndexs()) entries[record.Id] = *Package().LoadFile(record.Id);
  return entries;
}

std::vector<std::string> NamesInZip() {
  const ZipReader zip(*File::OpenToRead(ZipPath()));
  std::vector<std::string> names;
  for (const ZipEntry& entry : zip.Entries()) names.push_back(entry.name);
  return names;
}

// In a zip's central directory each header starts with these four bytes and has the CRC-32 at
// offset 16. The last header belongs to the last entry, so one flipped bit there spoils that entry
// and leaves the ones before it good.
std::string WithLastChecksumWrong(std::string zip) {
  zip[zip.rfind("PK\1\2") + 16] ^= 1;
  return zip;
}

class PkgFileUtilsTest : public GameTest {
 protected:
  PkgFileUtils::Progress Recorder() {
    return PkgFileUtils::Progress::Unowned([&counts = counts](int64_t count) { counts.push_back(count); });
  }

  std::vector<int64_t> counts;
};

TEST_F(PkgFileUtilsTest, APatchGoesIntoThePackageAndIntoLooseFiles) {
  const std::string large = std::string(200'001, 'x') + "end";
  InstallPackage({{"kept", "old"}, {"fits", "old"}, {"grows", "old"}});
  SaveZip({{"a/", ""},
           {"a/b.lua", "script"},
           {"PatchResources/_patch_resources.mk.u", "bundle"},
           {"libs/GameLoader.dll.u", "loader"},
           {"PatchResources/_patch_resources.mk", "manifest"},
           {"./fits", "new and longer"},
           {"././grows", large}});

  Patch(Recorder());

  // The numbers are places in the zip. The folder at 1 and the GameLoader entry at 4 are passed
  // over, and neither reaches the package or the loose files.
  EXPECT_THAT(counts, ElementsAre(2, 3, 5, 6, 7));
  // "PatchResources" becomes "Resources" for both files, but "_patch" is dropped from the
  // manifest's name only.
  EXPECT_EQ(LooseFiles(), (Entries{{"Resources/_patch_resources.mk.u", "bundle"},
                                   {"Resources/_resources.mk", "manifest"}}));
  const Entries patched{{"kept", "old"}, {"fits", "new and longer"}, {"grows", large}, {"a/b.lua", "script"}};
  EXPECT_TRUE(ReadPackage(PackagePath()) == patched);
  // Fourteen bytes still fit the 512-byte page of "fits", so no deleted record comes of it.
  // "grows" needs more pages, gets a new place and leaves its old record deleted.
  EXPECT_THAT(Package().DeletedIndexes(), ElementsAre(Field(&IndexInfo::FileName, "grows")));
  EXPECT_TRUE(Package().IsClosed());
  EXPECT_FALSE(HasBackUp());
}

TEST_F(PkgFileUtilsTest, DecompressToVornFileTakesEveryFileIntoThePackage) {
  const Entries files{{"a.u", "bundle"}, {"GameLoader.dll", "loader"}};
  Entries entries = files;
  // The subscript alone adds an entry with empty bytes; a folder must not become a file of the
  // package.
  entries["folder/"];
  InstallPackage({});
  Files::Write(ZipPath(), ZipOf(entries));

  PkgFileUtils::DecompressToVornFile(ZipPath());
  EXPECT_EQ(ReadPackage(PackagePath()), files);
}

TEST_F(PkgFileUtilsTest, ABadZipChangesNothingInTheInstalledPackage) {
  const Entries old{{"a", "old a"}, {"b", "old b"}}, patch{{"a", "rewritten"}, {"a.u", "u"}, {"b", "too"}};
  InstallPackage(old);
  // A wrong password, a bad checksum in the last entry only, something that is no zip, and an
  // empty file. In the second the earlier entries are good, so an unchanged package shows that
  // none of them was kept.
  for (const std::string& zip : {ZipOf(patch, "another"), WithLastChecksumWrong(ZipOf(patch, ZipPassword())),
                                 std::string("<html>"), std::string()}) {
    Files::Write(ZipPath(), zip);
    EXPECT_THAT([] { Patch(); },
                ThrowsMessage<Error>(AllOf(HasSubstr(ZipPath()), Not(HasSubstr(ZipPassword())))));
    EXPECT_EQ(ReadPackage(PackagePath()), old);
    EXPECT_EQ(LiveEntries(), old);
    EXPECT_THAT(LooseFiles(), IsEmpty());
  }
}

TEST_F(PkgFileUtilsTest, AfterAPatchThatFailsHalfwayThisRunReadsTheOldEntries) {
  const Entries old{{"grows", "old"}};
  InstallPackage(old);
  // The first two entries come before the one that needs a folder where a file stands, so the
  // patch fails halfway.
  SaveZip({{"grows", std::string(600, 'n')}, {"new", "text"}, {"blocked/a.u", "bundle"}});
  SaveFiles({{"blocked", "a file where the folder should be"}});

  EXPECT_THAT([] { Patch(); }, Raises("blocked"));
  EXPECT_EQ(LiveEntries(), old);
  // The patch did not complete, so the backup of the index is still there.
  EXPECT_TRUE(HasBackUp());
}

TEST_F(PkgFileUtilsTest, APatchMayStopAnywhere) {
  const Entries oldEntries{{"kept", "old"}, {"grows", "old"}}, oldFiles{{"a.u", "old"}};
  const std::string large(70'000, 'n');
  const Entries newEntries{{"kept", "old"}, {"grows", large}, {"new", "text"}};
  const Entries newFiles{{"a.u", large}, {"b/c.mk", "manifest"}};

  const auto prepare = [&] {
    InstallPackage(oldEntries);
    SaveFiles(oldFiles);
    SaveZip({{"new", "text"}, {"a.u", large}, {"grows", large}, {"b/c.mk", "manifest"}});
  };
  // Whatever step was hit, the package is old or new as a whole, "a.u" is old or new as a whole,
  // and "b/c.mk" is whole or absent. A second patch must then reach the full new state and remove
  // the backup.
  const auto check = [&] {
    EXPECT_THAT(ReadPackage(PackagePath()), AnyOf(oldEntries, newEntries));
    EXPECT_THAT(Files::Read(Target() + "a.u"), Optional(AnyOf(Eq("old"), Eq(large))));
    EXPECT_EQ(Files::Read(Target() + "b/c.mk").value_or("manifest"), "manifest");

    Package().Init(PackagePath());
    Patch();
    EXPECT_TRUE(ReadPackage(PackagePath()) == newEntries);
    EXPECT_TRUE(LooseFiles() == newFiles);
    EXPECT_FALSE(HasBackUp());
  };
  FileWalk{.prepare = prepare,
           .act = [] { Patch(); },
           .check = check,
           .faults = {FileFault::Stop, FileFault::DiskFull}}
      .Run(*this);
}

TEST_F(PkgFileUtilsTest, UnpacksIntoAFolderAndOverwritesOnlyIfAsked) {
  SaveFiles({{"a", "mine"}});
  SaveZip({{"\\empty/", ""}, {"a", "theirs"}, {"b\\c", "deep"}});

  PkgFileUtils::DecompressToDirectory(Target(), ZipPath(), Recorder(), false);
  EXPECT_EQ(LooseFiles(), (Entries{{"a", "mine"}, {"b/c", "deep"}}));
  EXPECT_TRUE(Files::IsFolder(Target() + "empty"));
  // Entry 1 is the folder and entry 2 was kept, so only the third one counts.
  EXPECT_THAT(counts, ElementsAre(3));

  const std::string zip = *Files::Read(ZipPath());
  PkgFileUtils::DecompressToDirectory(AsBytes(zip), DataPath("target"), Recorder(), true);
  EXPECT_EQ(LooseFiles(), (Entries{{"a", "theirs"}, {"b/c", "deep"}}));
  EXPECT_THAT(counts, ElementsAre(3, 2, 3));

  EXPECT_EQ(PkgFileUtils::GetEntityCount(ZipPath()), 3);
  EXPECT_EQ(PkgFileUtils::GetEntityCount(AsBytes(zip)), 3);
}

TEST_F(PkgFileUtilsTest, ADamagedEntryLeavesTheOldFile) {
  SaveFiles({{"a", "old"}});
  const std::string zip = WithLastChecksumWrong(ZipOf({{"a", "new"}}));
  EXPECT_THAT([&] { PkgFileUtils::DecompressToDirectory(AsBytes(zip), Target(), {}, true); }, Raises("CRC"));
  EXPECT_EQ(LooseFiles(), (Entries{{"a", "old"}}));
}

TEST_F(PkgFileUtilsTest, NamesThatLeadOutsideAreSkipped) {
  InstallPackage({});
  const std::string outside = DataPath("outside.u");
  Files::Write(ZipPath(), ZipInOrder({{"../outside.u", "x"},
                                      {"a\\..\\..\\outside.u", "x"},
                                      {outside, "x"},
                                      {"../outside.lua", "x"},
                                      {"../outside.u/", ""},
                                      {"good.u", "text"}}));
  // Of the six entries five lead outside. Patch gives four warnings because it passes over folders
  // without a word; the other two calls warn of the folder as well.
  const struct {
    void (*unpack)();
    size_t warnings;
  } cases[] = {{[] { Patch(); }, 4},
               {[] { PkgFileUtils::DecompressToDirectory(Target(), ZipPath(), {}, true); }, 5},
               {[] { PkgFileUtils::UnpackFiles(ZipPath(), Target()); }, 5}};
  for (const auto& [unpack, warnings] : cases) {
    Files::DeleteTree(Target());
    unpack();
    EXPECT_THAT(TakeLog(), AllOf(SizeIs(warnings), Each(HasSubstr("is skipped"))));
    EXPECT_EQ(LooseFiles(), (Entries{{"good.u", "text"}}));
    EXPECT_FALSE(Files::Exists(outside));
  }
  EXPECT_THAT(LiveEntries(), IsEmpty());
}

TEST_F(PkgFileUtilsTest, AMissingZipGivesOneLine) {
  Patch();
  PkgFileUtils::DecompressToVornFile(ZipPath());
  PkgFileUtils::DecompressToDirectory(Target(), ZipPath(), {}, true);
  EXPECT_EQ(PkgFileUtils::GetEntityCount(ZipPath()), 0);
  EXPECT_FALSE(PkgFileUtils::UnpackFiles(ZipPath(), Target()));

  const std::string patchLine = "Zip file not exist: " + ZipPath(), zipLine = "Zip不存在: " + ZipPath();
  EXPECT_THAT(TakeLog(), Lines(patchLine, patchLine, zipLine, zipLine, "cannot read " + ZipPath()));
}

TEST_F(PkgFileUtilsTest, UnpackMemoryJoinsTheFilesButRefusesABomb) {
  // Joined in the order of the zip: "abc" and then "defgh"; the folder adds nothing.
  EXPECT_EQ(PkgFileUtils::UnpackMemory(ZipInOrder({{"z", "abc"}, {"f/", ""}, {"f/a", "defgh"}})), "abcdefgh");
  EXPECT_EQ(PkgFileUtils::UnpackMemory(ZipOf({})), "");
  EXPECT_THAT([] { PkgFileUtils::UnpackMemory(ZipOf({{"a", "text"}}, ZipPassword())); }, Raises("password"));

  // Nine MiB may unpack, but twice that goes over the limit. Zeros pack to very little, so the
  // size of the zip gives no hint.
  const std::string zeros(9 << 20, '\0');
  EXPECT_EQ(PkgFileUtils::UnpackMemory(ZipOf({{"a", zeros}})).size(), zeros.size());
  EXPECT_THAT(
      [&] {
        PkgFileUtils::UnpackMemory(ZipOf({{"a", zeros}, {"b", zeros}}));
      },
      Raises("would unpack to more than"));
}

TEST_F(PkgFileUtilsTest, ACompressedFolderUnpacksToTheSameFiles) {
  const Entries files{{"top", "1"}, {"a/b/deep", std::string(100'000, 'x')}, {"a/nothing", ""}};
  SaveFiles(files);
  Files::MakeFolders(Target() + "empty");

  PkgFileUtils::CompressDirectory(Target(), ZipPath(), 9, true);
  // Folders come first, the empty one too, and files after them.
  EXPECT_THAT(NamesInZip(), ElementsAre("a/", "empty/", "a/b/", "top", "a/nothing", "a/b/deep"));
  // The last argument of CompressDirectory decides this: with true UnpackFiles stops for want of a
  // password, and with false it unpacks the zip below.
  EXPECT_FALSE(PkgFileUtils::UnpackFiles(ZipPath(), DataPath("elsewhere")));
  EXPECT_THAT(TakeLog(), Lines("No password"));
  Files::DeleteTree(Target());
  PkgFileUtils::DecompressToDirectory(Target(), ZipPath(), {}, true);
  EXPECT_TRUE(LooseFiles() == files);

  PkgFileUtils::CompressDirectory(File::OpenToWrite(ZipPath(), File::Mode::Overwrite), DataPath("target"), 0,
                                  false);
  // Level 0 stores the 100,000 letters as they are, so the zip is larger than they.
  EXPECT_GT(Files::Size(ZipPath()), 100'000u);
  Files::DeleteTree(Target());
  EXPECT_TRUE(PkgFileUtils::UnpackFiles(ZipPath(), Target()));
  EXPECT_TRUE(LooseFiles() == files);
}

TEST_F(PkgFileUtilsTest, PackFilesTakesTheMatchingFilesOfOneLevel) {
  SaveFiles({{"a.lua", "1"}, {"B.LUA", "2"}, {"c.txt", "3"}, {"deep/d.lua", "4"}});
  Files::MakeFolders(Target() + "empty");

  PkgFileUtils::PackFiles(ZipPath(), Target(), R"(\.lua$)");
  PkgFileUtils::PackFiles(ZipPath(), DataPath("missing"), "");
  EXPECT_THAT(TakeLog(), Lines("cannot list"));
  // The pattern ignores case. "deep/d.lua" lies a level lower, and "deep" gets no entry, while the
  // empty folder does.
  EXPECT_THAT(NamesInZip(), ElementsAre("empty/", "B.LUA", "a.lua"));
}

TEST_F(PkgFileUtilsTest, AMutatedZipUnpacksSoundlyOrRaisesAndChangesNothing) {
  const Entries old{{"a", "old"}};
  const Entries patch{{"a", std::string(400, 'a')}, {"f/", ""}, {"f/b", "short"}, {"f/c.u", "bundle"}};
  // A mutated name may sit on another entry's bytes, so each text of the sample is accepted under
  // whatever name it has.
  const auto isSound = AnyOf(Eq("old"), Eq(patch.at("a")), Eq("short"), Eq("bundle"), Eq(""));
  // The sample has no password, or it would differ from run to run.
  const std::string sample = ZipOf(patch);

  Mutator mutator(1);
  for (int round = 0; round < MutationRounds(); ++round) {
    SCOPED_TRACE(round);
    const std::string zip = mutator.Mutate(sample);
    Files::Write(ZipPath(), zip);
    InstallPackage(old);
    try {
      Patch();
      EXPECT_THAT(LiveEntries(), Each(Pair(_, isSound)));
    } catch (const Error&) {
      EXPECT_EQ(LiveEntries(), old);
    }
    const size_t largest = LargestAllocation([&] {
      try {
        EXPECT_LT(PkgFileUtils::UnpackMemory(zip).size(), 4 * sample.size());
      } catch (const Error&) {
        // Any other exception fails the test.
      }
    });
    // A mutated size field may claim far more than the zip can give; no single allocation may
    // reach 1 MiB on its word.
    EXPECT_LT(largest, 1u << 20);
    TakeLog();  // of names that have become unsafe
  }
}
}  // namespace
