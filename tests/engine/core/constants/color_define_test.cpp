/*
 * Fills the color and chinese tables with rows and checks the colours, markup and names that
 * ColorDefine makes of them, including what it remembers after the rows have changed.
 */
#include "engine/core/constants/color_define.h"

#include "support/game_test.h"
#include "support/tables.h"

namespace {
using namespace test;
using platform::Color;

using ColorDefineTest = GameTest;

// The white for a missing row is not remembered, but a found colour is: the second row has another
// red and no effect. 51 / 255 is 0.2 and 102 / 255 is 0.4. The markup leaves the alpha out.
TEST_F(ColorDefineTest, KeepsWhatItFoundButNotWhatItMissed) {
  SetRows("color", {});
  EXPECT_EQ(ColorDefine::GetColorById(7), Color::White);
  EXPECT_EQ(ColorDefine::GetColorHexToken(7), "#FFFFFF");

  for (const char* row : {"<id>7</id><r>255</r><b>51</b><a>102</a>", "<id>7</id><r>1</r>"}) {
    SetRows("color", {row});
    EXPECT_EQ(ColorDefine::GetColorById(7), (Color{1, 0, 0.2f, 0.4f}));
    EXPECT_EQ(ColorDefine::GetColorHtmlString(7, "{0}"), "<color=#FF0033>{0}</color>");
  }
}

TEST_F(ColorDefineTest, QualitiesHaveColours) {
  // Quality 1 uses colour 1 and quality 6 uses colour 37, whose 255, 128 and 0 give FF8000.
  SetRows("color", {"<id>1</id><a>255</a>", "<id>37</id><r>255</r><g>128</g>"});
  EXPECT_EQ(ColorDefine::GetNewQualityColor(1), Color::Black);
  EXPECT_EQ(ColorDefine::GetQualityWithColorHtmlString(6, "Axe"), "<color=#FF8000>Axe</color>");

  EXPECT_EQ(ColorDefine::GetNewQualityColorId(7), 0);
  EXPECT_THAT([] { ColorDefine::GetNewQualityColor(0); }, Raises("quality 0"));
  EXPECT_THAT(TakeLog(), Lines("Dict  不存在品质:7", "Dict 不存在品质:0"));
}

TEST_F(ColorDefineTest, NamesAreReadOnce) {
  AddRows("chinese", {"<id>26</id><content>green</content>", "<id>5038</id><content>golden</content>"});
  EXPECT_EQ(ColorDefine::GetColorName(ColorDefine::COLOR_ID_GREEN), "green");
  // The first call has read all names, so the dark golden one is still there without its row.
  SetRows("chinese", {});
  EXPECT_EQ(ColorDefine::GetColorName(ColorDefine::COLOR_ID_DARK_GOLDEN), "golden");
  EXPECT_THAT([] { ColorDefine::GetColorName(ColorDefine::COLOR_ID_GOLDEN); },
              Raises("colour 8 has no name"));
}
}  // namespace
