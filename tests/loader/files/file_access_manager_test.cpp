/*
 * Checks file access by name in its two modes: from the package, or from loose files under the
 * runtime folder when IsUseFileSystem is off. The fixture stores the same names in both places
 * with different texts, so each answer shows where it came from. A patch zip is applied in both
 * modes. Further tests try names that lead outside the folder, the Lua binding and the library
 * loader, which reads loose files.
 */
#include "loader/files/file_access_manager.h"

#include "foundation/files/file_utils.h"
#include "foundation/system/system_config.h"
#include "loader/files/lib_loader.h"
#include "loader/package/vorn_file_system.h"
#include "platform/script/lua_state.h"
#include "support/data_path.h"
#include "support/game_test.h"
#include "support/packages.h"
#include "support/zips.h"

namespace {
using namespace test;
using namespace testing;
using Answers = FileAccessManager::Answers;

// The middle one exists nowhere. The package leaves it out of the answers, and loose files answer
// it with nullopt.
const FileAccessManager::Requests ThreeFiles{{"1", "a/b.bin"}, {"2", "missing"}, {"3", "a/deep/c"}};

// The same names in the package and as loose files.
class FileAccessManagerTest : public GameTest {
 protected:
  FileAccessManagerTest() {
    SystemConfig::Instance().RuntimeResourcePath = root;
    FileUtils::SaveBytes(root + VornFileSystem::FILE_NAME(),
                         PackageOf({{"a/b.bin", "packed"}, {"a/deep/c", "packed c"}}));
    VornFileSystem::Instance().Init();
    FileUtils::SaveBytes(root + "a/b.bin", "loose");
    FileUtils::SaveBytes(root + "a/deep/c", "loose c");
    FileUtils::SaveBytes(patch, ZipOf({{"a/b.bin", "patched"}, {"d.u", "bundle"}}, ZipPassword()));
  }

  const std::string root = DataPath("root/");
  const std::string patch = DataPath("patch.zip");
};

TEST_F(FileAccessManagerTest, ReadsAndPatchesThePackage) {
  EXPECT_TRUE(FileAccessManager::IsFileExist("a\\b.bin"));
  EXPECT_EQ(FileAccessManager::LoadBytes("a\\b.bin"), "packed");
  EXPECT_EQ(FileAccessManager::LoadText("a\\b.bin"), "packed");
  EXPECT_EQ(FileAccessManager::LoadBytes("missing"), std::nullopt);
  // In the package a missing text is empty, while missing bytes are nullopt; among loose files a
  // missing text is nullopt too.
  EXPECT_EQ(FileAccessManager::LoadText("missing"), "");
  // Only the folder's own level is listed: "a/deep/c" is not there.
  EXPECT_THAT(FileAccessManager::GetFileNamesByDirectory("a"), ElementsAre("a/b.bin"));
  EXPECT_EQ(FileAccessManager::LoadFiles(ThreeFiles), (Answers{{"1", "packed"}, {"3", "packed c"}}));
  EXPECT_THAT(TakeLog(), Lines("File not exist in VornFileSystem"));

  FileAccessManager::DecompressFile(patch);
  EXPECT_EQ(FileAccessManager::LoadText("a/b.bin"), "patched");
  // The patched entry went into the package and left the loose file of that name alone; "d.u"
  // became a loose file.
  EXPECT_EQ(FileUtils::LoadFile(root + "a/b.bin"), "loose");
  EXPECT_EQ(FileUtils::LoadFile(root + "d.u"), "bundle");
}

TEST_F(FileAccessManagerTest, ReadsAndPatchesLooseFilesButTakesBlocksFromThePackage) {
  SystemConfig::Instance().IsUseFileSystem = false;
  EXPECT_TRUE(FileAccessManager::IsFileExist("a\\b.bin"));
  EXPECT_FALSE(FileAccessManager::IsFileExist("a"));
  EXPECT_EQ(FileAccessManager::LoadBytes("a\\b.bin"), "loose");
  EXPECT_EQ(FileAccessManager::LoadText("missing"), std::nullopt);
  EXPECT_THAT(FileAccessManager::GetFileNamesByDirectory("a"), ElementsAre(root + "a/b.bin"));
  // Listed names carry the root, and such an absolute name can be loaded because it lies inside
  // the root.
  EXPECT_EQ(FileAccessManager::LoadText(root + "a/b.bin"), "loose");
  EXPECT_EQ(FileAccessManager::LoadBytes("a"), std::nullopt);
  EXPECT_THAT([] { FileAccessManager::GetFileNamesByDirectory("missing"); }, Raises("cannot list"));
  EXPECT_EQ(FileAccessManager::LoadFiles(ThreeFiles),
            (Answers{{"1", "loose"}, {"2", std::nullopt}, {"3", "loose c"}}));

  FileAccessManager::DecompressFile(patch);
  EXPECT_EQ(FileAccessManager::LoadText("a/b.bin"), "patched");
  // The patch changed the loose file, but blocks still come from the package: "packed" from place
  // 1, four bytes, is "acke".
  EXPECT_EQ(FileAccessManager::LoadFileBlock("a/b.bin", 1, 4), "acke");
}

TEST_F(FileAccessManagerTest, NoLooseNameLeadsOutOfTheRuntimeFolder) {
  SystemConfig::Instance().IsUseFileSystem = false;
  EXPECT_THAT([] { FileAccessManager::LoadBytes("../patch.zip"); }, Raises("\"..\" step"));
  EXPECT_THAT([&] { FileAccessManager::LoadText(patch); }, Raises("is absolute"));
  EXPECT_THAT([] { FileAccessManager::GetFileNamesByDirectory(".."); }, Raises("\"..\" step"));
}

TEST_F(FileAccessManagerTest, ServesScripts) {
  platform::LuaState lua;
  lua.BindAll();
  // fmt turns doubled braces into single ones and puts the zip path in as a quoted string. The
  // first two values said are the progress counts of the second call, one for each entry; "atc" is
  // "patched" from place 1, three bytes.
  const std::string script = fmt::format(R"(
    local files, said = FileAccessManager, {{}}
    local function say(value) said[#said + 1] = tostring(value) end
    files.DecompressFile({0:?})
    files.DecompressFile({0:?}, say)
    say(files.IsFileExist("a/b.bin"))
    say(files.GetFileNamesByDirectory("a")[1])
    say(files.LoadText("a/b.bin"))
    say(files.LoadBytes("missing"))
    say(files.LoadFileBlock("a/b.bin", 1, 3))
    local answer = files.LoadFiles({{{{Key = "k", Value = "a/deep/c"}}}})[1]
    say(answer.Key .. "=" .. answer.Value)
    say(files.New() ~= nil)
    return table.concat(said, ","))",
                                         patch);
  EXPECT_EQ(lua.RunChunk<std::string>(script, "case"), "1,2,true,a/b.bin,patched,nil,atc,k=packed c,true");
}

TEST_F(FileAccessManagerTest, LibLoaderReadsBetweenItsTwoFixedParts) {
  LibLoader::Instance().Dll_PATH = root + "a/";
  LibLoader::Instance().DLL_SUFFIX = ".bin";
  // The name is Dll_PATH + "b" + DLL_SUFFIX, and the text is the loose one, not the package's.
  EXPECT_EQ(LibLoader::loadLib("b"), "loose");
  EXPECT_EQ(LibLoader::loadLib("missing"), std::nullopt);
}
}  // namespace
