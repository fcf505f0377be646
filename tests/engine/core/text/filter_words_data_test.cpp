#include "engine/core/text/filter_words_data.h"

#include "engine/core/text/ui_chat_manager.h"
#include "foundation/files/file_utils.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/system_config.h"
#include "foundation/text/text_utils.h"
#include "loader/package/vorn_file_system.h"
#include "support/game_test.h"
#include "support/packages.h"

namespace {
using namespace test;
using enum FilterWordsType;
using enum FilterWordsRangeType;

constexpr FilterWordsRangeType AllPasses = ShieldWords | RegexWords | SpecialWords;

class FilterWordsDataTest : public GameTest {
 protected:
  // A new world with these two files.
  void UseLists(std::string_view words, std::string_view patterns) {
    Restart();
    const std::string& root = SystemConfig::Instance().ResPath = DataFolder() / "";
    FileUtils::SaveText(root + "data/filter_words/shield_words.txt", words);
    FileUtils::SaveText(root + "data/filter_words/regex_words.txt", patterns);
  }

  static std::string Chat(std::string_view text) { return UIChatManager::Instance().FilterWords(text); }

  // Marks finds with brackets in place of the colour tags.
  static std::string Filter(std::string_view text, FilterWordsType type, FilterWordsRangeType range) {
    const std::string filtered = FilterWordsData::Instance().FilterContent(text, type, range);
    return foundation::ReplaceAll(foundation::ReplaceAll(filtered, "<color=#FF0000>", "["), "</color>", "]");
  }
};

TEST_F(FilterWordsDataTest, CleansAChatLineWithTheGamesLists) {
  EXPECT_EQ(Chat("cheater! gold for sale, 笨蛋\n"), "*! *, *\n");
  EXPECT_EQ(Chat("Well met, friend."), "Well met, friend.");
}

TEST_F(FilterWordsDataTest, StarsAndMarksWordsAndPatterns) {
  struct {
    const char *words, *patterns, *text, *starred, *marked;
  } const cases[] = {
      {"ab,abc", "", "xabcx ab AB", "x*cx * AB", "x[ab]cx [ab] AB"},
      {"a,,bc,坏,坏蛋", "", "a bc 坏 坏蛋", "a * 坏 *", "a [bc] 坏 [坏蛋]"},
      {"y,xy,yz", "", "xyz", "x*", "x[yz]"},  // by first characters, as the file first has them
      {"ab, cd,ef\n", "", "cd ef cd", "cd ef*", "cd ef[ cd]"},
      {",", "ba+d\n", "bd baad", "* *", "[bd] [baad]"},
      {",", "ab \r\n\nx*\ncd", "ab cd", "* cd", "[ab] cd"},  // the last line is not ended
      {",", "^ab\n", "ab cab", "* c*", "[ab] c[ab]"},        // the matched text, wherever it stands
      {",", "ab\na[b]\n", "ab ab", "* *", "[ab] [ab]"},
      {"ab", "\\*x\n", "abx", "*", "[ab]x"},  // the patterns see what the words left
  };
  for (const auto& [words, patterns, text, starred, marked] : cases) {
    UseLists(words, patterns);
    EXPECT_EQ(Chat(text), starred);
    EXPECT_EQ(Filter(text, ChangedWithRedColor, ShieldWords | RegexWords), marked);
  }
}

TEST_F(FilterWordsDataTest, FindsAllPunctuationButTheBacktickAndNeverItsOwnTags) {
  for (char letter = ' '; letter <= '~'; ++letter) {
    const std::string text(1, letter);
    const bool isSpecial = std::ispunct(letter) && letter != '`';
    EXPECT_EQ(Filter(text + "好" + text, ReplacedWithStar, SpecialWords),
              isSpecial ? "*好*" : text + "好" + text);
    EXPECT_EQ(Filter(text, ChangedWithRedColor, SpecialWords), isSpecial ? "[" + text + "]" : text);
  }
}

TEST_F(FilterWordsDataTest, TheRangePicksThePassesAndSpecialCharactersGoFirst) {
  UseLists("ab,x!y", "cd\n");
  const std::pair<FilterWordsRangeType, const char*> cases[] = {
      {{}, "ab cd x!y"},           {ShieldWords, "* cd *"}, {RegexWords, "ab * x!y"},
      {SpecialWords, "ab cd x*y"}, {AllPasses, "* * x*y"},
  };
  for (const auto& [range, expected] : cases)
    EXPECT_EQ(Filter("ab cd x!y", ReplacedWithStar, range), expected);
}

TEST_F(FilterWordsDataTest, PassesOverABadPatternAndForOneMessageOverAnEndlessOne) {
  UseLists(",", "(open\n^(a|aa)*$\ncd\n");
  EXPECT_EQ(Chat("cd"), "*");
  EXPECT_THAT(TakeLog(), Lines("(open"));

  const std::string endless(80, 'a');
  for (int message = 0; message < 2; ++message) EXPECT_EQ(Chat(endless + "cd"), endless + "*");
  EXPECT_THAT(TakeLog(), Lines("given up"));
  EXPECT_EQ(Chat("aaa"), "*");
}

TEST_F(FilterWordsDataTest, WithoutFilesItFindsNothing) {
  SystemConfig::Instance().ResPath = DataFolder() / "";
  EXPECT_EQ(Chat("cheater"), "cheater");
  EXPECT_EQ(Chat("gold for sale"), "gold for sale");
  EXPECT_THAT(TakeLog(), Lines("InitFilterDict strContent is empty!!!!!"));
}

TEST_F(FilterWordsDataTest, OnlyKnownPlatformsReadTheLists) {
  for (const int platform : {0, 2, 7, 8, 11, 1}) {
    client.options.platform = platform;
    Restart();
    EXPECT_EQ(Chat("cheater"), platform == 1 ? "cheater" : "*") << platform;
  }
  EXPECT_THAT(TakeLog(), Lines("strContent is empty"));
}

TEST_F(FilterWordsDataTest, InReleaseModeTheListsComeFromThePackage) {
  SystemConfig::Instance().ReleaseMode = true;
  const std::string path = DataFolder() / "package";
  FileUtils::SaveBytes(path, PackageOf({{"data/filter_words/shield_words.txt", "rascal,"}}));
  VornFileSystem::Instance().Init(path);

  EXPECT_EQ(Chat("rascal cheater"), "* cheater");
  LoggerHelper::WriteWaiting();
  EXPECT_THAT(TakeInfo(), testing::IsSupersetOf({testing::HasSubstr("filter_words/shield_words.txt,存在"),
                                                 testing::HasSubstr("filter_words/regex_words.txt,找不到")}));
}
}  // namespace
