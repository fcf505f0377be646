/*
 * Checks the pictures that the content builder draws from short lines of text, and the sheet into
 * which it packs them. The fixture chooses the palette first, because the drawings name their
 * colours from it. The first test turns small drawings into letters and compares them row by row;
 * the second reads the pixels of a loaded sheet in and around each sprite.
 */
#include "tools/content_builder/drawing.h"

#include "platform/assets/bundle.h"
#include "platform/data/json.h"
#include "platform/picture/pictures.h"
#include "platform/text/sprite_asset.h"
#include "support/world_test.h"
#include "tools/content_builder/shape.h"
#include "tools/content_builder/sprite_sheet.h"

namespace platform {
namespace {
struct Drawings : test::WorldTest {
  Drawings() { builder::UsePalette(R"({"red": "#FF0000", "water": "#0000FF", "black": "#000000"})"); }
};

// Each pixel as a letter, with the highest row first: the one that its colour begins with, or a dot where it
// is clear.
std::vector<std::string> Show(const Pixels& picture) {
  std::vector<std::string> rows;
  for (int y = picture.height - 1; y >= 0; --y) {
    std::string& row = rows.emplace_back();
    for (int x = 0; x < picture.width; ++x) {
      const auto [r, g, b, a] = picture.At(x, y);
      // The order of these questions counts: alpha comes first, then red, then blue, and whatever
      // is left shows as b. A blend whose red is above a half is thus an r, however blue it is.
      row += a < 0.5f ? '.' : r > 0.5f ? 'r' : b > 0.5f ? 'w' : 'b';
    }
  }
  return rows;
}

TEST_F(Drawings, ShowTheirFigures) {
  // Places count from the middle of the 8 x 6 picture, with y upwards. In the first case the water
  // box, 2 wide and 4 high around 1 1, spans x from 0 to 2 and y from -1 to 3, which is columns 4
  // and 5 of the upper four rows. In the mirrored case the water that is 0.6 clear leaves no
  // letter: alone its alpha stays below a half, and over red the red stays above it.
  const std::pair<std::vector<std::string>, std::vector<std::string>> cases[] = {
      {{"box 6 2 red", "at 1 1 box 2 4 water"},
       {"....ww..", "....ww..", ".rrrwwr.", ".rrrwwr.", "........", "........"}},
      {{"box 6 6 rim 1 red", "box 2 2 edge 1 water"},
       {".rrrrrr.", ".rbbbbr.", ".rbwwbr.", ".rbwwbr.", ".rbbbbr.", ".rrrrrr."}},
      {{"disc 8 6 red water"}, {"..rrrr..", ".rrrrrr.", "rrrrrrrr", "wwwwwwww", ".wwwwww.", "..wwww.."}},
      {{"turn 90 area -3 -4 3 -4 -3 4 red"},
       {".......r", "......rr", ".....rrr", "...rrrrr", "..rrrrrr", ".rrrrrrr"}},
      {{"curve 0 3 4 0 0 -3 -4 0 red"},
       {"..rrrr..", ".rrrrrr.", "rrrrrrrr", "rrrrrrrr", ".rrrrrr.", "..rrrr.."}},
      {{"line 2 -3 -2 3 -2 3 2 red"},
       {"......rr", "......rr", "......rr", "......rr", "rrrrrrrr", "rrrrrrrr"}},
      {{"mirrored at 2 0 box 2 4 red", "box 8 2 clear 0.6 water"},
       {"........", ".rr..rr.", ".rr..rr.", ".rr..rr.", ".rr..rr.", "........"}},
      {{"text 10 'o' red"}, {"...rr...", "..r..r..", "..r..r..", "..r..r..", "..r..r..", "...rr..."}},
      {{"box 8 6 soft 3 red"}, {"........", ".rrrrrr.", ".rrrrrr.", ".rrrrrr.", ".rrrrrr.", "........"}},
  };
  for (const auto& [drawing, rows] : cases) EXPECT_EQ(Show(builder::Draw(8, 6, drawing)), rows) << drawing[0];
}

// A picture that is stretched blends neighbours, also those beyond the rim of a sprite.
TEST_F(Drawings, LieInASheetBesideNoOtherColor) {
  // The corner lies outside both boxes, so it is clear, yet it carries the red of the outer box.
  // Blending with it at the rim changes only the alpha and mixes in no foreign colour.
  EXPECT_EQ(builder::Draw(6, 6, {"box 4 4 red", "box 2 2 water"}).At(0, 0), (Color{1, 0, 0, 0}));

  Pictures::Instance().areWanted = true;
  const Map sprites = ParseJson(R"({"wide": {"width": 480, "height": 2, "drawing": ["box 480 2 red"]},
                                    "low": {"width": 60, "height": 1, "drawing": ["box 60 1 black"]},
                                    "high": {"width": 60, "height": 3, "drawing": ["box 60 3 water"]}})")
                          .As<Map>();
  const Ref<Bundle> bundle = Bundle::FromBytes(builder::DrawSpriteSheet(sprites));
  for (const auto& [name, color] :
       {std::pair{"wide", Color{1, 0, 0}}, {"low", Color::Black}, {"high", Color{0, 0, 1}}}) {
    const Ref<Sprite> sprite = bundle->Load(name).As<Sprite>();
    // Texts find their sprites through the sprite asset. It must lead to the same texture and the
    // same cut as loading the sprite by its name, so that nothing is packed twice.
    const Ref<Sprite> ofTexts = bundle->Load(builder::SpriteAssetName).As<SpriteAsset>()->Find(name);
    EXPECT_EQ(ofTexts->texture, sprite->texture);
    EXPECT_EQ(ofTexts->cut.rect, sprite->cut.rect);
    const auto [left, foot, width, height] = sprite->cut.rect;
    // Both loops go one pixel beyond each side of the cut, so 482 x 4 pixels are read for the 480
    // x 2 sprite. That border must repeat the sprite's own colour, or a stretched sprite would
    // take on some of its neighbour's.
    for (int y = -1; y <= height; ++y) {
      for (int x = -1; x <= width; ++x)
        ASSERT_EQ(sprite->texture->GetPixels().At(static_cast<int>(left) + x, static_cast<int>(foot) + y),
                  color)
            << name << " at " << x << ", " << y;
    }
  }
}
}  // namespace
}  // namespace platform
