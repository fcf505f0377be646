/*
 * Tests the tools that make file operations fail on purpose. FileWalk repeats an act and strikes
 * it at one file operation after another, checking what is left on the disk each time. FileProbe
 * records the operations and can be armed with a single fault. The walks that are meant to fail
 * run under a fake reporter, so their failures become texts to compare and do not fail the test
 * itself.
 */
#include "support/file_walk.h"

#include <gtest/gtest-spi.h>

#include "platform/core/engine_log.h"
#include "platform/core/pool.h"
#include "platform/core/singleton.h"
#include "platform/files/files.h"
#include "support/data_path.h"

namespace test {
namespace {
using platform::FileError, platform::Files;
using testing::AllOf, testing::AnyOf, testing::ElementsAre, testing::HasSubstr, testing::IsEmpty;

// Writes a file in its destructor, so a singleton of it touches the disk during the shutdown. A
// stopped write throws, and an exception that left a destructor would end the program, hence
// RunLogged.
struct WritesAsItGoes {
  ~WritesAsItGoes() {
    platform::RunLogged("going", [&] { Files::Write(path, "bye"); });
  }
  std::string path = DataPath("farewell");
};

struct FileWalks : WorldTest {
  std::vector<std::string> FailuresOf(const FileWalk& walk) {
    testing::TestPartResultArray results;
    {
      // The reporter catches failures of this thread while it lives. Its block ends before the
      // results are read, so later expectations report as usual.
      const testing::ScopedFakeTestPartResultReporter reporter(&results);
      walk.Run(*this);
    }
    std::vector<std::string> failures;
    for (int i = 0; i < results.size(); ++i) failures.push_back(results.GetTestPartResult(i).message());
    return failures;
  }
};
using FileWalkThreads = FileWalks;
using FileProbes = WorldTest;

// Files::Write first creates the file and then writes the bytes. A fault at operation 1 leaves
// "old" in place, but one at operation 2 strikes when the old content is already gone, so the
// check fails there, once for each fault.
TEST_F(FileWalks, FindTheOperationAtWhichAnUnsafeWriteLosesTheFile) {
  const std::string path = DataPath("save");
  const FileWalk walk{.prepare = [&] { Files::Write(path, "old"); },
                      .act = [&] { Files::Write(path, "new"); },
                      .check = [&] { EXPECT_THAT(Files::Read(path), AnyOf("old", "new")); },
                      .faults = {FileFault::Stop, FileFault::DiskFull}};
  EXPECT_THAT(FailuresOf(walk), ElementsAre(HasSubstr("Stop at file operation 2: write " + path),
                                            HasSubstr("DiskFull at file operation 2: write " + path)));
}

// A walk without a file operation would prove nothing, so it counts as a failure. An error that
// the act throws by itself is not taken for an injected fault and reaches the caller.
TEST_F(FileWalks, FailWithoutAnOperationAndPassOnAnErrorOfTheActItself) {
  EXPECT_THAT(FailuresOf({.act = [] {}, .check = [] {}}), ElementsAre(HasSubstr("no file operation")));
  const FileWalk broken{.act = [] { throw platform::Error("broken"); }, .check = [] {}};
  EXPECT_THROW(broken.Run(*this), platform::Error);
}

TEST_F(FileWalkThreads, AStopHoldsForJobsAndForTheShutDown) {
  std::vector<std::string> left;
  FileWalk{.prepare = [] { platform::Singleton<WritesAsItGoes>(); },
           .act = [] { platform::Pool::Run([] { Files::Write(DataPath("job"), "done"); }); },
           .check =
               [&] {
                 left.push_back(Files::Read(DataPath("job")).value_or("none") + ',' +
                                Files::Read(DataPath("farewell")).value_or("none"));
               },
           .faults = {FileFault::Stop}}
      .Run(*this);
  // The job and the farewell take two operations each, create and write. Stops at 1 to 4 give the
  // first four texts, and the last comes from the run in which nothing was struck. A missing file
  // reads as "none", one created but not written as an empty text. The check sees the farewell, so
  // it runs after the shutdown.
  EXPECT_THAT(left, ElementsAre("none,none", ",none", "done,none", "done,", "done,bye"));
}

// What changes nothing is not recorded: the second MakeFolders, the Read and the Delete of a file
// already gone. Replace writes a draft and renames it, and DeleteTree removes the contents before
// the folder.
TEST_F(FileProbes, RecordEveryChangeAndNothingElse) {
  const std::string folder = DataPath("a"), inner = DataPath("a/b"), file = DataPath("a/f");
  const std::string draft = file + ".1.draft";
  const FileProbe probe;
  Files::MakeFolders(inner);
  Files::MakeFolders(inner);
  Files::Replace(file, "bytes");
  Files::Read(file);
  Files::DeleteTree(folder);
  Files::Delete(file);
  EXPECT_THAT(probe.Operations(),
              ElementsAre("make the folder " + folder, "make the folder " + inner, "create " + draft,
                          "write " + draft, "rename " + draft + " to " + file, "delete " + inner,
                          "delete " + file, "delete " + folder));
}

TEST_F(FileProbes, AFailureStrikesOnceInTheWordsThatDialogsLookFor) {
  const std::string path = DataPath("f");
  FileProbe probe;
  for (const auto& [fault, words] : {std::pair(FileFault::DiskFull, "Disk full"),
                                     std::pair(FileFault::Locked, "Sharing violation on path")}) {
    // Operation 2 is the write itself, after the create. The fault is spent by striking, so the
    // second Write succeeds without disarming the probe.
    probe.Arm(fault, 2);
    EXPECT_THAT(
        [&] { Files::Write(path, "lost"); },
        testing::Throws<FileError>(
            AllOf(testing::Property(&FileError::what, testing::StrEq("cannot write " + path + ": " + words)),
                  testing::Property(&FileError::Reason, words))));
    EXPECT_NO_THROW(Files::Write(path, "kept"));
  }
}

TEST_F(FileProbes, AnExemptFolderGoesOnAfterAStop) {
  FileProbe probe(DataPath("log"));
  probe.Arm(FileFault::Stop);
  Files::MakeFolders(DataPath("log"));
  Files::Write(DataPath("log/today"), "line");
  EXPECT_THAT(probe.Operations(), IsEmpty());

  // "login" begins with the letters of the exempt folder but does not lie in it. The rename starts
  // inside and ends outside, so it is refused as well. Both throw, since a Stop, unlike the other
  // faults, goes on after its first strike.
  EXPECT_THROW(Files::Write(DataPath("login"), "name"), FileError);
  EXPECT_THROW(Files::Rename(DataPath("log/today"), DataPath("out")), FileError);
  Files::Delete(DataPath("log/today"));
  EXPECT_THAT(Files::List(DataPath("")), ElementsAre("log"));
}
}  // namespace
}  // namespace test
