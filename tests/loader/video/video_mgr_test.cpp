/*
 * Checks the start-up video from the copying of its file to the moment the loader goes on. Init
 * chooses and fetches the file and plays it, while Play shows a given one; both take a callback,
 * which the tests count in ends. The central rule is that a video reports its end once, however it
 * ends, and that the loading bar is back after it. The remaining tests cover the skip button, the
 * source of the file, disk faults and the layout.
 */
#include "loader/video/video_mgr.h"

#include "foundation/files/file_utils.h"
#include "foundation/system/system_config.h"
#include "platform/controls/button.h"
#include "platform/core/display.h"
#include "platform/files/files.h"
#include "platform/files/settings.h"
#include "platform/media/audio_source.h"
#include "platform/render/camera.h"
#include "platform/scene/scene.h"
#include "platform/ui/ui_rect.h"
#include "support/boot_test.h"
#include "support/data_path.h"
#include "support/file_walk.h"
#include "support/finger.h"

namespace {
using namespace platform;
using enum RuntimePlatform;
using test::Lines;

constexpr double VideoSeconds = 9;  // of the sample's
constexpr std::string_view PackedVideo = "StreamingAssets/Resources/start_video.mp4.png";
// The two texts stand in for videos of 60 and 30 seconds. They differ from each other and from the
// packed sample, so the content of a file tells where it came from.
const std::string LongVideo = R"({"length": 60})";
const std::string NewerVideo = R"({"length": 30})";

class Videos : public test::BootTest {
 protected:
  Videos() { Start(Android); }

  // The button to skip is there from the start, unless the device is new.
  void Start(RuntimePlatform platform, bool isNewDevice = false) {
    StartBare(platform);
    SetUpLoader(isNewDevice);
  }
  void SetUpLoader(bool isNewDevice = false) {
    PrepareScreens();
    // A stored 1 makes the skip button available at once; 0 makes the device count as new.
    Settings::SetInt("StartVideoShown", isNewDevice ? 0 : 1);
    ends = 0;
  }

  static void PrepareScreens() {
    SystemConfig::Instance().ResourcesPath = test::DataPath("RuntimeResource/Resources/");
    InstallScreens();
  }

  std::string VideoPath() const { return DataFolder() / "RuntimeResource/Resources/start_video.mp4"; }

  Action<> CountEnd() {
    return Action<>::Unowned([this] { ++ends; });
  }
  void Init() { VideoMgr::Instance().Init(CountEnd()); }
  [[nodiscard]] static bool RunUntilPlaying() { return RunUntil(IsPlaying, 1); }

  static bool IsShown() { return bool(Scenes::Find("StartVideo(Clone)")); }
  // Exactly one source may exist. A second one, left by a video that was replaced, makes this
  // false as well.
  static bool IsPlaying() {
    const auto sources = Scenes::FindAll<AudioSource>();
    return sources.size() == 1 && sources[0]->IsPlaying();
  }
  static bool IsLoadingBarShown() { return bool(Scenes::Find("DefaultProgressBar(Clone)/Canvas/Pivot")); }
  static Ref<SceneObject> SkipButton() {
    return Scenes::Find("StartVideo(Clone)/Container_VideoUI/Button_Skip");
  }
  // False as long as the button cannot be clicked, which the test of the delay relies on.
  static bool Skip() { return Click(SkipButton()); }
  static SceneObject& Screen() { return *Scenes::FindAll<AudioSource>().at(0)->GetOwner().GetParent(); }

  int ends = 0;
};

TEST_F(Videos, EveryWayToEndTellsTheLoaderOnceAndBringsTheLoadingBarBack) {
  struct Case {
    const char* name;
    std::function<void()> end;
  };
  const Case cases[] = {
      {"played to its end", [] { Run(VideoSeconds + 0.2); }},
      {"skipped", [] { test::Tap(SkipButton()); }},
      {"stopped", [] { VideoMgr::Instance().Stop(); }},
      {"stopped after the last frame",
       [this] {
         // At exactly nine seconds the last frame is reached but the end is not yet reported. Stop
         // in this moment must not lead to two reports.
         Run(VideoSeconds);
         EXPECT_EQ(ends, 0);
         VideoMgr::Instance().Stop();
       }},
      {"replaced",
       [this] {
         // The replacement has no callback, so ends stays at 1. It loops, which is why it still
         // plays after eighteen seconds.
         VideoMgr::Instance().Play(VideoPath(), true, {});
         EXPECT_EQ(ends, 1);
         Run(2 * VideoSeconds);
         EXPECT_TRUE(IsPlaying());
         VideoMgr::Instance().Stop();
       }},
  };
  for (const Case& row : cases) {
    SCOPED_TRACE(row.name);
    Start(Android);
    Init();
    ASSERT_TRUE(RunUntilPlaying());
    EXPECT_FALSE(IsLoadingBarShown());
    row.end();
    EXPECT_EQ(ends, 1);
    EXPECT_TRUE(!IsShown() && IsLoadingBarShown());
    // Longer than the video lasts, so that a late report of its natural end would be counted.
    Run(VideoSeconds + 1);
    EXPECT_EQ(ends, 1);
  }
}

TEST_F(Videos, SkippedWhileItPreparesItNeverStarts) {
  Init();
  // The screen is there before playback begins, and this is the gap in which the skip falls.
  ASSERT_TRUE(RunUntil(IsShown, 1));
  ASSERT_TRUE(Skip());
  EXPECT_EQ(ends, 1);
  EXPECT_FALSE(RunUntilPlaying());
}

TEST_F(Videos, TheEndOfOneMayBeginTheNextWhichPlaysWhole) {
  Init();
  ASSERT_TRUE(RunUntilPlaying());
  const auto playAgain = [this] {
    ++ends;
    VideoMgr::Instance().Play(VideoPath(), false, CountEnd());
  };
  // Replacing the first video makes ends 1. This one ends after nine seconds, which makes it 2 and
  // starts the next from within the callback, so at 9.5 seconds a video is playing.
  VideoMgr::Instance().Play(VideoPath(), false, Action<>::Unowned(playAgain));
  Run(VideoSeconds + 0.5);
  EXPECT_EQ(ends, 2);
  EXPECT_TRUE(IsPlaying() && !IsLoadingBarShown());

  // Begun in the moment after a last frame, one does not end with that.
  ASSERT_TRUE(RunUntil([] { return !IsPlaying(); }));
  // The previous end is counted as 3. After eight more seconds the new video must still play, and
  // two seconds later it ends by itself as the fourth.
  VideoMgr::Instance().Play(VideoPath(), false, CountEnd());
  Run(VideoSeconds - 1);
  EXPECT_EQ(ends, 3);
  EXPECT_TRUE(IsPlaying());
  Run(2);
  EXPECT_EQ(ends, 4);
}

TEST_F(Videos, AnyMayPlayBeforeTheStartUpVideo) {
  VideoMgr::Instance().Play(ContentPath(PackedVideo), false, CountEnd());
  ASSERT_TRUE(RunUntilPlaying());
  EXPECT_TRUE(Skip());
  EXPECT_EQ(ends, 1);
}

TEST_F(Videos, OneThatBeginsWhileAnotherTakesItsPlaceIsOverAtOnce) {
  Init();
  const auto playAnother = [this] { VideoMgr::Instance().Play(VideoPath(), false, CountEnd()); };
  ASSERT_TRUE(RunUntilPlaying());
  // The first video is replaced, so ends is 1. The next Play ends this one, whose callback begins
  // yet another while its successor is taking over; that one is ended at once and counts as 2. The
  // successor plays until Stop makes it 3.
  VideoMgr::Instance().Play(VideoPath(), false, Action<>::Unowned(playAnother));
  VideoMgr::Instance().Play(VideoPath(), false, CountEnd());
  EXPECT_EQ(ends, 2);
  ASSERT_TRUE(RunUntilPlaying());
  VideoMgr::Instance().Stop();
  EXPECT_EQ(ends, 3);
}

TEST_F(Videos, ABadFileWaitsToBeSkippedAndWithoutFileOrScreenTheStartGoesOn) {
  // The file exists, so it is taken as it is, and the player fails on it. The screen then stays
  // until the user skips it.
  FileUtils::SaveBytes(VideoPath(), "no video");
  Init();
  Run(VideoSeconds);
  EXPECT_THAT(TakeLog(), Lines("[VideoPlayer OnError] cannot play "));
  EXPECT_EQ(ends, 0);
  EXPECT_TRUE(Skip());
  EXPECT_EQ(ends, 1);

  // With neither the packed video nor an earlier copy there is nothing to play, and the loader is
  // told without a skip.
  Files::Delete(ContentPath(PackedVideo));
  Files::Delete(VideoPath());
  Start(Android);
  Init();
  Run(1);
  EXPECT_EQ(ends, 1);
  EXPECT_TRUE(IsLoadingBarShown() && !IsShown());
  EXPECT_THAT(TakeLog(), Lines("start_video.mp4.png is not copied: ", "[PlayPV Error]"));

  Files::Delete(ContentPath("resources/StartVideo.template"));
  Start(Android);
  // Without the screen's template the end is reported within Init, before any time has passed.
  Init();
  EXPECT_EQ(ends, 1);
  EXPECT_THAT(TakeLog(), Lines("\"StartVideo\" is missing"));
}

TEST_F(Videos, OnANewDeviceTheButtonComesAfterSixSecondsOfTheFirstVideo) {
  Start(Android, true);
  Init();
  ASSERT_TRUE(RunUntilPlaying());
  Run(5.8);
  EXPECT_FALSE(Skip());
  // Together 6.2 seconds, just past the six after which the button appears.
  Run(0.4);
  EXPECT_TRUE(Skip());

  Restart();
  // SetUpLoader would write the setting anew. Here the value stored by the first showing must
  // survive the restart and make the button available at once.
  PrepareScreens();
  Init();
  ASSERT_TRUE(RunUntilPlaying());
  EXPECT_TRUE(Skip());
}

TEST_F(Videos, ComeFromThePackageOnPhonesAndFromTheProjectInTheEditor) {
  struct Case {
    RuntimePlatform platform;
    std::string old;  // videos that are there before
    std::string newer;
    std::string played;
  };
  const std::string project = ContentPath("StreamingAssets/Resources/start_video.mp4");
  const std::string editorCopy = ContentPath("RuntimeResource/Resources/start_video.mp4");
  const std::string phone = VideoPath();
  // Phones play from the data folder. Without an old file the packed video is copied there; with
  // an old one and a newer one beside it under .u, the newer takes its place, and the .u file is
  // gone afterwards. In the editor a video in the project or in its runtime folder is played where
  // it lies.
  const Case cases[] = {
      {Android, "", "", phone},
      {IPhone, "", "", phone},
      {Android, phone, phone + ".u", phone},
      {MacEditor, project, "", project},
      {WindowsEditor, editorCopy, "", editorCopy},
  };
  for (const Case& row : cases) {
    SCOPED_TRACE(row.played);
    for (const std::string& path : {project, editorCopy, phone}) Files::Delete(path);
    Start(row.platform);
    if (!row.old.empty()) FileUtils::SaveBytes(row.old, LongVideo);
    if (!row.newer.empty()) FileUtils::SaveBytes(row.newer, NewerVideo);
    Init();
    ASSERT_TRUE(RunUntilPlaying());
    EXPECT_EQ(Screen().GetInChildren<VideoPlayer>()->url, row.played);
    const std::string packed = Files::Read(ContentPath(PackedVideo)).value();
    EXPECT_EQ(Files::Read(row.played), !row.newer.empty() ? NewerVideo
                                       : row.old.empty()  ? packed
                                                          : LongVideo);
    EXPECT_FALSE(Files::Exists(phone + ".u"));
  }
}

// Whatever happens to the disk, the loader goes on and no half video is left.
TEST_F(Videos, AppearWholeAndNeverHoldTheStartUp) {
  // Whether a video was playing or the start had already gone on without one, after Stop the end
  // must have been told once.
  const auto init = [this] {
    Init();
    Run(1);
    VideoMgr::Instance().Stop();
    EXPECT_EQ(ends, 1);
  };
  for (const bool hasNewer : {false, true}) {
    const auto prepare = [&, hasNewer] {
      if (hasNewer) FileUtils::SaveBytes(VideoPath(), LongVideo);
      if (hasNewer) FileUtils::SaveBytes(VideoPath() + ".u", NewerVideo);
      SetUpLoader(true);
    };
    const auto check = [&, hasNewer] {
      // This sets ends back to 0, since init expects a single end per run.
      SetUpLoader(true);
      init();
      // After a disturbed run the next start must end with a complete file: the newer video if one
      // was waiting, otherwise the packed one.
      EXPECT_EQ(Files::Read(VideoPath()), hasNewer ? NewerVideo : Files::Read(ContentPath(PackedVideo)));
    };
    test::FileWalk{.prepare = prepare, .act = init, .check = check}.Run(*this);
  }
}

TEST_F(Videos, LeaveBarsBesideOrAboveTheVideoAndTheButtonClearOfANotch) {
  struct Case {
    int width, height;
    Vector2 bar;  // beside and above
    bool isButtonShifted;
  };
  // The picture keeps 16:9. At 2340 x 1080 it is 1920 wide, which leaves (2340 - 1920) / 2 = 210
  // on either side; at 1024 x 768 it is 576 high, which leaves (768 - 576) / 2 = 96 above and
  // below.
  const Case cases[] = {{1920, 1080, {0, 0}, false},
                        {2340, 1080, {210, 0}, true},
                        {2160, 1080, {120, 0}, true},
                        {1024, 768, {0, 96}, false}};
  float buttonX = 0;
  for (const Case& row : cases) {
    SCOPED_TRACE(fmt::format("{} x {}", row.width, row.height));
    Start(Android);
    Display::Instance().SetResolution(row.width, row.height, true, 0);
    Init();
    ASSERT_TRUE(RunUntil(IsShown, 1));
    const auto rectOf = [](std::string_view part) {
      return Screen().FindChild("Container_VideoUI")->FindChild(part)->Get<UiRect>();
    };
    const auto [width, height] = Vector2(row.width, row.height);
    for (const char* bar : {"Image_Left", "Image_Right"})
      EXPECT_EQ(rectOf(bar)->GetRect().Size(), Vector2(row.bar.x, height));
    for (const char* bar : {"Image_Top", "Image_Down"})
      EXPECT_EQ(rectOf(bar)->GetRect().Size(), Vector2(width, row.bar.y));
    // The viewport is given in fractions of the screen, so a bar of 210 in 2340 moves its left
    // edge by 210 / 2340 and takes twice that from its width.
    EXPECT_EQ(
        Screen().GetInChildren<Camera>()->viewport,
        Rect(row.bar.x / width, row.bar.y / height, 1 - 2 * row.bar.x / width, 1 - 2 * row.bar.y / height));

    const float x = rectOf("Button_Skip")->GetAnchoredPosition().x;
    // The first row sets the reference, so it must be one without a shift. Screens with bars at
    // the sides move the button 100 to the left of it.
    if (buttonX == 0) buttonX = x;
    EXPECT_EQ(x, row.isButtonShifted ? buttonX - 100 : buttonX);
  }
}
}  // namespace
