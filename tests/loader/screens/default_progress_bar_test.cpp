/*
 * Checks the loading screen used during boot: its percentage, filling, float tips, background
 * picture and skin. The tests set a value or let time pass and then read what the screen shows.
 * Pictures arrive later than they are asked for, so DeliverPictures has to run before a width is
 * compared.
 */
#include "loader/screens/default_progress_bar.h"

#include "loader/screens/screen_test.h"
#include "loader/screens/skins.h"
#include "platform/core/display.h"
#include "platform/text/label.h"
#include "platform/ui/outline.h"

namespace test {
namespace {
using namespace platform;
using DefaultProgressBarTest = ScreenTest;

TEST_F(DefaultProgressBarTest, ShowsTheNearestPercentageAndNoDigitForZero) {
  const struct {
    float progress;
    std::string_view text;
    // The full width is 960, so 0.125 gives 120, while its 12.5 percent is rounded to 13. Values
    // outside 0 to 1 are clamped, and zero leaves the percent sign alone.
    float width;
  } cases[] = {{0.25f, "25%", 240}, {0.125f, "13%", 120}, {1.5f, "100%", 960}, {-1, "%", 0}};

  DefaultProgressBar bar;
  bar.Show();
  for (const auto& [progress, text, width] : cases) {
    bar.UpdateProgress(progress);
    EXPECT_EQ(LoadingScreen::Percentage(), text);
    EXPECT_EQ(Filling(bar.prefab), (Vector2{width, width + 20})) << progress;
  }
  bar.Close();
  EXPECT_FALSE(LoadingScreen::IsShown());
}

TEST_F(DefaultProgressBarTest, StandsInTheMiddleAboveTheBottomWithOutlinedTexts) {
  Display::Instance().SetResolution(1920, 1080, true, 0);
  DefaultProgressBar bar;
  // The numbers fit (1920 - 1000) / 2 = 460 across and 1080 - 116 = 964 down, so the group is
  // centred and keeps its distance from the bottom edge.
  EXPECT_EQ(RectOf(bar.prefab, "Pivot").GetAnchoredPosition(), (Vector2{460, -964}));

  for (const auto& [name, size] : {std::pair{"Text_tip", 25}, {"Text_floatTip", 20}, {"Label", 18}}) {
    const Object label = bar.prefab->FindChild("Canvas/Pivot")->FindChild(name);
    EXPECT_EQ(label->Get<Label>()->GetFontSize(), size);
    EXPECT_FLOAT_EQ(label->Get<Outline>()->GetColor().a, 0.8f);
  }
}

TEST_F(DefaultProgressBarTest, FloatTipsTakeTurnsEveryTwoSecondsWhileItIsShown) {
  DefaultProgressBar bar;
  // Lets time pass, makes the update call by hand and returns the tip then shown.
  const auto tipAfter = [&](double seconds) {
    Step(seconds);
    bar.OnUpdate();
    return LoadingScreen::FloatTip();
  };
  EXPECT_EQ(tipAfter(0), "");
  bar.UpdateFloatTip({"a", "b"});
  EXPECT_EQ(tipAfter(0), "a");
  EXPECT_EQ(tipAfter(1.75), "a");
  // 1.75 + 0.25 makes the full two seconds, and only then does the second tip appear.
  EXPECT_EQ(tipAfter(0.25), "b");

  bar.Close();
  tipAfter(2);
  bar.Show();
  EXPECT_EQ(tipAfter(0), "a");
  // Once disposed, another two seconds change nothing and "a" stays.
  bar.Dispose();
  EXPECT_EQ(tipAfter(2), "a");
}

TEST_F(DefaultProgressBarTest, ADownloadedPictureBeatsTheShippedOneAndADamagedOneLeavesTheTemplate) {
  // Each call needs a new bar, because nothing after its construction asks for the picture.
  const auto loadedWidth = [] {
    DefaultProgressBar bar;
    DeliverPictures();
    return PictureWidth(bar.prefab);
  };
  EXPECT_GT(loadedWidth(), PlaceholderWidth);
  PutPicture("", 3);
  EXPECT_EQ(loadedWidth(), 3);
  // A downloaded file that is no picture leaves the placeholder, not the shipped picture.
  FileUtils::SaveText(PicturePath(""), "no picture");
  EXPECT_EQ(loadedWidth(), PlaceholderWidth);
}

TEST_F(DefaultProgressBarTest, AnIPhoneShowsOnlyTheBackground) {
  StartBare(RuntimePlatform::IPhone);
  DefaultProgressBar bar;
  bar.Show();
  DeliverPictures();
  EXPECT_FALSE(bar.prefab->FindChild("Canvas/Pivot")->IsActive());
  EXPECT_GT(PictureWidth(bar.prefab), PlaceholderWidth);
}

TEST_F(DefaultProgressBarTest, TakesTheMeasuresOfANewSkinOnceAndLeavesItAloneWhenDisposed) {
  DefaultProgressBar bar;
  const Object skin = loader::MakeScreen("DefaultProgressBar");
  // The mask's width becomes the full width of the bar, so half the progress below gives 50.
  // Setting the same skin again must not measure it anew.
  RectOf(skin, "Pivot/Mask").SetSizeDelta({100, 16});
  bar.UpdateSkin(skin);
  bar.UpdateSkin(skin);
  bar.UpdateSkin(nullptr);
  EXPECT_THAT(TakeLog(), Lines("[DefaultProgressBar]皮肤为空，无法更换！"));

  bar.UpdateProgress(0.5f);
  bar.Dispose();
  // After Dispose this call must not reach the skin, which still exists and keeps its half-filled
  // bar.
  bar.UpdateProgress(1);
  EXPECT_EQ(Filling(skin), (Vector2{50, 70}));
}
}  // namespace
}  // namespace test
