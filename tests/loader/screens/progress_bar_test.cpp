/*
 * Checks the loading screen that follows the boot one: eased progress, delayed closing, tips, the
 * reset button, skins, script access and a small cache of backgrounds. Progress is either set at
 * once or approached in timed steps, and Close runs it up to the end before it hides the bar and
 * calls back. New pictures are chosen and cached around the time the bar is hidden, so many tests
 * use StayAndHide to go through a whole cycle. Any progress call in between cancels the closing.
 */
#include "loader/screens/progress_bar.h"

#include "foundation/system/system_config.h"
#include "loader/screens/confirm_box.h"
#include "loader/screens/screen_test.h"
#include "loader/screens/skins.h"
#include "platform/core/display.h"
#include "platform/render/font.h"
#include "platform/script/lua_state.h"
#include "platform/text/label.h"
#include "platform/ui/canvas.h"

namespace test {
namespace {
using namespace platform;
using testing::ElementsAre;

class ProgressBarTest : public ScreenTest {
 protected:
  static constexpr int DefaultWidth = 100;

  // Every test starts with a downloaded default picture of a known width, so the cache can be
  // checked by widths alone.
  ProgressBarTest() { PutPicture("", DefaultWidth); }

  // With a width given, the skin brings a picture of its own, which takes part in the cache; with
  // zero it keeps the template's placeholder, which does not.
  static Object NewSkin(int pictureWidth = 0) {
    const Object skin = loader::MakeScreen("DefaultProgressBar");
    if (pictureWidth > 0) Background(skin).SetSprite(Sprite::OfWhole(Texture::Create(pictureWidth, 9)));
    return skin;
  }
  // Makes the first Show, the one that keeps the tip, and lets requested pictures arrive.
  void ShowOn(Object skin = NewSkin()) {
    bar = ProgressBar::Install(skin, 20.0f, 960.0f);
    bar->Show(true);
    DeliverPictures();
  }

  static void RunMs(int milliseconds) { Step(0.001, milliseconds); }
  // Each frame is long enough for one step, and makes no more.
  static void Ease(int steps) { Step(0.03, steps); }
  // The screen stays long enough for its hiding to choose a new picture, and is away long enough to store it.
  void StayAndHide() {
    Step(11);
    bar->Close();
    Step(1, 2);
    DeliverPictures();
    Step(2);
  }

  std::vector<int> CachedWidths() {
    std::vector<int> widths;
    for (const Ref<Sprite> sprite : bar->BgCache()->items) widths.push_back(sprite->texture->width);
    return widths;
  }

  Ref<ProgressBar> bar;
  int closings = 0;
  // Refers to the fixture's counter, so a test can see whether and how often a closing reached its
  // end.
  const Action<> countClosing = Action<>::Unowned([this] { ++closings; });
};

TEST_F(ProgressBarTest, ThePercentageIsRoundedUpAndTheBarMovesOnlyWithIt) {
  const struct {
    float progress, fileSize;
    std::string_view text;
    float width;
  } cases[] = {
      {0.3f, 0, "30%", 288}, {0.301f, 0, "31%", 288.96f},         {0.309f, 0, "31%", 288.96f},
      {7, 0, "100%", 960},   {0.5f, 3, "50% (1.50M/3.00M)", 480}, {-1, 0, "0%", 0},
  };
  ShowOn();
  for (const auto& [progress, fileSize, text, width] : cases) {
    // The size has to be set first, because the progress call writes both into the text: half of 3
    // reads 1.50M/3.00M. A size of 0 leaves the brackets out.
    bar->UpdateFileSize(fileSize);
    bar->UpdateProgress(progress, true);
    EXPECT_EQ(LoadingScreen::Percentage(), text);
    EXPECT_FLOAT_EQ(Filling(bar->prefab).x, width);
    EXPECT_FLOAT_EQ(Filling(bar->prefab).y, width + 20);
  }
}

TEST_F(ProgressBarTest, EasingGoesATenthOfTheWayAndBeginsAsHidingDoesAtWhatIsShown) {
  ShowOn();
  // A number as second argument divides the target: 1 / 2 = 0.5. Each step then goes a tenth of
  // the remaining way, to 0.05 and on to 0.05 + 0.045 = 0.095. Nothing moves at 19 ms, but the
  // first step is done by 23 ms.
  bar->UpdateProgress(1, 2);
  RunMs(19);
  EXPECT_EQ(bar->CurrentLoadValue, 0);
  RunMs(4);
  EXPECT_EQ(LoadingScreen::Percentage(), "5%");
  Ease(1);
  EXPECT_FLOAT_EQ(bar->CurrentLoadValue, 0.095f);

  // Setting a value at once also ends the easing, so three more steps leave 80%.
  bar->UpdateProgress(0.8f, true);
  Ease(3);
  EXPECT_EQ(LoadingScreen::Percentage(), "80%");
  // Easing starts from the 80% shown: a tenth of the remaining 0.2 gives 82%.
  bar->UpdateProgress(1.0f, false);
  Ease(1);
  EXPECT_EQ(LoadingScreen::Percentage(), "82%");
  bar->UpdateSkin(NewSkin());
  EXPECT_EQ(LoadingScreen::Percentage(), "82%");
  bar->Close();
  RunMs(1);
  EXPECT_EQ(LoadingScreen::Percentage(), "83%");

  // A divisor of 0 must not break the division; the target becomes 0.
  bar->UpdateProgress(5, 0);
  Ease(120);
  EXPECT_EQ(LoadingScreen::Percentage(), "0%");
}

TEST_F(ProgressBarTest, ClosingRunsUpInTheDelayAndHidesAMomentLater) {
  ShowOn();
  // The run-up has delay / 20 steps. From 0.4, a delay of 700 gives 35 steps and 0.4 + 0.6 / 35 =
  // 0.417, shown as 42%; 100 gives 5 steps and 52%. With 10 or 0 there is no whole step, so the
  // bar jumps to the end.
  for (const int delay : {700, 100, 10, 0}) {
    SCOPED_TRACE(delay);
    bar->Show(false);
    bar->CurrentLoadValue = 0.4f;
    bar->HideDelay = delay;
    bar->Close(countClosing);
    RunMs(3);
    EXPECT_EQ(LoadingScreen::Percentage(), delay == 700 ? "42%" : delay == 100 ? "52%" : "100%");
    // Integer division rounds the delay down to whole steps. The bar is still there 48 ms after
    // them and hidden by 58 ms, and the callback comes only with the hiding.
    RunMs(delay / 20 * 20 + 45);
    EXPECT_EQ(LoadingScreen::Percentage(), "100%");
    EXPECT_EQ(closings, 0);
    RunMs(10);
    EXPECT_FALSE(LoadingScreen::IsShown() || bar->IsShowing);
    EXPECT_EQ(Filling(bar->prefab).x, 0);
    EXPECT_EQ(std::exchange(closings, 0), 1);
  }
}

TEST_F(ProgressBarTest, AProgressCallCancelsTheClosingAndItsCallback) {
  ShowOn();
  // Cancels once early in the closing and once much later. In both cases the bar must still show
  // 20% three seconds afterwards, and the callback must never run.
  for (const int after : {300, 725}) {
    bar->Close(countClosing);
    RunMs(after);
    bar->UpdateProgress(0.2f, true);
    Step(1, 3);
    EXPECT_EQ(LoadingScreen::Percentage(), "20%");
  }
  EXPECT_EQ(closings, 0);
}

TEST_F(ProgressBarTest, OnlyAFirstShowKeepsTheTipAndFloatTextsNeedBothFlags) {
  ShowOn();
  bar->UpdateTip("{0} to go");
  // A repeated first Show keeps the tip, braces included, while Show(false) further down clears
  // it.
  bar->Show(true);
  EXPECT_EQ(LoadingScreen::Tip(), "{0} to go");
  bar->ShowFloatText(false);
  bar->UpdateFloatText("unasked");
  EXPECT_EQ(LoadingScreen::FloatTip(), "");

  bar->ShowFloatText(true);
  bar->UpdateFloatText("seen");
  StayAndHide();
  // The bar is hidden here, so the text is dropped although float texts are switched on; "seen"
  // remains.
  bar->UpdateFloatText("hidden");
  bar->Show(false);
  EXPECT_EQ(LoadingScreen::FloatTip(), "seen");
  EXPECT_EQ(LoadingScreen::Tip(), "");
}

TEST_F(ProgressBarTest, ScriptsDressTheTipsAndAddToTheGroup) {
  ShowOn();
  const Ref<Font> font = Font::Create("script");
  const Object badge = SceneObject::Create("badge");
  bar->UpdateFont(font);
  bar->AddGameObject(badge);
  // This call acts on Text_tip and leaves Text_floatTip active.
  bar->SetFloatTipVisibility(false);

  const Object group = badge->GetParent();
  EXPECT_EQ(group, bar->LoadingBarGo);
  for (const char* name : {"Text_tip", "Text_floatTip"})
    EXPECT_EQ(group->FindChild(name)->Get<Label>()->GetFont(), font);
  EXPECT_FALSE(group->FindChild("Text_tip")->IsActive());
  EXPECT_TRUE(group->FindChild("Text_floatTip")->IsActive());
}

TEST_F(ProgressBarTest, TheBackgroundCoversAnyScreenAndTheDialogLiesAbove) {
  for (const auto& [screen, picture] :
       {std::pair<Vector2, Vector2>{{2560, 1080}, {2560, 1440}}, {{1200, 900}, {1600, 900}}}) {
    Display::Instance().SetResolution(screen.x, screen.y, true, 0);
    ShowOn();
    EXPECT_EQ(RectOf(bar->prefab, "Image_bg").GetRect().Size(), picture);
  }
  StayAndHide();
  // The resolution changes while the bar is hidden, so the next Show has to lay it out again;
  // (1440 - 1000) / 2 gives the 220.
  Display::Instance().SetResolution(1440, 810, true, 0);
  bar->Show(false);
  EXPECT_EQ(RectOf(bar->prefab, "Image_bg").GetRect().Size(), (Vector2{1440, 810}));
  EXPECT_EQ(RectOf(bar->prefab, "Pivot").GetAnchoredPosition(), (Vector2{220, -694}));
  EXPECT_EQ(bar->prefab->GetInChildren<Canvas>()->GetOrderInForce(), 29);
  EXPECT_GT(loader::MakeScreen("DefaultConfirmBox")->Get<Canvas>()->GetOrderInForce(), 29);
}

TEST_F(ProgressBarTest, PicturesEnterTheCacheWhileItIsHiddenAndPushOutTheOldest) {
  ShowOn(NewSkin(50));
  const Ref<Sprite> first = Background(bar->prefab).GetSprite();
  const Ref<Texture> firstTexture = first->texture;
  Step(2, 2);
  // While the bar is shown, only the skin's own picture is in the cache; the default one joins
  // after the hiding.
  EXPECT_THAT(CachedWidths(), ElementsAre(50));
  StayAndHide();
  EXPECT_THAT(CachedWidths(), ElementsAre(50, DefaultWidth));

  PutPicture("7", 7);
  bar->SetOutterProgressIds({{7, "30,39,2,2"}});
  // The id fits level 30 on day 2, but calling this on the hidden bar changes no picture yet.
  bar->ShowChangeByLevelAndOpenServerDay(30, 2);
  EXPECT_EQ(PictureWidth(bar->prefab), 50);
  StayAndHide();
  EXPECT_THAT(CachedWidths(), ElementsAre(DefaultWidth, 7));
  // The cache keeps two pictures. The one pushed out is destroyed together with its texture, so
  // both references test false.
  EXPECT_FALSE(first || firstTexture);
  bar->Show(false);
  EXPECT_EQ(PictureWidth(bar->prefab), DefaultWidth) << "the picture that went must leave no hole";

  StayAndHide();
  EXPECT_THAT(CachedWidths(), ElementsAre(DefaultWidth, 7)) << "the same picture is not loaded again";
}

TEST_F(ProgressBarTest, NoPictureIsChosenTooSoonOrDuringADownloadAndADamagedOneBlocksNothing) {
  ShowOn();
  StayAndHide();
  // A file that cannot be read as a picture adds nothing to the cache and must not keep later ones
  // from loading.
  FileUtils::SaveText(PicturePath("1"), "no picture");
  bar->SetFixProgressIds({{1, "0,0,0,0"}});
  StayAndHide();

  PutPicture("2", 2);
  bar->SetFixProgressIds({{2, "0,0,0,0"}});
  // The bar was not shown long enough before this Close, so no new picture is chosen.
  bar->Close();
  Step(1, 2);
  DeliverPictures();
  // While this flag is set, even a long enough stay chooses nothing. It is shared state, so it is
  // reset before the last cycle.
  loader::Backgrounds::ProgressBarDownloading() = true;
  StayAndHide();
  EXPECT_THAT(CachedWidths(), ElementsAre(DefaultWidth));

  loader::Backgrounds::ProgressBarDownloading() = false;
  StayAndHide();
  EXPECT_THAT(CachedWidths(), ElementsAre(DefaultWidth, 2));
}

TEST_F(ProgressBarTest, WithNothingInTheCacheThePictureStays) {
  ShowOn();
  bar->ShowChange();
  // With an empty cache there is no oldest picture to replace, so the placeholder stays.
  bar->LoadDefaultImage();
  DeliverPictures();
  EXPECT_EQ(PictureWidth(bar->prefab), PlaceholderWidth);

  StayAndHide();
  // Leaves a sprite in the cache whose texture is gone. ShowChange must pass over it and keep the
  // 8 wide picture.
  DestroyNow(bar->BgCache()->items.at(0)->texture);
  bar->UpdateBg(Texture::Create(8, 8));
  bar->ShowChange();
  EXPECT_EQ(PictureWidth(bar->prefab), 8);
}

TEST_F(ProgressBarTest, TheDefaultImageTakesThePlaceOfTheOldestAtOnce) {
  ShowOn(NewSkin(50));
  StayAndHide();
  bar->Show(false);
  PutPicture("", 60);
  bar->LoadDefaultImage();
  DeliverPictures();
  // The default image takes the first place, where the 50 was, instead of being added at the end,
  // and it is shown without waiting for a hiding.
  EXPECT_THAT(CachedWidths(), ElementsAre(60, DefaultWidth));
  EXPECT_EQ(PictureWidth(bar->prefab), 60);
}

TEST_F(ProgressBarTest, TheResetButtonWaitsFiveSecondsAndAsksBeforeItDeletes) {
  int repairs = 0;
  loader::ClearClientAllFile.Set(Action<>::Unowned([&] { ++repairs; }));
  ConfirmBox::Install(loader::MakeScreen("DefaultConfirmBox"));
  ShowOn();
  // At exactly five seconds the button is still deaf; a tenth of a second later it answers.
  Step(5);
  LoadingScreen::PressReset();
  EXPECT_FALSE(Dialog::IsShown());

  Step(0.1);
  LoadingScreen::PressReset();
  Dialog::Press("Cancel");
  EXPECT_EQ(repairs, 0);
  LoadingScreen::PressReset();
  Dialog::Press("OK");
  EXPECT_EQ(repairs, 1);

  StayAndHide();
  // A hidden bar must not ask, even when it is called directly.
  bar->RebootGame();
  EXPECT_FALSE(Dialog::IsShown());
}

TEST_F(ProgressBarTest, TheCfgBringsOutTheResetButtonAndOnAnIPhoneHidesTheBar) {
  const struct {
    RuntimePlatform device;
    const char* flag;
    bool showsBar;
  } cases[] = {{RuntimePlatform::IPhone, "1", false},
               {RuntimePlatform::IPhone, "0", true},
               {RuntimePlatform::Android, "1", true}};
  for (const auto& [device, flag, showsBar] : cases) {
    StartBare(device);
    // One flag feeds both settings. HideLoadingBar counts only on an iPhone, while IsRunInMemory
    // brings out the button on either device.
    SystemConfig::Instance().CfgNodeData = {{"HideLoadingBar", flag}, {"IsRunInMemory", flag}};
    const Object skin = NewSkin();
    const Object button = skin->FindChild("Canvas/BtnReboot");
    button->SetActive(false);
    skin->FindChild("Canvas/Pivot")
        ->SetActive(device != RuntimePlatform::IPhone);  // as the boot screen leaves it
    ShowOn(skin);

    EXPECT_EQ(bar->LoadingBarGo->IsActive(), showsBar);
    // A later request to show the bar does not override the setting.
    bar->SetLoadingBarGoVisible(true);
    EXPECT_EQ(bar->LoadingBarGo->IsActive(), showsBar);
    EXPECT_EQ(button->IsActive(), *flag == '1');
    EXPECT_EQ(button->FindChild("Text")->Get<Label>()->GetText() == "Repair", *flag == '1');
  }
}

TEST_F(ProgressBarTest, NewSkinsCarryOnTheEasingAndNeverSwellTheCache) {
  ShowOn(NewSkin(50));
  StayAndHide();
  const Object first = bar->prefab;
  bar->Show(false);
  bar->UpdateProgress(0.5f, false);
  const Object designed = NewSkin(60);
  // A text left in the skin by its designer must give way to the current value.
  designed->FindChild("Canvas/Pivot/Label")->Get<Label>()->SetText("99%");
  bar->UpdateSkin(designed);
  EXPECT_EQ(LoadingScreen::Percentage(), "0%");
  bar->UpdateSkin(NewSkin(70));
  // Setting the skin already in use must not destroy it, and null is only logged.
  bar->UpdateSkin(bar->prefab);
  bar->UpdateSkin(nullptr);
  EXPECT_THAT(TakeLog(), Lines("[ProgressBar]皮肤为空，无法更换！"));

  Ease(1);
  EXPECT_FALSE(first);
  // The easing towards 0.5 survived the changes of skin: its first step gives 0.05.
  EXPECT_EQ(LoadingScreen::Percentage(), "5%");
  // Each new skin's picture takes the place of the previous skin's, so 50 became 60 and then 70,
  // and the cache stays at two.
  EXPECT_THAT(CachedWidths(), ElementsAre(70, DefaultWidth));
}

TEST_F(ProgressBarTest, DisposedItDrawsNothingButStillEndsItsClosing) {
  ShowOn();
  bar->UpdateProgress(0.5f, false);
  // None of the calls that follow may touch the lost skin, but a closing must still reach its
  // callback so that whoever waits for it can go on.
  bar->Dispose();
  Ease(2);
  bar->ShowChange();
  bar->SetFloatTipVisibility(false);
  bar->SetLoadingBarGoVisible(true);
  bar->Close(countClosing);
  Step(1, 4);
  EXPECT_FALSE(LoadingScreen::IsShown());
  EXPECT_EQ(closings, 1);

  // Unlike ConfirmBox, a disposed bar works again once it gets a new skin.
  bar->UpdateSkin(NewSkin());
  bar->UpdateProgress(0.3f, true);
  EXPECT_EQ(LoadingScreen::Percentage(), "30%");
}

TEST_F(ProgressBarTest, AScriptDrivesIt) {
  ShowOn(NewSkin(50));
  LuaState lua;
  lua.BindAll();
  const auto run = [&](std::string_view script) { return lua.RunChunk<bool>(script, "case"); };

  // Scripts index the cache from zero, as the C++ side does, and a progress call without a divisor
  // leaves step at 1.
  EXPECT_TRUE(run(R"(
      bar = ProgressBar.Instance
      bar:SetFixProgressIds({[0] = "0,9,0,9"})
      bar:ShowChangeByLevelAndOpenServerDay(3, 1)
      bar:UpdateBg(bar.BgCache[0])
      bar:UpdateTip("Entering")
      bar:UpdateProgress(0.75, true)
      return bar.IsShowing and bar.step == 1 and bar.BgCache.Count == 1)"));
  EXPECT_EQ(LoadingScreen::Tip(), "Entering");
  EXPECT_EQ(LoadingScreen::Percentage(), "75%");

  // The target is 1 / 4, and a SeedRate of 1 covers the whole way in one step, so the bar falls
  // from 75% to 25%.
  run("bar.SeedRate = 1  bar:UpdateProgress(1, 4)");
  Ease(1);
  EXPECT_EQ(LoadingScreen::Percentage(), "25%");

  // The second Close comes while the first is running, and its callback must still be called,
  // after IsShowing has become false.
  run("bar.HideDelay = 0  bar:Close()  bar:Close(function() closed = not bar.IsShowing end)");
  Step(0.1, 2);
  EXPECT_TRUE(run("return closed"));
}
}  // namespace
}  // namespace test
