/*
 * Writes small script files whose text names the place they lie in, so that what the loader reads
 * back tells which place won. StartOn picks platform and mode, and a loader is built only after
 * it. The second test keeps one loader for its searches, because what it remembers is the point.
 */
#include "lua/driver/game_lua_file_loader.h"

#include "foundation/system/system_config.h"
#include "platform/core/device.h"
#include "platform/files/files.h"
#include "support/data_path.h"
#include "support/game_test.h"

namespace {
using namespace platform;

void WriteFile(const std::string& name, std::string_view text) {
  const std::string path = test::DataPath(name);
  Files::MakeFolders(path.substr(0, path.rfind('/')));
  Files::Write(path, text);
}

class GameLuaFileLoaderTest : public test::GameTest {
 protected:
  void StartOn(RuntimePlatform platform, bool releaseMode) {
    client.options.platform = static_cast<int>(platform);
    Restart();
    SystemConfig& config = SystemConfig::Instance();
    config.ReleaseMode = releaseMode;
    config.IsUseFileSystem = false;  // the resources lie in a folder, too
    config.RuntimeResourcePath = test::DataPath("runtime/");
    config.ResPath = test::DataPath("loose/");
  }
};

// The script a.lua lies in all three places, so a wrong choice shows as another text, not as a
// failed read.
TEST_F(GameLuaFileLoaderTest, PlatformAndModeDecideWhereScriptsComeFrom) {
  WriteFile("runtime/data/lua/a.lua", "resource");
  WriteFile("runtime/Lua/a.lua", "override");
  WriteFile("loose/data/lua/a.lua", "loose");
  const struct {
    RuntimePlatform platform;
    bool releaseMode;
    std::string source;
  } cases[] = {
      {RuntimePlatform::Android, false, "override"},      {RuntimePlatform::IPhone, false, "override"},
      {RuntimePlatform::WindowsPlayer, true, "override"}, {RuntimePlatform::WindowsPlayer, false, "loose"},
      {RuntimePlatform::WindowsEditor, true, "resource"}, {RuntimePlatform::MacEditor, false, "loose"},
      {RuntimePlatform::MacPlayer, true, "loose"},
  };
  for (const auto& [platform, releaseMode, source] : cases) {
    StartOn(platform, releaseMode);
    GameLuaFileLoader loader;
    EXPECT_TRUE(loader.Exists("a.lua"));
    EXPECT_EQ(loader.ReadAllBytes("a.lua"), source) << static_cast<int>(platform) << ' ' << releaseMode;
  }
}

TEST_F(GameLuaFileLoaderTest, SearchesThreeFoldersAndRemembersWhatItFinds) {
  WriteFile("runtime/Lua/own.lua", "override");
  WriteFile("runtime/data/lua/binding/ui/b.lua", "third");
  WriteFile("runtime/data/lua/system/ui/b.lua", "second");
  WriteFile("loose/outside.lua", "");
  StartOn(RuntimePlatform::Android, false);
  GameLuaFileLoader loader;
  EXPECT_EQ(loader.ReadAllBytes("ui/b.lua"), "second");
  // A script that lies only in the override folder does not exist for the loader. The miss is
  // remembered as well: own.lua is still not found after it is written to data/lua.
  EXPECT_FALSE(loader.Exists("own.lua"));
  WriteFile("runtime/data/lua/own.lua", "late");
  WriteFile("runtime/data/lua/ui/b.lua", "late");
  EXPECT_FALSE(loader.Exists("own.lua"));
  EXPECT_EQ(loader.ReadAllBytes("ui/b.lua"), "second");

  WriteFile("runtime/Lua/b.lua", "override");
  EXPECT_EQ(loader.ReadAllBytes("ui/b.lua"), "override");
  Files::Delete(test::DataPath("runtime/Lua/b.lua"));
  Files::Delete(test::DataPath("runtime/data/lua/system/ui/b.lua"));
  EXPECT_THAT([&] { loader.ReadAllBytes("ui/b.lua"); }, test::Raises("\"ui/b.lua\" cannot be read"));

  // From loose/data/lua this path leads to loose/outside.lua, which exists, yet the step upwards
  // raises instead of giving an answer.
  StartOn(RuntimePlatform::MacPlayer, false);
  EXPECT_THAT([] { GameLuaFileLoader().Exists("../../outside.lua"); }, test::Raises("step"));
}
}  // namespace
