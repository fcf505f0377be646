#include "engine/core/constants/color_define.h"

#include "support/config_rows.h"
#include "support/game_test.h"

namespace {
using namespace test;
using platform::Color;

class ColorDefineTest : public GameTest {
 protected:
  ConfigRows& rows = ConfigRows::Instance();
};

TEST_F(ColorDefineTest, KeepsWhatItFoundButNotWhatItMissed) {
  EXPECT_EQ(ColorDefine::GetColorById(7), Color::White);
  EXPECT_EQ(ColorDefine::GetColorHexToken(7), "#FFFFFF");

  for (const engine::ColorRow& row : {engine::ColorRow{255, 0, 51, 102}, {1, 2, 3, 4}}) {
    rows.colors[7] = row;
    EXPECT_EQ(ColorDefine::GetColorById(7), (Color{1, 0, 0.2f, 0.4f}));
    EXPECT_EQ(ColorDefine::GetColorHtmlString(7, "{0}"), "<color=#FF0033>{0}</color>");
  }
}

TEST_F(ColorDefineTest, QualitiesHaveColours) {
  rows.colors = {{1, {0, 0, 0, 255}}, {37, {255, 128, 0, 255}}};
  EXPECT_EQ(ColorDefine::GetNewQualityColor(1), Color::Black);
  EXPECT_EQ(ColorDefine::GetQualityWithColorHtmlString(6, "Axe"), "<color=#FF8000>Axe</color>");

  EXPECT_EQ(ColorDefine::GetNewQualityColorId(7), 0);
  EXPECT_THAT([] { ColorDefine::GetNewQualityColor(0); }, Raises("quality 0"));
  EXPECT_THAT(TakeLog(), Lines("Dict  不存在品质:7", "Dict 不存在品质:0"));
}

TEST_F(ColorDefineTest, NamesAreReadOnce) {
  rows.texts[26] = {"green"};
  rows.texts[5038] = {"golden"};
  EXPECT_EQ(ColorDefine::GetColorName(ColorDefine::COLOR_ID_GREEN), "green");
  rows.texts.clear();
  EXPECT_EQ(ColorDefine::GetColorName(ColorDefine::COLOR_ID_DARK_GOLDEN), "golden");
  EXPECT_THAT([] { ColorDefine::GetColorName(ColorDefine::COLOR_ID_GOLDEN); },
              Raises("colour 8 has no name"));
}
}  // namespace
