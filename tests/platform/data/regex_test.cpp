#include "platform/data/regex.h"

#include "support/world_test.h"

namespace platform {
namespace {
using testing::ElementsAre;

TEST(Regex, FindsCharactersNotBytes) {
  EXPECT_THAT(Regex("坏.").Matches("坏蛋 \xFF 坏人"), ElementsAre("坏蛋", "坏人"));
  EXPECT_THAT(Regex(R"([\u4e00-\u9fa5]+)").Matches("a汉字b"), ElementsAre("汉字"));
  EXPECT_THAT(Regex("a*").Matches("汉aa"), ElementsAre("", "aa", ""));
  EXPECT_THAT(Regex("a*?").Matches("a"), ElementsAre("", ""));
  EXPECT_THAT(Regex("b").Matches("\xE5"
                                 "b\xF0"),
              ElementsAre("b"));
  EXPECT_FALSE(Regex("Ä").IsMatch("ä"));
  EXPECT_TRUE(Regex("Ä", Regex::Case::Ignored).IsMatch("ä"));
}

TEST(Regex, RaisesForBadAndEndlessPatterns) {
  EXPECT_THAT([] { Regex("a("); }, test::Raises("\"a(\" is no regular expression"));
  EXPECT_THAT([] { Regex("(a*)*$").IsMatch("aaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaab"); },
              test::Raises("given up"));

  std::string runs;  // each is cheap on its own
  for (int run = 0; run < 100; ++run) runs += "aaaaaaaaaaaaaab";
  EXPECT_THAT([&] { Regex("(a+)+[cd]").IsMatch(runs); }, test::Raises("given up"));
}
}  // namespace
}  // namespace platform
