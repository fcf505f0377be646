/*
 * Exercises a package that keeps many named entries in one file, together with an index that says
 * where each one lies. A full write session runs in a fixed order: Open, GetAndBackUpIndexInfo,
 * the saves, SaveIndexInfo, CleanBackUpIndex, Close. While a backup of the index exists it
 * outranks the index in the package, so removing the backup is what makes the new entries count.
 * The tests follow this through lookups, an in-memory image, page placement, interrupted updates
 * and readers that run beside a writer.
 */
#include "loader/package/vorn_file_system.h"

#include <latch>
#include <thread>

#include "foundation/system/system_config.h"
#include "foundation/text/text_utils.h"
#include "loader/package/package_test.h"
#include "platform/assets/bundle.h"
#include "platform/core/error.h"
#include "support/file_walk.h"

namespace test {
namespace {
using foundation::AsBytes;
using platform::Files;
using testing::AnyOf, testing::ElementsAre, testing::IsEmpty;
using VornFileSystemTest = PackageTest;
using VornFileSystemThreads = PackageTest;

TEST_F(VornFileSystemTest, InitCreatesAMissingPackageWithoutTheBackUpOfAnOlderOne) {
  SystemConfig::Instance().RuntimeResourcePath = DataPath("run/time/");
  const std::string path = DataPath("run/time/" + VornFileSystem::FILE_NAME());
  // A failed read reports the open error but must not create the file; that is left to Init.
  EXPECT_EQ(Package().LoadFile("a"), std::nullopt);
  EXPECT_THAT(TakeLog(), Lines("文件:" + path + " 打开[Fail]"));
  EXPECT_FALSE(Files::Exists(path));

  TakeInfo();
  Package().Init();
  EXPECT_THAT(TakeInfo(), Lines(path + " [Start]", "File not exist:" + path, "fileIndex.count:0"));
  EXPECT_TRUE(Package().IsClosed());

  Update({{"a", "1"}});
  Package().Open();
  Package().GetAndBackUpIndexInfo();
  // The session above is left unfinished, so a backup that lists "a" outlives the package. If Init
  // took it over for the new file, "a" would point at bytes that are gone.
  Files::Delete(path);
  Package().Init();
  EXPECT_FALSE(Package().IsFileExist("a"));
  EXPECT_THAT(ReadPackage(path), IsEmpty());
}

TEST_F(VornFileSystemTest, ReadsByName) {
  Files::Write(Path(), PackageOf({{"Data/X.txt", Letters(30)}, {"Data/deep/y", "y"}, {"top", "t"}}));
  Package().SetFileFullName(Path());
  EXPECT_EQ(Package().LoadFile("top"), std::nullopt) << "the index is not read yet";
  Package().Init();

  EXPECT_EQ(Package().LoadFile("Data\\X.txt"), Letters(30));
  // LoadFile accepts a backslash for a slash, but on disk the case of a name counts.
  EXPECT_FALSE(Package().IsFileExist("data/x.txt"));
  EXPECT_EQ(Package().LoadTextFile("missing"), "");
  // A listing holds the direct children only: "Data/deep/y" is left out here and appears under its
  // own folder, and the empty name stands for the root.
  EXPECT_THAT(Package().GetFilesByDirectory("Data"), ElementsAre("Data/X.txt"));
  EXPECT_THAT(Package().GetFilesByDirectory("Data\\deep"), ElementsAre("Data/deep/y"));
  EXPECT_THAT(Package().GetFilesByDirectory(""), ElementsAre("top"));

  // Each pair is the caller's key and an entry name. A name that is not found is left out of the
  // result and logged, and the rest are still loaded.
  EXPECT_EQ(Package().LoadFiles({{"1", "top"}, {"2", "missing"}, {"3", "Data\\deep\\y"}}),
            (VornFileSystem::Pairs{{"1", "t"}, {"3", "y"}}));
  EXPECT_THAT(TakeLog(), Lines("File not exist in VornFileSystem: " + Path()));

  EXPECT_EQ(Package().LoadFileBlock("Data/X.txt", 13, 17), Letters(30).substr(13));
  // Unlike LoadFile, a block read takes the name as it stands, so the backslash spelling finds
  // nothing.
  EXPECT_EQ(Package().LoadFileBlock("Data\\X.txt", 0, 1), std::nullopt);
  // The entry has 30 bytes. 13 + 18 ends at 31, one byte too far; a negative length is refused;
  // UINT32_MAX + 2 would wrap round to 1 in 32 bits and seem to fit.
  for (const auto& block : {std::pair(13u, 18), {1u, -1}, {UINT32_MAX, 2}})
    EXPECT_THAT([&] { Package().LoadFileBlock("Data/X.txt", block.first, block.second); },
                Raises("no block"));

  // The index in memory still lists "top" although the file now has three bytes, so the read must
  // raise an error instead of returning short data.
  Files::Write(Path(), "cut");
  EXPECT_THAT([] { Package().LoadFile("top"); }, Raises("ends before"));

  Package().Clear();
  EXPECT_FALSE(Package().IsFileExist("top"));
  EXPECT_EQ(platform::Bundle::CountCacheClearings(), 1u);
}

TEST_F(VornFileSystemTest, InMemoryCaseIsIgnoredAndTheImageCannotGrow) {
  Install({{"on disk", "1"}});
  VornFileSystem& package = Package();
  VornFileSystem::SetVornFileSystemRemote();
  EXPECT_FALSE(package.IsFileExist("on disk"));

  const FileProbe probe(LogFolder());
  const std::string image = PackageOf({{"Data/X.txt", "0123456789"}});
  package.Init(AsBytes(image));
  package.Init();
  // The second Init, which is given no image, must keep the one already loaded. In memory, case is
  // ignored as well as the kind of slash.
  EXPECT_EQ(package.LoadFile("DATA\\x.txt"), "0123456789");
  EXPECT_EQ(package.LoadFileBlock("Data/X.txt", 9, 1), "9");
  EXPECT_EQ(package.LoadFileBlock("Data\\X.txt", 9, 1), std::nullopt);
  // The folder matches in any case, but the names come back as the package spells them.
  EXPECT_THAT(package.GetFilesByDirectory("dATA"), ElementsAre("Data/X.txt"));

  package.GetAndBackUpIndexInfo();
  // Another spelling of the name reaches the same entry, and three bytes fit where ten were. A
  // further name would need room that the image does not have.
  Save("data/x.txt", "new", 3);
  package.SaveIndexInfo();
  package.GetAndBackUpIndexInfo();
  EXPECT_THAT([] { Save("more", "1", 1); }, Raises("cannot grow"));
  EXPECT_EQ(package.LoadFile("data/x.txt"), "new");

  package.Close();
  // Closing ends all reading from the image, whereas a package on disk can still be read after
  // Close, as the thread test does.
  EXPECT_EQ(package.LoadFile("data/x.txt"), std::nullopt);
  EXPECT_THAT(probe.Operations(), IsEmpty());
}

// The numbers show pages of 512 bytes: "a" with 2000 bytes takes four pages, 0 to 2048, and "b"
// takes the next one, so the first free offset is 2560. A declared size of up to 2048 keeps "a" in
// place, while 2049 or the unknown size -1 moves it to 2560. Its page length then follows the
// bytes really written: one byte declared as 2000 ends with 512.
TEST_F(VornFileSystemTest, AnEntryKeepsItsPagesIfItsDeclaredSizeFitsThem) {
  struct Case {
    size_t length;
    int64_t declared;
    uint32_t offset, pageLength;
  };
  for (const Case& row : {Case{2048, 2048, 0, 2048},
                          {1, 2000, 0, 512},
                          {0, 0, 0, 0},
                          {2049, 2049, 2560, 2560},
                          {1024, -1, 2560, 1024}}) {
    SCOPED_TRACE(row.length);
    Install({{"a", Letters(2000)}, {"b", "next"}});
    Save("a", Letters(row.length, 'A'), row.declared);
    Save("c", "last", 4);
    Package().SaveIndexInfo();

    const std::vector<IndexInfo> records = Package().FileIndexs();
    const bool hasMoved = row.offset != 0;
    EXPECT_EQ(records[0].Offset, row.offset);
    EXPECT_EQ(records[0].PageLength, row.pageLength);
    // "c" goes behind the last entry, at 2560 + 2560 = 5120 if "a" moved there with 2049 bytes. It
    // does not fill the pages that "a" gave up, which are listed as deleted.
    EXPECT_EQ(records[2].Offset, hasMoved ? row.offset + row.pageLength : 2560);
    EXPECT_EQ(Package().DeletedIndexes().size(), hasMoved ? 1u : 0u);
    EXPECT_EQ(ReadPackage(Path()), (Entries{{"a", Letters(row.length, 'A')}, {"b", "next"}, {"c", "last"}}));
  }
}

TEST_F(VornFileSystemTest, NoWriteReachesAnotherEntry) {
  Install({{"a", "1"}, {"b", "next"}});
  // "a" owns one page and "b" starts right behind it, so byte 513 would land in "b".
  EXPECT_THAT([] { Save("a", Letters(513), 512); }, Raises("longer than declared"));

  // Beginning "d" gives up the unfinished "c". A later write through the old record must fail,
  // since its place may now belong to "d".
  IndexInfo givenUp = Package().BeginSaveFile("c", 1);
  Save("d", "last", 4);
  EXPECT_THAT([&] { Package().WriteFile(givenUp, "!"); }, Raises("c is not being written"));
  EXPECT_FALSE(Package().IsFileExist("c"));
  EXPECT_EQ(Package().LoadFile("b"), "next");
  EXPECT_EQ(Package().LoadFile("d"), "last");

  Package().Close();
  EXPECT_THAT([] { Save("a", "2", 1); }, Raises("is not open"));
}

TEST_F(VornFileSystemTest, SavesFilesOfTheDiskAndCutsThePackageBehindAShorterIndex) {
  const std::string source = DataPath("source");
  Files::Write(source, Letters(100'000));
  Install({{Letters(100), "1"}});
  Package().SaveFile(source);
  // A source that does not exist adds no entry and does not stop the session.
  Package().SaveFile(DataPath("missing"));
  Package().SaveIndexInfo();
  // Dropping the hundred-letter name makes the index shorter than the one already written, so the
  // file has to be cut or the end of the old index would remain.
  Package().DeleteFile(Letters(100));
  Package().SaveIndexInfo();
  EXPECT_EQ(ReadPackage(Path()), (Entries{{source, Letters(100'000)}}));
}

TEST_F(VornFileSystemTest, AWorkingCopyHasItsOwnFileAndBackUp) {
  const std::string copy = Path() + "_copy";
  Install({{"a", "1"}});
  Files::Write(copy, PackageOf({{"b", "2"}}));
  Package().SetFileFullName(copy);
  Package().Open();
  Package().GetAndBackUpIndexInfo();
  Save("c", "3", 1);
  Package().SaveIndexInfo();

  EXPECT_EQ(ReadPackage(Path()), (Entries{{"a", "1"}}));
  EXPECT_EQ(ReadPackage(copy), (Entries{{"b", "2"}})) << "the backup counts, though the trailer is sound";
  // Until this call the copy reads as it was before the session; deleting the backup is the step
  // that commits "c".
  VornFileSystem::DeleteBackUpOf(copy);
  EXPECT_EQ(ReadPackage(copy), (Entries{{"b", "2"}, {"c", "3"}}));
}

// An interrupted update may leave the old entries or the new ones, never a mixture. After either,
// a repeated update must succeed and leave no backup.
TEST_F(VornFileSystemTest, AnUpdateThatIsCutShortLeavesAllOldEntriesOrAllNew) {
  const Entries patch{{"grown", Letters(900)}, {"new", Letters(1500)}};
  for (const Entries& old : {Entries{}, Entries{{"grown", "1"}, {"kept", "2"}}}) {
    Entries updated = patch;
    // Inserting keeps keys that are already there, so "grown" stays at its new 900 letters and
    // only "kept" is taken from the old entries.
    updated.insert(old.begin(), old.end());
    const auto check = [&] {
      EXPECT_THAT(ReadPackage(Path()), AnyOf(old, updated));
      Package().SetFileFullName(Path());
      Update(patch);
      EXPECT_EQ(ReadPackage(Path()), updated);
      EXPECT_FALSE(Files::Exists(BackUpPath()));
    };
    const auto install = [&] { Install(old); };
    // Starts from a session that wrote behind the old entries and never saved its index, so the
    // backup is needed to find them again.
    const auto installAndRuinTheTail = [&] {
      Install(old);
      Package().GetAndBackUpIndexInfo();
      Save("lost", Letters(5000), -1);
    };
    FileWalk{.prepare = install, .act = [&] { Update(patch); }, .check = check}.Run(*this);
    FileWalk{.prepare = installAndRuinTheTail, .act = [&] { Update(patch); }, .check = check}.Run(*this);

    // After a full disk the same package object must be able to run the whole update again, so
    // here only the new entries are accepted.
    const auto tryTwice = [&] {
      try {
        Update(patch);
      } catch (const platform::Error&) {
        Update(patch);
      }
    };
    FileWalk{.prepare = install,
             .act = tryTwice,
             .check = [&] { EXPECT_EQ(ReadPackage(Path()), updated); },
             .faults = {FileFault::DiskFull}}
        .Run(*this);
  }
}

TEST_F(VornFileSystemThreads, ReadsDuringAnUpdateFindWholeEntries) {
  const std::string kept = Letters(3000), first = Letters(2000, 'A'), second = Letters(4000, 'N');
  Install({{"kept", kept}, {"changing", first}});
  Package().Close();

  // Three parties meet at the latch, two readers and the writer, so no write starts before both
  // readers are running.
  std::latch started(3);
  const auto read = [&](const std::stop_token& stop) {
    started.arrive_and_wait();
    // The loop tests for the stop at its end, so each reader makes at least one pass.
    do {
      ASSERT_EQ(Package().LoadFileBlock("kept", 5, 100), kept.substr(5, 100));
      ASSERT_THAT(Package().LoadFile("changing"), AnyOf(first, second));
      ASSERT_TRUE(Package().IsFileExist("changing"));
    } while (!stop.stop_requested());
  };
  // The threads use the latch and the lambda by reference. Being declared last they are destroyed
  // first, and a jthread then requests the stop and joins, so the readers run until the test ends.
  const std::jthread readers[] = {std::jthread(read), std::jthread(read)};
  started.arrive_and_wait();

  Package().Open();
  Package().GetAndBackUpIndexInfo();
  // An unknown size moves the entry with each save, so a reader's old bytes are not overwritten in
  // place. The last round is 199, an odd number, which leaves the second text.
  for (int round = 0; round < 200; ++round) Save("changing", round % 2 ? second : first, -1);
  Package().SaveIndexInfo();
  Package().CleanBackUpIndex();
  Package().Close();
  EXPECT_EQ(ReadPackage(Path()), (Entries{{"kept", kept}, {"changing", second}}));
}
}  // namespace
}  // namespace test
