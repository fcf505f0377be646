#include "foundation/crypto/md5_utils.h"

#include "foundation/files/file_utils.h"
#include "support/world_test.h"

namespace foundation {
namespace {
using MD5UtilsTest = test::WorldTest;

// RFC 1321, appendix A.5.
TEST_F(MD5UtilsTest, MatchesThePublishedVectors) {
  const std::pair<std::string_view, std::string_view> cases[] = {
      {{}, "d41d8cd98f00b204e9800998ecf8427e"},
      {"a", "0cc175b9c0f1b6a831c399e269772661"},
      {"ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789", "d174ab98d277d9f5a5611c2c9f419d9f"},
  };
  for (const auto& [text, digest] : cases) EXPECT_EQ(MD5Utils::CreateMD5(text), digest);
}

TEST_F(MD5UtilsTest, ReadsAFileInPieces) {
  const std::string path = DataFolder() / "million";
  EXPECT_EQ(MD5Utils::BuildFileMd5(path), "");
  EXPECT_THAT(TakeLog(), test::Lines("文件:" + path + " 生成Md5值[Fail],reason:"));

  FileUtils::SaveBytes(path, std::string(1'000'000, 'a'));
  EXPECT_EQ(MD5Utils::BuildFileMd5(path), "7707d6ae4e027c70eea2a935c2296f21");
}
}  // namespace
}  // namespace foundation
