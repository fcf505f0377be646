#include "engine/core/text/game_language_util.h"

#include "support/game_test.h"
#include "support/tables.h"

namespace {
using namespace test;
using Language = GameLanguageUtil;

class GameLanguageUtilTest : public GameTest {
 protected:
  GameLanguageUtilTest() {
    SetRows("font_style", {"<id>1</id><bold>1</bold>"});
    SetRows("chinese", {"<id>-1</id><content>no text $(1,{0})</content>"});
  }

  static void AddText(int32_t id, std::string_view text) {
    AddRows("chinese", {fmt::format("<id>{}</id><content>{}</content>", id, text)});
  }
};

TEST_F(GameLanguageUtilTest, ResolvesLineBreaksAndStyles) {
  AddText(5, "one\\n$(1,two)");
  AddRows("chinese", {"<id>6</id>"});
  EXPECT_EQ(Language::GetContent(5), "one\n<b>two</b>");
  EXPECT_EQ(Language::GetSourceContent(5), "one\n$(1,two)");
  EXPECT_EQ(Language::GetContent(6), "");
}

TEST_F(GameLanguageUtilTest, AMissingTextNamesItsId) {
  EXPECT_EQ(Language::GetContent(12345), "no text <b>12345</b>");
  EXPECT_EQ(Language::GetSourceContent(12345), "no text $(1,12345)");
  SetRows("chinese", {});
  EXPECT_THAT([] { Language::GetContent(12345); }, Raises("chinese has neither row 12345 nor row -1"));
}

TEST_F(GameLanguageUtilTest, TakesIdsAsTexts) {
  AddText(0, "zero");
  AddText(5, "five");
  EXPECT_EQ(Language::GetContent("5"), "five");
  EXPECT_EQ(Language::GetContent(foundation::NullableText()), "zero");
  EXPECT_EQ(Language::GetContent(std::vector<std::string>{"5", "0", "5"}), "fivezerofive");
  EXPECT_ANY_THROW(Language::GetContent(""));
  EXPECT_THAT([] { Language::GetContent("5x"); }, Raises("5x"));
}

TEST_F(GameLanguageUtilTest, FillsInArgumentsAfterTheStyles) {
  AddText(5, "$(1,{0}) has {1}");
  const std::vector<Language::Argument> fromScript = {"$(1,Ann)", 1.5f};
  for (const std::string& text :
       {Language::GetContent(5, "$(1,Ann)", 1.5f), Language::GetContent(5, fromScript),
        Language::GetContent("5", "$(1,Ann)", 1.5f), Language::GetString(5, "$(1,Ann)", 1.5f),
        Language::GetString("$(1,{0}) has {1}", fromScript)}) {
    EXPECT_EQ(text, "<b>$(1,Ann)</b> has 1.5");
  }
}

TEST_F(GameLanguageUtilTest, WithoutArgumentsOnlySomeFormsReadBraces) {
  AddText(5, "{{a}}");
  const Language::Arguments none;
  EXPECT_EQ(Language::GetContent(5, none), "{{a}}");
  EXPECT_EQ(Language::GetString(5), "{{a}}");
  EXPECT_EQ(Language::GetContent("5"), "{{a}}");
  EXPECT_EQ(Language::GetContent("5", none), "{a}");
  EXPECT_EQ(Language::GetString("{{a}}"), "{a}");
}

TEST_F(GameLanguageUtilTest, NumeralsAndWeekdays) {
  for (const auto& [id, text] :
       {std::pair{43, "before"}, {44, "一"}, {51, "八"}, {53, "十"}, {54, "after"}}) {
    AddText(id, text);
  }
  EXPECT_EQ(Language::GetChineseNum(1) + Language::GetChineseNum(10), "一十");
  EXPECT_EQ(Language::GetWeekday(1) + Language::GetWeekday(7), "周一周日");

  EXPECT_EQ(Language::GetChineseNum(0), "before");
  EXPECT_EQ(Language::GetChineseNum(11), "after");
  EXPECT_EQ(Language::GetWeekday(8), "周八");
  EXPECT_THAT(TakeLog(), Lines("不存在数字:0", "不存在数字:11", "不存在Weekday:8"));
}
}  // namespace
