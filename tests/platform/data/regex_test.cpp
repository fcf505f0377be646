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

TEST(Regex, HasPatienceForManyWordsInALongText) {
  std::string words = "end", text;
  for (int word = 0; word < 200; ++word) words += "|a" + std::to_string(word);
  for (int word = 0; word < 5000; ++word) text += "an area ";
  EXPECT_TRUE(Regex(words).IsMatch(text + "end"));
}

TEST(Regex, RaisesForBadAndEndlessPatterns) {
  EXPECT_THAT([] { Regex("a("); }, test::Raises("\"a(\" is no regular expression"));
  EXPECT_THAT([] { Regex("(a*)*$").IsMatch("aaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaab"); },
              test::Raises("given up"));

  std::string runs;  // each is cheap on its own
  for (int run = 0; run < 100; ++run) runs += "aaaaaaaaaaaaaab";
  EXPECT_THAT([&] { Regex("(a+)+[cd]").IsMatch(runs); }, test::Raises("given up"));
  const std::string blanks = std::string(20'000, ' ').append("x sale");
  EXPECT_THAT([&] { Regex(R"(\s*sale)").IsMatch(blanks); }, test::Raises("given up"));
}
}  // namespace
}  // namespace platform
