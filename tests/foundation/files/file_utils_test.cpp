/*
 * Checks reading, writing and taking apart of paths, first on real files in the test's data folder
 * and then on plain strings. The last test covers SafePath, which joins a folder and a name and
 * refuses names that could lead out of the folder.
 */
#include "foundation/files/file_utils.h"

#include "foundation/files/safe_path.h"
#include "foundation/files/string_externsions.h"
#include "support/file_walk.h"
#include "support/game_test.h"

namespace foundation {
namespace {
using namespace std::string_view_literals;
using test::Raises;

using FileUtilsTest = test::GameTest;

TEST_F(FileUtilsTest, WritesMakeFoldersAndLeaveNothingOfALongerFile) {
  const std::string folder = DataFolder(), path = folder + "/a/b/c.txt";
  EXPECT_EQ(FileUtils::LoadFile(path), std::nullopt);

  // LoadFile drops the byte order mark and LoadByteFile keeps it. WriterFile takes backslashes too
  // and ends the text with a newline. A file that isn't there gives nullopt, while a folder
  // raises.
  FileUtils::SaveText(path, "\uFEFFa longer text");
  EXPECT_EQ(FileUtils::LoadFile(path), "a longer text");
  EXPECT_EQ(FileUtils::LoadByteFile(path), "\uFEFFa longer text");

  FileUtils::WriterFile(folder + "\\a\\b\\c.txt", "short");
  EXPECT_EQ(FileUtils::LoadFile(path), "short\n");
  EXPECT_THAT([&] { FileUtils::LoadFile(folder); }, Raises("cannot read"));
}

TEST_F(FileUtilsTest, AFailureOrAStopLeavesTheOldFileOrTheNew) {
  const std::string path = DataFolder() / "saved/file";
  for (const auto write : {FileUtils::SaveText, FileUtils::WriterFile}) {
    test::FileWalk{
        .prepare = [&] { FileUtils::SaveBytes(path, "old"); },
        .act = [&] { write(path, "new"); },
        .check = [&] { EXPECT_THAT(FileUtils::LoadFile(path), testing::AnyOf("old", "new", "new\n")); },
    }
        .Run(*this);
  }
}

TEST_F(FileUtilsTest, TakesPathsApart) {
  // A dot in a folder's name starts no suffix. The file name is cut at either kind of slash but
  // the directory only at "/", so "dir/sub\name.ext" lies in "dir".
  const struct {
    std::string_view path, directory, name, stem;
  } cases[] = {
      {"dir/sub/name.a.ext", "dir/sub", "name.a.ext", "name.a"},
      {"name.ext", "", "name.ext", "name"},
      {"dir.d/name", "dir.d", "name", "name"},
      {"dir/sub\\name.ext", "dir", "name.ext", "name"},
      {"", "", "", ""},
  };
  for (const auto& [path, directory, name, stem] : cases) {
    EXPECT_EQ(FileUtils::GetDirectoryName(path), directory);
    EXPECT_EQ(StringExternsions::FileName(path), name);
    EXPECT_EQ(StringExternsions::TrimSuffix(path), stem);
  }
  EXPECT_EQ(StringExternsions::EngineAssetBundleName("ui/main"), "ui/main.u");
}

TEST(SafePath, KeepsNamesInTheirFolder) {
  // Dots are refused only when ".." is the whole part, so "..b" and "c.." pass.
  EXPECT_EQ(SafePath::Join("/data", "a\\..b/c.."), "/data/a/..b/c..");
  EXPECT_EQ(SafePath::JoinName("/data/", "a.pkg"), "/data/a.pkg");

  // The views carry their length, so the name with a null inside arrives whole and not as "a".
  for (const auto name :
       {""sv, "/etc"sv, "\\etc"sv, "C:\\a"sv, ".."sv, "../a"sv, "a/.."sv, "a\\..\\b"sv, "a\0b"sv}) {
    EXPECT_THAT([&] { SafePath::Join("/data", name); }, Raises("the name")) << name;
    EXPECT_THAT([&] { SafePath::JoinName("/data", name); }, Raises("the name")) << name;
  }
  for (const char* name : {"a/b", "a\\b", "."}) {
    EXPECT_THAT([&] { SafePath::JoinName("/data", name); }, Raises("no plain file name")) << name;
  }
}
}  // namespace
}  // namespace foundation
