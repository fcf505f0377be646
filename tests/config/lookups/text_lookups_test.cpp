/*
 * Checks the look-ups for colours, font styles and chat emojis. What is computed from a table,
 * such as a colour or the emoji lists, is kept after the first read, while the row itself is read
 * anew. The tests show this by changing a table between two calls.
 */
#include "config/lookups/text_lookups.h"

#include "config/tables/xml_manager.h"
#include "support/game_test.h"
#include "support/near.h"
#include "support/tables.h"

namespace test {
namespace {
using platform::Color;
using testing::ElementsAre, testing::Pair;
using TextLookupsTest = GameTest;

TEST_F(TextLookupsTest, AColourIsOpaqueAndItsTextIsClamped) {
  // Row 1 gives 128 / 255 = 0.50196 for green and ignores its alpha of 7. Row 2 is clamped in the
  // text, 300 to FF and -5 to 00. Id 0 has no text although its row exists.
  SetRows("color", {"<id>0</id><r>9</r>", "<id>1</id><r>255</r><g>128</g><b>10</b><a>7</a>",
                    "<id>2</id><r>300</r><g>-5</g><b>254</b>"});
  EXPECT_THAT(color_helper::GetColor(1), IsNear(Color{1, 0.50196f, 0.03922f, 1}));
  EXPECT_EQ(color_helper::GetColorString(1), "FF800A");
  EXPECT_EQ(color_helper::GetColorString(2), "FF00FE");
  EXPECT_EQ(color_helper::GetColorString(0), "");
}

TEST_F(TextLookupsTest, AColourIsKeptButItsRowIsNot) {
  SetRows("color", {"<id>1</id><r>255</r>"});
  // Called only so that the colour is kept before the row changes.
  color_helper::GetColor(1);
  SetRows("color", {"<id>1</id><r>16</r>"});
  EXPECT_EQ(color_helper::GetColorString(1), "FF0000");
  EXPECT_EQ(color_helper::GetColorData(1)->__r, 16);
}

TEST_F(TextLookupsTest, AStyleIsARowOfFontStyle) {
  EXPECT_EQ(style_helper::GetStyle(1), XMLManager::font_style().Require(1));
}

TEST_F(TextLookupsTest, EmojisComeInTheOrderOfAWalkAndAreKept) {
  const auto table = XMLManager::chat_emoji_animation();
  // The row under the last key of the sample table is the one expected in front, in the list and
  // in the dictionary.
  const std::string readFirst(table.Require(table.Keys().back())->__name);
  const size_t count = table.Count();
  EXPECT_EQ(chatemoji_helper::GetEmojiFirstSpriteNameList().at(0), readFirst);
  EXPECT_EQ(chatemoji_helper::GetSpriteIndexListDict().begin()->first, readFirst);

  // Both results were built above, so the late row must not show up in them.
  AddRows("chat_emoji_animation", {"<id>987654</id><name>late</name>"});
  EXPECT_EQ(chatemoji_helper::GetEmojiFirstSpriteNameList().size(), count);
  EXPECT_EQ(chatemoji_helper::GetSpriteIndexListDict().Count(), count);
}

TEST_F(TextLookupsTest, NoHalfOfTheEmojiSequencesIsHandedOut) {
  SetRows("chat_emoji_animation",
          {"<id>1</id><name>wink</name><sequence>3,1</sequence>", "<id>2</id><name>wink</name>"});
  // The second call must raise as well: a dictionary left half filled by the first would be handed
  // out here.
  for (int call = 0; call < 2; ++call) {
    EXPECT_THAT(chatemoji_helper::GetSpriteIndexListDict, Raises("\"wink\" is there twice"));
  }
  // Replaces row 2, which removes the repeated name, and the dictionary can then be built without
  // a restart. A row without a sequence gets an empty list.
  AddRows("chat_emoji_animation", {"<id>2</id><name>grin</name>"});
  EXPECT_THAT(chatemoji_helper::GetSpriteIndexListDict(),
              ElementsAre(Pair("wink", ElementsAre(3, 1)), Pair("grin", ElementsAre())));
}
}  // namespace
}  // namespace test
