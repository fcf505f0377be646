#include "foundation/text/text_utils.h"

#include <gmock/gmock.h>

namespace foundation {
namespace {
TEST(TextUtils, TrimsWholeCharacters) {
  EXPECT_EQ(Trim("\u3000 a b\u00A0\r\n"), "a b");
  EXPECT_EQ(TrimEnd(" à "), " à");  // its second byte is that of the no-break space
  EXPECT_EQ(Trim("\xE2\x80"), "\xE2\x80");
  EXPECT_EQ(Trim(" \t"), "");
}

TEST(TextUtils, SplitsAndReplaces) {
  EXPECT_THAT(Split(",a,,b,", ','), testing::ElementsAre("", "a", "", "b", ""));
  EXPECT_EQ(ReplaceAll("aaa", "aa", "aaa"), "aaaa");
  EXPECT_EQ(ReplaceAll("a", "", "b"), "a");
  EXPECT_EQ(CommonUtils::ReplaceFirst("a.b.c.d", ".", "/", 2), "a.b/c.d");
  EXPECT_EQ(CommonUtils::ReplaceFirst("a.b", ".", "/", 9), "a.b");
  EXPECT_EQ(CommonUtils::ReplaceLast("a.b.c", ".", "//"), "a.b//c");
}
}  // namespace
}  // namespace foundation
