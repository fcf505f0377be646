#include "platform/files/files.h"

#include <utime.h>

#include "platform/core/device.h"
#include "platform/files/file_error.h"
#include "platform/files/folders.h"
#include "support/data_path.h"
#include "support/world_test.h"

namespace platform {
namespace {
using namespace std::string_literals;
using test::DataPath;
using testing::ElementsAre, testing::HasSubstr, testing::IsEmpty, testing::ThrowsMessage;

using WholeFiles = test::WorldTest;
using PackageFolder = test::WorldTest;

TEST_F(WholeFiles, ReadBackAsWrittenWithNothingOfALongerOne) {
  const std::string path = DataPath("名 字");
  for (const std::string& bytes : {std::string(300'000, 'x'), "a\0\r\n\xFF"s, ""s}) {
    Files::Write(path, bytes);
    EXPECT_EQ(Files::Read(path), bytes);
    EXPECT_EQ(Files::Size(path), bytes.size());
  }
}

TEST_F(WholeFiles, AreReadToTheirEndWhateverSizeTheyClaim) {
  EXPECT_THAT(Files::Read("/proc/self/status").value(), HasSubstr("Threads:"));
}

TEST_F(WholeFiles, WhatIsMissingReadsAsNoneAndNeedsNoDeleting) {
  Files::Write(DataPath("file"), "");
  for (const std::string& path : {DataPath("none"), DataPath("none/below"), DataPath("file/below"), ""s}) {
    SCOPED_TRACE(path);
    EXPECT_FALSE(Files::Read(path));
    EXPECT_FALSE(Files::Exists(path));
    EXPECT_FALSE(Files::IsFolder(path));
    EXPECT_FALSE(Files::Size(path));
    EXPECT_FALSE(Files::LastAccess(path));
    EXPECT_THAT(Files::List(path), IsEmpty());
    EXPECT_NO_THROW(Files::DeleteTree(path));
  }
}

TEST_F(WholeFiles, OtherFailuresRaiseALineWithOperationAndPath) {
  const std::string folder = DataPath("folder"), file = DataPath("folder/file"), none = DataPath("none");
  Files::MakeFolders(folder);
  Files::Write(file, "kept");
  const std::pair<std::function<void()>, std::string> cases[] = {
      {[&] { Files::Read(folder); }, "cannot read " + folder},
      {[&] { Files::Write(none + "/two\nlines", ""); }, "cannot create " + none + "/two?lines"},
      {[&] { Files::Write("/dev/full", "x"); }, "cannot write /dev/full: Disk full"},
      {[&] { Files::Write(file + "\0.png"s, ""); }, "cannot use the path " + file + "?.png"},
      {[&] { Files::DeleteTree(folder + "\0/cache"s); }, "cannot use the path " + folder + "?/cache"},
      {[&] { Files::List(file); }, "cannot list " + file},
      {[&] { Files::MakeFolders(file + "/below"); }, "cannot make the folder " + file},
      {[&] { Files::Rename(none, file); }, "cannot rename " + none + " to " + file},
      {[&] { Files::Delete(folder); }, "cannot delete " + folder},
  };
  for (const auto& [call, line] : cases) EXPECT_THAT(call, ThrowsMessage<FileError>(HasSubstr(line)));
  EXPECT_EQ(Files::Read(file), "kept");
}

TEST_F(WholeFiles, AListHoldsOneLevelSortedByBytes) {
  Files::MakeFolders(DataPath("m//deep/"));
  for (const char* name : {"é", "b", "Z", ".hidden"}) Files::Write(DataPath(name), "");
  EXPECT_THAT(Files::List(DataPath("")), ElementsAre(".hidden", "Z", "b", "m", "é"));
  EXPECT_TRUE(Files::IsFolder(DataPath("m/deep")));
  EXPECT_FALSE(Files::IsFolder(DataPath("b")));
}

TEST_F(WholeFiles, DeletingATreeFollowsNoLink) {
  Files::MakeFolders(DataPath("tree/branch"));
  Files::MakeFolders(DataPath("outside"));
  Files::Write(DataPath("tree/branch/leaf"), "");
  Files::Write(DataPath("outside/precious"), "");
  std::filesystem::create_symlink(DataPath("outside"), DataPath("tree/link"));
  std::filesystem::create_symlink(DataPath("nowhere"), DataPath("tree/dangling"));
  std::filesystem::create_symlink(DataPath("outside"), DataPath("link"));

  Files::DeleteTree(DataPath("tree"));
  Files::DeleteTree(DataPath("link/"));
  EXPECT_THAT(Files::List(DataPath("")), ElementsAre("outside"));
  EXPECT_TRUE(Files::Exists(DataPath("outside/precious")));
}

TEST_F(WholeFiles, TheLastAccessIsNotTheLastChange) {
  const std::string path = DataPath("picture");
  Files::Write(path, "");
  const utimbuf times{.actime = 1'000'000, .modtime = 2'000'000};
  ASSERT_EQ(utime(path.c_str(), &times), 0);
  EXPECT_EQ(Files::LastAccess(path), std::chrono::system_clock::from_time_t(times.actime));
}

TEST_F(PackageFolder, IsAUrlOnAndroidAndAPathElsewhere) {
  Folders& folders = Folders::Instance();
  folders.package = DataPath("my package");
  Files::MakeFolders(folders.package);
  Files::Write(folders.package + "/file", "shipped");

  Device::Instance().platform = RuntimePlatform::Android;
  EXPECT_EQ(folders.PackageLocation(), "package://" + folders.package);
  EXPECT_EQ(folders.PackageUrl(), folders.PackageLocation());
  EXPECT_FALSE(Files::Read(folders.PackageLocation() + "/file"));
  EXPECT_THROW(Files::MakeFolders(folders.PackageLocation()), FileError);

  Device::Instance().platform = RuntimePlatform::IPhone;
  EXPECT_EQ(folders.PackageUrl(), "file://" + folders.package);
  EXPECT_EQ(Files::Read(folders.PackageLocation() + "/file"), "shipped");
}
}  // namespace
}  // namespace platform
