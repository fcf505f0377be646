#include "engine/core/text/game_language_util.h"

#include "support/config_rows.h"
#include "support/game_test.h"

namespace {
using namespace test;
using Language = GameLanguageUtil;

class GameLanguageUtilTest : public GameTest {
 protected:
  std::map<int32_t, engine::ChineseRow>& texts = ConfigRows::Instance().texts;
};

TEST_F(GameLanguageUtilTest, ResolvesLineBreaksAndStyles) {
  texts[5] = {"one\\n$(1,two)"};
  texts[6] = {};
  EXPECT_EQ(Language::GetContent(5), "one\n<b>two</b>");
  EXPECT_EQ(Language::GetSourceContent(5), "one\n$(1,two)");
  EXPECT_EQ(Language::GetContent(6), "");
}

TEST_F(GameLanguageUtilTest, AMissingTextNamesItsId) {
  EXPECT_EQ(Language::GetContent(12345), "no text <b>12345</b>");
  EXPECT_EQ(Language::GetSourceContent(12345), "no text $(1,12345)");
  texts.clear();
  EXPECT_THAT([] { Language::GetContent(12345); }, Raises("chinese has neither row 12345 nor row -1"));
  Restart();
  EXPECT_THAT([] { Language::GetContent(12345); }, Raises("not built yet: XMLManager.chinese"));
}

TEST_F(GameLanguageUtilTest, TakesIdsAsTexts) {
  texts[0] = {"zero"};
  texts[5] = {"five"};
  EXPECT_EQ(Language::GetContent("5"), "five");
  EXPECT_EQ(Language::GetContent(foundation::NullableText()), "zero");
  EXPECT_EQ(Language::GetContent(std::vector<std::string>{"5", "0", "5"}), "fivezerofive");
  EXPECT_ANY_THROW(Language::GetContent(""));
  EXPECT_THAT([] { Language::GetContent("5x"); }, Raises("5x"));
}

TEST_F(GameLanguageUtilTest, FillsInArgumentsAfterTheStyles) {
  texts[5] = {"$(1,{0}) has {1}"};
  const std::vector<Language::Argument> fromScript = {"$(1,Ann)", 1.5f};
  for (const std::string& text :
       {Language::GetContent(5, "$(1,Ann)", 1.5f), Language::GetContent(5, fromScript),
        Language::GetContent("5", "$(1,Ann)", 1.5f), Language::GetString(5, "$(1,Ann)", 1.5f),
        Language::GetString("$(1,{0}) has {1}", fromScript)}) {
    EXPECT_EQ(text, "<b>$(1,Ann)</b> has 1.5");
  }
}

TEST_F(GameLanguageUtilTest, WithoutArgumentsOnlySomeFormsReadBraces) {
  texts[5] = {"{{a}}"};
  const Language::Arguments none;
  EXPECT_EQ(Language::GetContent(5, none), "{{a}}");
  EXPECT_EQ(Language::GetString(5), "{{a}}");
  EXPECT_EQ(Language::GetContent("5"), "{{a}}");
  EXPECT_EQ(Language::GetContent("5", none), "{a}");
  EXPECT_EQ(Language::GetString("{{a}}"), "{a}");
}

TEST_F(GameLanguageUtilTest, NumeralsAndWeekdays) {
  texts = {{43, {"before"}}, {44, {"一"}}, {51, {"八"}}, {53, {"十"}}, {54, {"after"}}};
  EXPECT_EQ(Language::GetChineseNum(1) + Language::GetChineseNum(10), "一十");
  EXPECT_EQ(Language::GetWeekday(1) + Language::GetWeekday(7), "周一周日");

  EXPECT_EQ(Language::GetChineseNum(0), "before");
  EXPECT_EQ(Language::GetChineseNum(11), "after");
  EXPECT_EQ(Language::GetWeekday(8), "周八");
  EXPECT_THAT(TakeLog(), Lines("不存在数字:0", "不存在数字:11", "不存在Weekday:8"));
}
}  // namespace
