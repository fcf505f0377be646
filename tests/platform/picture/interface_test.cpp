/*
 * These tests paint the interface on screens of a few pixels and compare the result with what a
 * maintainer can read. Pictures of plain colours become rows of letters through `Palette`, whereas
 * text is measured by the box of its ink or by counting pixels, since its shapes depend on the
 * font. A test sets the size of the screen first, then adds components below `canvas`, and takes
 * the picture last. Take paints the interface alone; tests with a camera paint Pass::OfScreen
 * instead.
 */
#include <algorithm>

#include "platform/core/display.h"
#include "platform/files/files.h"
#include "platform/picture/pass.h"
#include "platform/picture/pen.h"
#include "platform/picture/pictures.h"
#include "platform/render/renderer.h"
#include "platform/scene/cube.h"
#include "platform/text/rich_label.h"
#include "platform/ui/canvas.h"
#include "platform/ui/canvas_group.h"
#include "platform/ui/debug_gui.h"
#include "platform/ui/image.h"
#include "platform/ui/mask.h"
#include "platform/ui/outline.h"
#include "platform/ui/raw_image.h"
#include "support/world_test.h"

namespace platform {
namespace {
using Rows = std::vector<std::string>;  // from the top; each pixel is a letter of `Palette`

const std::map<char, Color> Palette = {
    {'r', {1, 0, 0}}, {'g', {0, 1, 0}}, {'b', {0, 0, 1}}, {'w', Color::White}, {'.', Color::Black}};

// Rows are written from the top, but y counts from the bottom, so of two rows the first lands at y
// = 1. The first row sets the width and the others need the same length; a letter that `Palette`
// lacks throws.
Pixels ToPixels(const Rows& rows) {
  Pixels pixels(rows[0].size(), rows.size());
  for (int y = 0; y < pixels.height; ++y) {
    for (int x = 0; x < pixels.width; ++x) pixels.At(x, pixels.height - 1 - y) = Palette.at(rows[y][x]);
  }
  return pixels;
}

struct InterfacePictures : test::WorldTest {
  // Pictures are made only while somebody wants them, so this has to come before a test draws.
  InterfacePictures() { Pictures::Instance().areWanted = true; }
  // Where the font is missing, bars do as well.
  ~InterfacePictures() override {
    // A missing font leaves a line in the log, as ShowBarsWithoutAFont checks. It is taken out
    // here, because the other tests do not care which letters they got.
    if (!Files::Exists(Typeface::SystemFile)) TakeLog();
  }

  // Covers its parent.
  template <class T> static Ref<T> Add(SceneObject& parent) {
    const Ref<T> component = SceneObject::Create("child", parent)->Add<T>();
    UiRect::Of(component->GetOwner()).FillParent();
    return component;
  }
  static void SetScreen(int width, int height) {
    Display::Instance().SetResolution(width, height, true, 0);
    Step();
  }
  // The size comes from Display, so SetScreen has to precede this, and the expected rows have to
  // match it.
  static Pixels Take() {
    return Paint({Pass::OfInterface()}, Display::Instance().width, Display::Instance().height);
  }
  static Rows TakeRows() { return ToRows(Take()); }
  // Each pixel as the letter of the nearest colour.
  static Rows ToRows(const Pixels& picture) {
    Rows rows(picture.height);
    for (int y = 0; y < picture.height; ++y) {
      for (int x = 0; x < picture.width; ++x) {
        const Color color = picture.At(x, picture.height - 1 - y);
        // If two colours are equally near, the first entry in the order of the map wins, which
        // begins with '.' for black.
        rows[y] += std::ranges::min_element(Palette, {}, [&](const auto& entry) {
                     return Distance(entry.second, color);
                   })->first;
      }
    }
    return rows;
  }

  // It has no camera, so it covers the screen and is part of Pass::OfInterface. Being made before
  // a test's own canvases, it is the oldest of them.
  const Ref<Canvas> canvas = SceneObject::Create("canvas")->Add<Canvas>();
};

TEST_F(InterfacePictures, ShowImagesAsTheirTypesSay) {
  const Ref<Texture> texture = Texture::Create(6, 3);
  texture->SetPixels(ToPixels({"rrgbbb", "rrgbbb", "wwwwww"}));
  // The rect starts one column from the left and takes the two lower rows, so the sprite reads
  // "rgbb" over "wwww". Its borders are 1 on the left, 1 at the bottom, 2 on the right and none at
  // the top. Sliced to 8 by 4, they keep their sizes: one red column, two blue ones and one white
  // row, while the green is stretched to five columns.
  const Ref<Sprite> sprite = Sprite::Create(texture, {.rect = {1, 0, 4, 2}, .border = {1, 1, 2, 0}});
  struct Case {
    const char* what;
    std::function<void(Image&)> change;
    Rows rows;
  };
  // The borders of 1 and 2 do not fit into a width of 2, so they shrink to 2/3 and 4/3, and the
  // middles of the pixels at 0.5 and 1.5 meet red and blue. That image still fills all three rows,
  // so a sliced one pays no heed to its aspect. Tiles of 4 by 2 start at the bottom left and are
  // cut at the right and the top, hence "rgbbrg" and the white row above it.
  const Case cases[] = {
      {"simple", [](Image&) {}, {"rrggbbbb", "rrggbbbb", "wwwwwwww", "wwwwwwww"}},
      {"sliced",
       [](Image& image) { image.SetType(ImageType::Sliced); },
       {"rgggggbb", "rgggggbb", "rgggggbb", "wwwwwwww"}},
      {"sliced, smaller than its borders",
       [](Image& image) { image.SetType(ImageType::Sliced), image.SetPreservesAspect(true); },
       {"rb", "rb", "ww"}},
      {"tiled", [](Image& image) { image.SetType(ImageType::Tiled); }, {"wwwwww", "rgbbrg", "wwwwww"}},
      {"filled from the left",
       [](Image& image) { image.SetType(ImageType::Filled), image.SetFillAmount(0.5f); },
       {"rg..", "ww.."}},
      {"filled from the right",
       [](Image& image) {
         // The origin 1 starts at the right. The picture is uncovered there, not squeezed, so its
         // right half "bb" over "ww" stays in place.
         image.SetType(ImageType::Filled), image.SetFillAmount(0.5f), image.SetFillOrigin(1);
       },
       {"..bb", "..ww"}},
      {"keeping its aspect",
       [](Image& image) { image.SetPreservesAspect(true); },
       {"....", "rgbb", "wwww", "...."}},
      {"mirrored",
       [](Image& image) {
         // This turns the back of the image to the viewer, and it has to show all the same.
         image.GetTransform().SetLocalScale({-1, 1, 1});
       },
       {"bbgr", "wwww"}},
      {"smaller than nothing",
       [](Image& image) {
         // The image fills a screen of 2 by 2, so a delta of -4 makes its size -2. It must vanish
         // rather than show up turned round.
         image.GetUiRect().SetSizeDelta({-4, -4});
       },
       {"..", ".."}},
      {"plain",
       [](Image& image) {
         image.SetSprite(nullptr), image.SetColor({0, 1, 0});
       },
       {"gg"}},
      {"with a material",
       [](Image& image) {
         // The red tint multiplies the sprite: green and blue become black, and white becomes red.
         image.SetMaterial(Material::Create(Shader::Create("tint", {})));
         image.GetMaterial()->SetColor("_Color", {1, 0, 0});
       },
       {"r...", "rrrr"}},
  };
  for (const auto& [what, change, rows] : cases) {
    // The expected rows also set the size of the screen, which the image fills.
    SetScreen(rows[0].size(), rows.size());
    const Ref<Image> image = Add<Image>(canvas->GetOwner());
    image->SetSprite(sprite);
    change(*image);
    EXPECT_EQ(TakeRows(), rows) << what;
    // The canvas serves all cases, so an image left behind would show in the next one.
    DestroyNow(image->GetOwner());
  }
}

TEST_F(InterfacePictures, HaveNoCountlessTiles) {
  const Ref<Image> image = Add<Image>(canvas->GetOwner());
  image->SetSprite(Sprite::OfWhole(Texture::Create(1, 1)));
  image->SetType(ImageType::Tiled);
  // A sprite of one pixel would need 1e6 times 1e3, or a thousand million tiles. The geometry has
  // to stay small whatever size a label or image is given.
  image->GetUiRect().SetSize({1e6f, 1e3f});
  EXPECT_LE(Pass::OfInterface().draws.at(0).geometry->vertices.size(), 40'000u);
}

TEST_F(InterfacePictures, GiveARimToWhatHasAnOutline) {
  SetScreen(6, 6);
  const Ref<Image> image = Add<Image>(canvas->GetOwner());
  // Two pixels in the middle of six leave columns and rows 2 and 3 white; the rim adds one pixel
  // on each side.
  image->GetUiRect().SetSize({2, 2});
  const Ref<Outline> outline = image->GetOwner().Add<Outline>();
  outline->SetColor({1, 0, 0});
  EXPECT_EQ(TakeRows(), (Rows{"......", ".rrrr.", ".rwwr.", ".rwwr.", ".rrrr.", "......"}));
  image->SetColor({1, 1, 1, 0});
  EXPECT_EQ(TakeRows(), Rows(6, "......")) << "it fades with the image";
  image->SetColor(Color::White);
  outline->SetEnabled(false);
  EXPECT_EQ(TakeRows(), (Rows{"......", "......", "..ww..", "..ww..", "......", "......"}));
}

TEST_F(InterfacePictures, ShowTheHighestCanvasInFront) {
  SetScreen(1, 1);
  const Ref<Canvas> other = SceneObject::Create("other")->Add<Canvas>();
  Add<Image>(other->GetOwner())->SetColor({0, 1, 0});
  // This canvas lies inside the first one. Until it overrides the sorting it takes its turn among
  // its siblings, so the blue image, added later, covers its red one.
  const Ref<Canvas> inner = Add<Canvas>(canvas->GetOwner());
  Add<Image>(inner->GetOwner())->SetColor({1, 0, 0});
  const Ref<Image> blue = Add<Image>(canvas->GetOwner());
  blue->SetColor({0, 0, 1});
  // Both outer canvases have the order 0, and the younger one is in front.
  EXPECT_EQ(TakeRows(), Rows{"g"});
  canvas->sortingOrder = 1;
  EXPECT_EQ(TakeRows(), Rows{"b"});
  inner->sortingOrder = 2;
  // Now its own order of 2 counts and lifts it above its parent, which has 1.
  inner->SetOverridesSorting(true);
  EXPECT_EQ(TakeRows(), Rows{"r"});
  // With nothing left to see on the first canvas, its higher order hides nothing of the other.
  inner->GetOwner().SetActive(false);
  blue->SetEnabled(false);
  EXPECT_EQ(TakeRows(), Rows{"g"});
}

TEST_F(InterfacePictures, FadeWithTheGroupsAbove) {
  SetScreen(1, 1);
  const Ref<Image> image = Add<Image>(canvas->GetOwner());
  image->SetColor({1, 1, 1, 0.5f});
  const Ref<CanvasGroup> outer = canvas->GetOwner().Add<CanvasGroup>(),
                         own = image->GetOwner().Add<CanvasGroup>();
  const auto takeBrightness = [] { return Take().At(0, 0).r; };
  // The factors are multiplied before the result is limited: 0.5 * 4 * 0.25 is 0.5, whereas
  // cutting the 4 to 1 first would give 0.125. Without the inner group 0.5 * 4 is 2, which shows
  // as 1.
  outer->alpha = 4;
  own->alpha = 0.25f;
  EXPECT_NEAR(takeBrightness(), 0.5f, 0.01f);
  own->SetEnabled(false);
  EXPECT_NEAR(takeBrightness(), 1, 0.01f);
  outer->alpha = 0;
  EXPECT_EQ(takeBrightness(), 0);
}

TEST_F(InterfacePictures, ShowACanvasWhereItsCameraSeesIt) {
  SetScreen(4, 2);
  canvas->camera = SceneObject::Create("camera")->Add<Camera>();
  canvas->camera->background = {0, 0, 1};
  canvas->camera->viewport = {0.5f, 0, 0.5f, 1};
  canvas->camera->isOrthographic = true;
  // The viewport is 2 by 2 pixels, so the camera sees x and y from -1 to 1, one unit for each
  // pixel. The image is 1 wide around x = 0.5 and covers 0 to 1, which is the last column; the one
  // before it shows the blue background.
  canvas->camera->orthographicSize = 1;
  canvas->GetTransform().SetPosition({0, 0, 5});
  const Ref<Image> image = Add<Image>(canvas->GetOwner());
  image->GetUiRect().SetSize({1, 2});
  image->GetTransform().SetPosition({0.5f, 0, 5});
  image->SetColor({1, 0, 0});
  const std::vector<Pass> passes = Pass::OfScreen();
  EXPECT_EQ(ToRows(Paint(passes, 4, 2)), (Rows{"..br", "..br"}));
  EXPECT_EQ(passes.size(), 2u) << "it lies on the screen, too";
}

TEST_F(InterfacePictures, CutOffWhatLeavesItsMasks) {
  SetScreen(6, 4);
  const Ref<Mask> outer = Add<Mask>(canvas->GetOwner()), inner = Add<Mask>(outer->GetOwner());
  // The outer mask is 4 wide in the middle of 6 and leaves columns 1 to 4.
  outer->GetOwner().Get<UiRect>()->SetSizeDelta({-2, 0});
  UiRect& slit = UiRect::Of(inner->GetOwner());
  slit.SetSize({2, 6});
  // Turned by 90 degrees, the slit of 2 by 6 becomes 6 wide and 2 high. Both masks together leave
  // columns 1 to 4 of the two middle rows, though the image is far larger than either.
  inner->GetTransform().SetEulerAngles({0, 0, 90});
  const Ref<Image> image = Add<Image>(inner->GetOwner());
  image->GetUiRect().SetSize({20, 20});
  EXPECT_EQ(TakeRows(), (Rows{"......", ".wwww.", ".wwww.", "......"}));
  inner->SetEnabled(false);
  EXPECT_EQ(TakeRows(), Rows(4, ".wwww."));
  // A mask without width has no area, so nothing remains, rather than everything as without a
  // mask.
  outer->GetTransform().SetLocalScale({0, 1, 1});
  EXPECT_EQ(TakeRows(), Rows(4, "......"));
}

TEST_F(InterfacePictures, ShowAWindowOfATextureUntilTheyAreCleared) {
  SetScreen(2, 2);
  const Ref<Texture> texture = Texture::Create(4, 2);
  texture->SetPixels(ToPixels({"rgbw", "wbgr"}));
  const Ref<RawImage> image = Add<RawImage>(canvas->GetOwner());
  image->SetTexture(texture);
  // The window starts at a quarter of the width and is half as wide, so it shows the columns 1 and
  // 2 of four.
  image->SetWindow({0.25f, 0, 0.5f, 1});
  Step();
  EXPECT_EQ(TakeRows(), (Rows{"gb", "bg"}));
  image->Clear();
  // A changed material does not bring the cleared picture back; only changed vertices do, below.
  image->SetMaterialDirty();
  Step();
  EXPECT_EQ(TakeRows(), Rows(2, ".."));
  image->SetVerticesDirty();
  Step();
  EXPECT_EQ(TakeRows(), (Rows{"gb", "bg"}));
}

// A red thing, a green and a blue canvas before a camera that sees them all.
TEST_F(InterfacePictures, ShowThingsAndCanvasesByTheirSortingOrders) {
  SetScreen(1, 1);
  const Ref<Camera> camera = SceneObject::Create("camera")->Add<Camera>();
  const Ref<Material> red = Material::Create(Shader::Create("tint", {}));
  red->SetColor("_Color", {1, 0, 0});
  const Ref<Renderer> thing = CreateCube("thing")->Get<Renderer>();
  thing->SetSharedMaterial(red);
  // It is much farther away than the canvases at 5 but large enough to fill the view, so only the
  // sorting can bring it to the front.
  thing->GetTransform().SetLocalPlacement({{0, 0, 80}, {}, Vector3::One * 100});
  const Ref<Canvas> other = SceneObject::Create("other")->Add<Canvas>();
  for (const auto& [one, color] : {std::pair(canvas, Color{0, 1, 0}), {other, {0, 0, 1}}}) {
    one->camera = camera;
    one->GetTransform().SetPosition({0, 0, 5});
    UiRect::Of(one->GetOwner()).SetSize({100, 100});
    Add<Image>(one->GetOwner())->SetColor(color);
    // The canvases get a layer of their own, so that the camera can leave them out below and still
    // see the thing.
    one->GetOwner().SetLayer(5, true);
  }
  struct Case {
    const char* what;
    int32_t thing, green, blue;
    const char* seen;
  };
  for (const auto& [what, thingOrder, green, blue, seen] :
       {Case{"all alike: the younger canvas", 0, 0, 0, "b"},
        {"a higher canvas", 0, 1, 0, "g"},
        {"a thing among them", 1, 2, 0, "g"},
        {"a thing behind them, but above", 3, 2, 0, "r"}}) {
    thing->sortingOrder = thingOrder, canvas->sortingOrder = green, other->sortingOrder = blue;
    EXPECT_EQ(ToRows(Paint(Pass::OfScreen(), 1, 1)), Rows{seen}) << what;
  }
  // The last case left the green canvas at 2, above the thing at 0. Red can now be seen only if
  // the canvases are not drawn at all.
  thing->sortingOrder = 0;
  camera->layers = ~Layers::Bit(5);
  EXPECT_EQ(ToRows(Paint(Pass::OfScreen(), 1, 1)), Rows{"r"}) << "a layer that the camera does not see";
  camera->layers = ~0;
  camera->replacementShader = Shader::Create("tint", {});
  EXPECT_EQ(ToRows(Paint(Pass::OfScreen(), 1, 1)), Rows{"r"}) << "a canvas is nothing to be drawn otherwise";
}

// The box of all that is not black.
Rect FindInk(const Pixels& picture) {
  // If there is no ink, low stays at 9999 and high at 0, so the box has a negative width, on which
  // the test of green text relies. Only red is looked at, which is enough for white letters.
  Vector2 low{9999, 9999}, high;
  for (int y = 0; y < picture.height; ++y) {
    for (int x = 0; x < picture.width; ++x) {
      if (picture.At(x, y).r < 0.1f) continue;
      low = {std::min<float>(low.x, x), std::min<float>(low.y, y)};
      // The far edge of a pixel counts, so a single one at x = 3 gives a box from 3 to 4, which is
      // 1 wide.
      high = {std::max<float>(high.x, x + 1), std::max<float>(high.y, y + 1)};
    }
  }
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

TEST_F(InterfacePictures, ShowTextWhereItsAlignmentPutsIt) {
  SetScreen(140, 100);
  const Ref<Label> label = Add<Label>(canvas->GetOwner());
  label->GetUiRect().SetSizeDelta({-40, -40});
  label->SetFontSize(20);
  label->SetText("中a");
  for (int place = 0; place < 9; ++place) {
    label->SetAlignment(static_cast<Alignment>(place));
    const Rect ink = FindInk(Take());
    // The label is 100 by 60 and starts at 20, 20. The two letters are taken as 30 wide and their
    // line as 24 high, which leaves 70 and 36 to spare, or 35 and 18 for each step. Places run
    // from the top left by rows: place 5 is the right one of the middle row, with left 90 and
    // bottom 38.
    const float left = 20 + 35.0f * (place % 3), bottom = 20 + 18.0f * (2 - place / 3);
    EXPECT_GE(ink.x, left) << place;
    EXPECT_GE(ink.y, bottom) << place;
    EXPECT_LE(ink.Max().x, left + 30) << place;
    EXPECT_LE(ink.Max().y, bottom + 24) << place;
    EXPECT_GT(ink.width, 22) << place;
    EXPECT_GT(ink.height, 8) << place;
  }
  label->SetColor({0, 1, 0});
  EXPECT_LT(FindInk(Take()).width, 0) << "it has no red";
  label->SetFontSize(1'000'000);
  EXPECT_TRUE(Pass::OfInterface().draws.empty()) << "nobody could read that";
}

TEST_F(InterfacePictures, ShowMarksAndThePicturesAmongLetters) {
  SetScreen(80, 40);
  const Ref<Texture> texture = Texture::Create(2, 1);
  texture->SetPixels(ToPixels({"gb"}));
  texture->name = "Flag";
  const Ref<RichLabel> label = Add<RichLabel>(canvas->GetOwner());
  // The sprite is only the blue half of the texture, so any green pixel would come from beyond its
  // rect.
  label->SetSpriteAsset(SpriteAsset::Create("", {Sprite::Create(texture, {.rect = {1, 0, 1, 1}})}));
  label->SetFontSize(40);
  label->SetText(R"(<color=red>中</color><size=20><sprite name="Flag"></size>)");
  label->SetAlignment(Alignment::BottomLeft);
  label->SetOverflowsWidth(true);
  const auto count = [](char letter) {
    size_t sum = 0;
    for (const std::string& row : TakeRows()) sum += std::ranges::count(row, letter);
    return sum;
  };
  EXPECT_GT(count('r'), 100);
  // The picture is as high as the text size around it, so 20 by 20 makes 400 pixels. They keep
  // their own blue, and no white letter stands in for them.
  EXPECT_NEAR(count('b'), 400, 5);
  EXPECT_EQ(count('g') + count('w'), 0);

  const Ref<Outline> outline = label->GetOwner().Add<Outline>();
  outline->SetColor({1, 1, 1, 1});
  // The rim adds one pixel on each side of the picture, 22 by 22, and is blue like it, while the
  // letter gets a white one.
  EXPECT_NEAR(count('b'), 22 * 22, 5) << "the rim of the picture";
  EXPECT_GT(count('w'), 50);
  outline->SetEnabled(false);
  label->GetOwner().Add<Mask>();
  label->GetUiRect().SetSize({50, 40});
  // The letter takes 40 of the 50 pixels, so 10 of the picture's 20 columns remain, and 10 * 20 is
  // 200.
  EXPECT_NEAR(count('b'), 200, 5) << "half of the picture leaves the mask";

  label->SetText("<color=red>中");
  const size_t thin = count('r');
  label->SetText("<b><color=red>中");
  // Bold strokes have to cover more, but the bars shown in place of a missing font need not grow.
  EXPECT_TRUE(count('r') > thin || !Files::Exists(Typeface::SystemFile));
}

TEST_F(InterfacePictures, KeepNoTextureOfAText) {
  Add<Label>(canvas->GetOwner())->SetText("a");
  // The label is counted already, so a texture made for its letters while drawing would raise the
  // number.
  const size_t assets = Asset::CountLiving();
  EXPECT_TRUE(Pass::OfInterface().draws.at(0).values.GetStill("_MainTex"));
  EXPECT_EQ(Asset::CountLiving(), assets);
}

TEST_F(InterfacePictures, ShowLegibleTextOnACanvasInTheWorld) {
  SetScreen(200, 120);
  const Ref<Camera> camera = SceneObject::Create("camera")->Add<Camera>();
  camera->background = Color::Black;
  // Half the height is 60 units on 120 pixels, so without perspective one unit is one pixel.
  // Camera and canvas both stand away from the origin, so that a forgotten position would move the
  // text out of its cell.
  camera->orthographicSize = 60;
  camera->GetTransform().SetPosition({-700, 0, 0});
  canvas->camera = camera;
  canvas->GetTransform().SetPosition({-640, -20, 104});
  const Ref<Label> label = Add<Label>(canvas->GetOwner());
  label->SetText("中");
  label->SetFontSize(30);
  const Rect cell = label->PlaceLetters().at(0).cell;
  // This asks the camera at the time of the call, so the same cell is placed anew for each kind of
  // view.
  const auto toPixel = [&](Vector2 point) {
    return camera->WorldToScreen(label->GetTransform().PointToWorld({point.x, point.y, 0}));
  };
  for (const bool isOrthographic : {true, false}) {
    camera->isOrthographic = isOrthographic;
    const Pixels picture = Paint(Pass::OfScreen(), 200, 120);
    const Rect ink = FindInk(picture);
    const Vector3 low = toPixel(cell.Min()), high = toPixel(cell.Max());
    // The ink has to lie inside the cell of its letter, yet within ten pixels of each side, so it
    // can be neither moved nor much too small.
    EXPECT_THAT(ink.x, testing::AllOf(testing::Ge(low.x), testing::Lt(low.x + 10)));
    EXPECT_THAT(ink.y, testing::AllOf(testing::Ge(low.y), testing::Lt(low.y + 10)));
    EXPECT_THAT(ink.Max().x, testing::AllOf(testing::Le(high.x), testing::Gt(high.x - 10)));
    EXPECT_THAT(ink.Max().y, testing::AllOf(testing::Le(high.y), testing::Gt(high.y - 10)));
    EXPECT_GT(std::ranges::count_if(picture.all, [](Color color) { return color.r > 0.9f; }), 40)
        << "the strokes are soft";
  }
}

TEST_F(InterfacePictures, ShowTheDebugGuiOverAllAndWithinItsPlaces) {
  SetScreen(60, 40);
  Add<Image>(canvas->GetOwner())->SetColor({1, 0, 0});
  DebugGui& gui = DebugGui::Instance();
  // Twenty letters do not fit into a width of 20, so the text would run out of its place if it
  // were not cut.
  gui.drawing.Add(Action<>::Of(canvas.Get(), [&] { gui.Text({10, 5, 20, 14}, std::string(20, 'M')); }));
  Step();
  const Pixels picture = Take();
  size_t ink = 0;
  for (int y = 0; y < 40; ++y) {
    for (int x = 0; x < 60; ++x) {
      // Places of the debug GUI count from the top, hence the turned y. Inside of columns 10 to 29
      // and rows 5 to 18 no pixel may keep the pure red of the image, and outside of them each has
      // to.
      const Color color = picture.At(x, 39 - y);
      const bool isInside = x >= 10 && x < 30 && y >= 5 && y < 19;
      const bool isRed = color.r > 0.99f && color.g < 0.01f;
      EXPECT_NE(isRed, isInside) << x << " " << y;
      ink += color.g > 0.5f;
    }
  }
  EXPECT_GT(ink, 20);
}

TEST_F(InterfacePictures, ShowBarsWithoutAFont) {
  const Ref<Label> label = Add<Label>(canvas->GetOwner());
  label->SetText("中a");
  const std::string damaged = DataFolder() / "damaged.ttc";
  // The file exists but ends after four bytes, so opening it succeeds and reading a font from it
  // cannot.
  Files::Write(damaged, "ttcf");
  for (const std::string& file : {std::string("missing.ttc"), damaged}) {
    // A pen of its own with a bad file shows the bars even where the system has its font. Each
    // file has to be named in the log once.
    Pen pen(file);
    const Pixels ink = pen.Write(*label, {Pass::OfInterface().toView, {0, 0, 1280, 720}}).ink;
    EXPECT_TRUE(std::ranges::any_of(ink.all, [](Color color) { return color.a == 1; }));
    EXPECT_THAT(TakeLog(), test::Lines(file));
  }
  label->SetText("<quad name=smile size=20 width=1 />");
  EXPECT_TRUE(Pass::OfInterface().draws.empty()) << "somebody else draws there";
}
}  // namespace
}  // namespace platform
