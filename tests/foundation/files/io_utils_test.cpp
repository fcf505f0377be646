/*
 * Checks the stream path, whose scheme depends on the platform, and the string functions that cut
 * and normalize paths.
 */
#include "foundation/files/io_utils.h"

#include "platform/core/device.h"
#include "platform/files/folders.h"
#include "support/game_test.h"

namespace {
using namespace platform;

using IOUtilsTest = test::GameTest;

TEST_F(IOUtilsTest, TheStreamPathIsAUrlOnEveryPlatform) {
  using enum RuntimePlatform;
  for (const auto& [runtime, scheme] : {std::pair{Android, "package://"}, {WindowsPlayer, "file://"}}) {
    client.options.platform = static_cast<int>(runtime);
    // The platform is changed in the client's options, and the restart follows before the path is
    // asked for.
    Restart();
    EXPECT_EQ(IOUtils::GetStreamPath("a/b"), scheme + Folders::Instance().package + "/a/b");
  }
}

// Names are cut at the given separator alone, only the last suffix goes, and a dot in a folder's
// name counts for nothing.
TEST_F(IOUtilsTest, TakesPathsApart) {
  EXPECT_EQ(IOUtils::GetFileName("a/b\\c.x", '\\'), "c.x");
  EXPECT_EQ(IOUtils::GetFileName("whole.x", '/'), "whole.x");
  EXPECT_EQ(IOUtils::GetFilePathWithoutExtention("a/b.tar.gz"), "a/b.tar");
  EXPECT_EQ(IOUtils::GetFileNameWithoutExtention("a.d/plain", '/'), "plain");
  EXPECT_EQ(IOUtils::PathNormalize("Data\\地图/Z.TXT"), "data/地图/z.txt");
}
}  // namespace
