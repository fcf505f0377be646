#include "platform/files/replacement.h"

#include <thread>

#include "platform/files/files.h"
#include "support/data_path.h"
#include "support/file_walk.h"

namespace platform {
namespace {
using test::FileFault;
using testing::AnyOf, testing::ElementsAre;

struct Replacements : test::WorldTest {
  void ExpectOnlyTheFile(const testing::Matcher<std::string>& bytes) {
    EXPECT_THAT(Files::Read(path), testing::Optional(bytes));
    EXPECT_THAT(Files::List(test::DataPath("")), ElementsAre("save"));
  }

  void ReplaceInPieces() {
    Replacement replacement(path);
    replacement.Write("new and ");
    replacement.Write("long");
    replacement.Commit();
  }

  const std::string path = test::DataPath("save");
};
using ReplacementThreads = Replacements;

TEST_F(Replacements, AFailureLeavesTheOldFileAndNoDraft) {
  bool succeeded = false;
  test::FileWalk{.prepare = [&] { Files::Write(path, "old"); },
                 .act =
                     [&] {
                       succeeded = false;
                       ReplaceInPieces();
                       succeeded = true;
                     },
                 .check = [&] { ExpectOnlyTheFile(succeeded ? "new and long" : "old"); },
                 .faults = {FileFault::DiskFull, FileFault::Locked}}
      .Run(*this);
}

TEST_F(Replacements, AStopLeavesAWholeFileAndTheNextOneTakesItsDraft) {
  const auto check = [&] {
    EXPECT_THAT(Files::Read(path), AnyOf("old", "new and long"));
    Files::Replace(path, "next");
    ExpectOnlyTheFile("next");
  };
  test::FileWalk{.prepare = [&] { Files::Write(path, "old"); },
                 .act = [&] { ReplaceInPieces(); },
                 .check = check,
                 .faults = {FileFault::Stop}}
      .Run(*this);
}

TEST_F(Replacements, OfSeveralAtOnceTheLastToCommitWins) {
  {
    Replacement slow(path), abandoned(test::DataPath("./save"));
    slow.Write("slow");
    abandoned.Write("never");
    Files::Replace(path, "quick");
    EXPECT_EQ(Files::Read(path), "quick");
    slow.Commit();
  }
  ExpectOnlyTheFile("slow");
}

TEST_F(ReplacementThreads, NeverMixTheirBytes) {
  constexpr int Rounds = 100;
  const std::vector<std::string> versions = {"a", "bbbb", "cc", "ddddddd"};
  std::vector<std::jthread> threads;
  for (const std::string& version : versions) {
    threads.emplace_back([&] {
      for (int round = 0; round < Rounds; ++round) {
        Files::Replace(path, version);
        EXPECT_THAT(Files::Read(path).value(), testing::AnyOfArray(versions));
      }
    });
  }
  threads.clear();
  ExpectOnlyTheFile(testing::AnyOfArray(versions));
}
}  // namespace
}  // namespace platform
