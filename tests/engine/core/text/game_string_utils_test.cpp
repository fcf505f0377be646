#include "engine/core/text/game_string_utils.h"

#include "config/codec/rows.h"
#include "support/game_test.h"
#include "support/tables.h"

namespace {
using namespace test;
using testing::ElementsAre;
using testing::Pair;
using Strings = GameStringUtils;
using GameStringUtilsTest = GameTest;

TEST_F(GameStringUtilsTest, TurnsMarkupIntoTags) {
  SetRows("font_style", {"<id>2</id><color>red</color><size>24</size><bold>5</bold>", "<id>3</id>",
                         "<id>7</id><size>9</size>"});
  const std::pair<const char*, const char*> cases[] = {
      {"$(2,T)", "<b><size=24><color=red>T</color></size></b>"},
      {"$(3,剑,\n盾)!", "剑,\n盾!"},
      {"$(7,a)b)", "<size=9>a</size>b)"},
      {"$(7,)$(3,a) $(03,b) $(3,a)", "<size=9></size>a b a"},
      {"$(7,a$(3,b))", "$(7,ab)"},
      {"$(7,5$) $(7) $(x,a) $(7,open", "$(7,5$) $(7) $(x,a) $(7,open"},
  };
  for (const auto& [text, expected] : cases) EXPECT_EQ(Strings::ConvertStyle(text), expected);
  EXPECT_EQ(Strings::AppendStyle("T", {.__color = ""}), "<color=>T</color>");
}

TEST_F(GameStringUtilsTest, StyleOneStandsInForAnUnknownOne) {
  SetRows("font_style", {"<id>1</id><bold>1</bold>"});
  EXPECT_EQ(Strings::ConvertStyle("$(08,a)$(99999999999,b)"), "<b>a</b><b>b</b>");
  EXPECT_THAT(TakeLog(), Lines("不存在的字体样式:08", "不存在的字体样式:99999999999"));

  SetRows("font_style", {});
  EXPECT_THAT([] { Strings::ConvertStyle("$(8,a)"); }, Raises("font_style has neither row 8 nor row 1"));
  EXPECT_THAT(TakeLog(), Lines("不存在的字体样式:8"));
}

TEST_F(GameStringUtilsTest, WrapsNames) {
  EXPECT_EQ(Strings::PlayerAppendColor("Ann", 80), "<color=#FFFFFF>Ann</color>");
  EXPECT_EQ(Strings::ItemAppendColor("Axe", -1), "<color=#FFFFFF>Axe</color>");
  EXPECT_EQ(Strings::AppendBold(2, "Ann"), "Ann");
}

TEST_F(GameStringUtilsTest, ReadsListsAndMapsInTheirOrder) {
  EXPECT_THAT(Strings::Convert2List("3, -1"), ElementsAre(3, -1));
  EXPECT_THAT(Strings::Convert2ListFloat("0.5,2"), ElementsAre(0.5f, 2));
  EXPECT_THAT(Strings::Convert2Dic("3:4,1:2"), ElementsAre(Pair(3, 4), Pair(1, 2)));
  EXPECT_THAT(Strings::Convert2DicFloat("1:2.5"), ElementsAre(Pair(1, 2.5f)));
  EXPECT_THAT(Strings::Convert2OneToMany("1:2,3;4:5"),
              ElementsAre(Pair(1, ElementsAre(2, 3)), Pair(4, ElementsAre(5))));
  EXPECT_THAT(Strings::Convert2OneToManyFloat("1:2,3.5"), ElementsAre(Pair(1, ElementsAre(2, 3.5f))));
}

TEST_F(GameStringUtilsTest, RefusesBadListsAndMaps) {
  for (const char* text : {"", "1,", "1.5"}) EXPECT_ANY_THROW(Strings::Convert2List(text)) << text;
  for (const char* text : {"", "1", "1:", "x:1", "1:2:3"})
    EXPECT_ANY_THROW(Strings::Convert2Dic(text)) << text;
  EXPECT_THAT([] { Strings::Convert2OneToMany("1:2;01:3"); }, Raises("the key 1 twice"));
}
}  // namespace
