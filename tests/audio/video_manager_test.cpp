#include "audio/video_manager.h"

#include "config/tables/xml_manager.h"
#include "foundation/system/system_config.h"
#include "platform/controls/button.h"
#include "platform/core/device.h"
#include "platform/files/files.h"
#include "platform/media/audio_source.h"
#include "platform/scene/scene.h"
#include "support/data_path.h"
#include "support/file_probe.h"
#include "support/game_test.h"
#include "support/sample_assets.h"
#include "support/tables.h"

namespace {
using namespace platform;
using test::Lines;
using testing::ElementsAre, testing::IsEmpty;

constexpr int32_t Opening = 1;  // in the sample table
constexpr double OpeningSeconds = 5;

struct TableVideos : test::GameTest {
  TableVideos() { SetUpGame(); }
  void OnRestarted() override {
    GameTest::OnRestarted();
    SetUpGame();
  }
  static void SetUpGame() {
    test::StartSampleAssets();
    SystemConfig::Instance().ResourcesPath = test::DataPath("Resources/");
    Files::MakeFolders(SystemConfig::Instance().ResourcesPath);
  }

  static void Run(double seconds) {
    for (double passed = 0; passed < seconds; passed += FrameSeconds) {
      Settle();
      Step();
    }
  }
  void Init() {
    bool isReady = false;
    VideoManager::Instance().Init(Action<>::Unowned([&isReady] { isReady = true; }));
    Run(2);
    ASSERT_TRUE(isReady);
  }
  template <class Video> void Play(const Video& video, bool loop = false) {
    VideoManager::Instance().Play(video, loop, Action<>::Unowned([this] { ++ends; }));
  }

  // Null while it is hidden.
  static Ref<SceneObject> Screen() { return Scenes::Find("Panel_Video(Clone)"); }
  static bool IsPlaying() { return Screen() && Screen()->GetInChildren<AudioSource>()->IsPlaying(); }
  static bool Skip() { return Click(Screen()->FindChild("Container_VideoUI/Button_Skip")); }
  static std::vector<std::string> Copies() { return Files::List(SystemConfig::Instance().ResourcesPath); }

  int ends = 0;
};

TEST_F(TableVideos, OnAPhoneAreCopiedOutOfThePackageAndPlayed) {
  Init();
  EXPECT_THAT(Copies(),
              ElementsAre("video$drakeawakes.mp4.u", "video$marshatdawn.mp4.u", "video$opening.mp4.u"));
  EXPECT_FALSE(Screen());

  Play(Opening);
  Run(0.5);
  EXPECT_TRUE(IsPlaying());
  Scenes::Unload(Scenes::Active());
  Run(OpeningSeconds - 1);
  EXPECT_TRUE(IsPlaying());
  Run(1);
  EXPECT_EQ(ends, 1);
  EXPECT_FALSE(Screen());
  EXPECT_THAT(Copies(),
              ElementsAre("video$drakeawakes.mp4.u", "video$marshatdawn.mp4.u", "video$opening.mp4"));

  Init();
  EXPECT_EQ(Copies().size(), 4) << "a new copy beside the one that was played";
  Files::Write(SystemConfig::Instance().ResourcesPath + "video$opening.mp4", "broken");
  Play(R"(VIDEO\opening.mp4)", true);
  Run(3 * OpeningSeconds);
  EXPECT_TRUE(IsPlaying());
  EXPECT_TRUE(Skip());
  EXPECT_EQ(ends, 2);
}

TEST_F(TableVideos, OnADesktopLieInTheFolderOfResources) {
  client.options.platform = static_cast<int>(RuntimePlatform::WindowsPlayer);
  Restart();
  Init();
  EXPECT_THAT(Copies(), IsEmpty());
  Files::Write(SystemConfig::Instance().ResourcesPath + "video$opening.mp4.u", R"({"length": 1})");
  Play(Opening);
  Run(0.5);
  EXPECT_TRUE(IsPlaying());
  Run(1);
  EXPECT_EQ(ends, 1);

  Files::Write(SystemConfig::Instance().ResourcesPath + "video$opening.mp4.u", "newer");
  test::FileProbe probe;
  probe.Arm(test::FileFault::Locked);
  Play(Opening);
  Run(0.5);
  EXPECT_TRUE(IsPlaying()) << "the one that was there";
  EXPECT_THAT(TakeLog(), Lines("cannot rename"));
}

TEST_F(TableVideos, WithoutAFileWaitForTheButton) {
  test::AddRows("video", {"<id_i>9</id_i><path_s>Video/Lost.mp4</path_s>"});
  Init();
  EXPECT_THAT(TakeLog(), Lines("video$lost.mp4.u.u is not copied: "));
  EXPECT_EQ(Copies().size(), 3);
  for (const int32_t id : {9, 77}) {
    SCOPED_TRACE(id);
    Play(id);
    Run(OpeningSeconds);
    EXPECT_EQ(ends, 0);
    EXPECT_TRUE(Skip());
    EXPECT_EQ(std::exchange(ends, 0), 1);
  }
  EXPECT_THAT(TakeLog(), Lines("[VideoPlayer OnError]", "77", "77", "[VideoPlayer OnError]"));
}

TEST_F(TableVideos, WithoutTheirTableKeepNobodyWaiting) {
  XMLManager::Instance().dataLoader = nullptr;
  Init();
  EXPECT_THAT(TakeLog(), Lines("config table video: "));
}

TEST_F(TableVideos, NeedTheirScreenWhichIsLoadedOnce) {
  VideoManager::Instance().Stop();
  EXPECT_THAT([&] { Play(Opening); }, test::Raises("no screen"));
  VideoManager::Instance().Init({});
  Init();
  Play(Opening);
  Init();
  EXPECT_TRUE(IsPlaying());
  VideoManager::Instance().Stop();
  EXPECT_EQ(ends, 1);
  EXPECT_FALSE(Screen());
}
}  // namespace
