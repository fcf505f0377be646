#include "platform/math/color.h"

#include "support/near.h"

namespace platform {
namespace {
using test::IsNear;

TEST(Colors, ParseDigitsAndNames) {
  const struct {
    const char* text;
    Color color;
  } cases[] = {{"#F30", {1, 0.2f, 0, 1}},
               {"#3366cc", {0.2f, 0.4f, 0.8f, 1}},
               {"#FF336699", {1, 0.2f, 0.4f, 0.6f}},
               {"#00000000", Color::Clear},
               {"red", {1, 0, 0, 1}},
               {"Green", {0, 0.50196f, 0, 1}}};
  for (const auto& [text, expected] : cases) {
    Color color;
    EXPECT_TRUE(Color::Parse(text, color)) << text;
    EXPECT_THAT(color, IsNear(expected)) << text;
  }
}

TEST(Colors, AFailedParseGivesWhite) {
  for (const char* text :
       {"", "#", "#F300", "#FF3366990", "#GG0000", "#-12", "#0x1234", "# F30", "FF0000", "reddish"}) {
    Color color;
    EXPECT_FALSE(Color::Parse(text, color)) << text;
    EXPECT_EQ(color, Color::White) << text;
  }
}

TEST(Colors, GammaFollowsTheSrgbCurveAlsoAboveOne) {
  const struct {
    float gamma, linear;
  } cases[] = {{-0.1292f, -0.01f}, {0, 0}, {0.02f, 0.001548f}, {0.5f, 0.214041f}, {1, 1}, {2, 4.953846f}};
  for (const auto& [gamma, linear] : cases) EXPECT_NEAR(GammaToLinear(gamma), linear, 1e-6f);
  EXPECT_THAT(GammaToLinear(Color{1, 0.5f, 0, 0.5f}), IsNear(Color{1, 0.214041f, 0, 0.5f}));
}

TEST(Colors, BlendWithAlphaAndAreNotClamped) {
  EXPECT_THAT(Lerp(Color::Clear, Color{1, 2, 3, 1}, 0.5f), IsNear(Color{0.5f, 1, 1.5f, 0.5f}));
}
}  // namespace
}  // namespace platform
