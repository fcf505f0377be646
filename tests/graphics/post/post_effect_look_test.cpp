/*
 * Draws grey rectangles through the camera and measures the light in the pictures after bloom,
 * darkening or blur. Settings go in through the handler, a frame passes, and single pixels or a
 * whole row are compared. The view is 4 units wide, so at 64 pixels a unit covers 16.
 */
#include <cmath>

#include "graphics/post/post_effects_test.h"

namespace graphics {
namespace {
using namespace platform;
using testing::AllOf, testing::Each, testing::FloatNear, testing::Gt, testing::Lt;

class PostEffectPictures : public PostEffectsTest {
 protected:
  // The light in the middle row.
  static std::vector<float> TakeRow() {
    const int side = Display::Instance().width;
    const std::vector<Color> picture = TakePicture();
    std::vector<float> row;
    // The width serves both as row length and for finding the middle, so the display has to be
    // square.
    for (int x = 0; x < side; ++x) row.push_back(picture[side / 2 * side + x].r);
    return row;
  }
};

TEST_F(PostEffectPictures, OnlyWhatIsBrighterThanTheThresholdGlows) {
  Display::Instance().width = Display::Instance().height = 64;
  effects.SetBloomEnabled(*eye, true);
  effects.SetBloomMaxBrightness(*eye, 2);
  Step();
  const Ref<MeshRenderer> lamp = Put({-0.25f, -0.25f, 0.5f, 0.5f}, 5, Grey(4));  // 8 pixels wide
  const std::vector<float> row = TakeRow();
  EXPECT_THAT(row[32], Gt(4));
  // The lamp covers pixels 28 to 35. Pixel 40 is dark without the glow, and pixel 46 lies farther
  // out and gets less of it.
  EXPECT_THAT(row[40], AllOf(Gt(0.5f), Lt(2)));  // beside it
  EXPECT_THAT(row[46], AllOf(Gt(0), Lt(row[40])));
  DestroyNow(lamp->GetOwner());
  Put({-0.25f, -0.25f, 0.5f, 0.5f}, 5, Grey(1.9f));
  EXPECT_EQ(TakeRow()[40], 0);
}

TEST_F(PostEffectPictures, TheGlowIsAsBrightAsItsParametersTell) {
  // The glow is reckoned in linear light, where 2 becomes about 4.95 and 4 about 25.3.
  const float limit = GammaToLinear(2.0f);
  const struct {
    // The threshold is taken off before the limit applies: 25.3 - 4.95 is cut to 4.95 in the first
    // case but stays whole under a maximum of 100. A threshold as bright as the picture leaves
    // nothing.
    float threshold, maxBrightness, intensity, glow;
  } cases[] = {
      {2, 2, 1, limit}, {2, 2, 0.5f, limit / 2}, {2, 100, 1, GammaToLinear(4.0f) - limit}, {4, 2, 1, 0}};
  Put(Everywhere, 5, Grey(4));
  effects.SetBloomEnabled(*eye, true);
  Step();
  for (const auto& [threshold, maxBrightness, intensity, glow] : cases) {
    effects.SetBloomThreshold(*eye, threshold);
    effects.SetBloomMaxBrightness(*eye, maxBrightness);
    effects.SetBloomIntensity(*eye, intensity);
    // The glow is added to the square of the picture's light, 4 * 4 = 16, and the root is taken of
    // the sum. As the grey fills the view, each pixel gets the same.
    EXPECT_THAT(TakeRow(), Each(FloatNear(std::sqrt(16 + glow), 1e-4f))) << glow;
  }
}

TEST_F(PostEffectPictures, OnlyChosenLayersStayLit) {
  constexpr int Lit = 9;
  Put({-2, -2, 4, 2}, 5, Grey(0.8f));
  Put({-2, 0, 4, 2}, 5, Grey(0.6f))->GetOwner().SetLayer(Lit);
  effects.SetScreenDarkLayers(*eye, Layers::Bit(Lit));
  // Equal ends and a very long duration hold the darkness steady. The lower half keeps a quarter
  // of its light, 0.8 * 0.25 = 0.2.
  effects.PlayScreenDark(*eye, 0.75f, 0.75f, 1000, {}, false);
  Step();
  const std::vector<Color> picture = TakePicture();
  EXPECT_EQ(picture.front(), Grey(0.2f));
  EXPECT_EQ(picture.back(), Grey(0.6f));
}

TEST_F(PostEffectPictures, TheBlurSmearsAndDarkensTheEdges) {
  Display::Instance().width = Display::Instance().height = 64;
  Put({-1, -1, 2, 2}, 5, Color::White);
  effects.SetRadialBlurEnabled(*eye, true);
  effects.SetRadialBlurDarkness(*eye, 0);
  effects.SetRadialBlurStrength(*eye, 0.5f);
  effects.SetRadialBlurSharpness(*eye, 0);
  Step();
  const std::vector<float> bright = TakeRow();
  EXPECT_EQ(bright[32], 1);
  // The white ends at pixel 48, so light here was smeared outwards.
  EXPECT_THAT(bright[50], AllOf(Gt(0), Lt(1)));  // beyond the white
  effects.SetRadialBlurDarkness(*eye, 100);
  effects.SetRadialBlurVignetteSize(*eye, 0);
  const std::vector<float> dark = TakeRow();
  EXPECT_THAT(dark[32], Gt(0.9f));
  // This pixel is still within the white, so the loss comes from the darkened edge, while the
  // centre stays nearly as it was.
  EXPECT_THAT(dark[46], Lt(bright[46] / 2));
}
}  // namespace
}  // namespace graphics
