#include "engine/start/boot/driver.h"

#include "engine/start/start_up_test.h"
#include "foundation/crypto/des_crypto.h"
#include "foundation/crypto/key_utils.h"
#include "foundation/crypto/md5_utils.h"
#include "foundation/files/file_utils.h"
#include "foundation/system/engine_prop_utils.h"
#include "graphics/quality/graphics_quality.h"
#include "platform/assets/bundle_writer.h"
#include "platform/core/application.h"
#include "platform/core/display.h"
#include "platform/files/files.h"
#include "platform/host/host.h"
#include "platform/render/point_light.h"
#include "platform/render/quality.h"
#include "support/file_probe.h"
#include "support/screens.h"

namespace {
using namespace platform;
using enum RuntimePlatform;
using test::Dialog, test::Lines, test::LoadingScreen;
using testing::Contains, testing::HasSubstr, testing::IsEmpty;

class Drivers : public test::StartUpTest {
 protected:
  ~Drivers() override { EXPECT_THAT(TakeLog(), IsEmpty()); }

  void RestartAsNew(Platform platform) {
    measuresDevice = true;
    RestartEmpty(platform);
  }

  // A loader newer than the shipped one.
  void OfferLoader() {
    const std::string bundle = BundleWriter().AddText("GameLoader", "a new loader").Write();
    AddToCfg(fmt::format(
        "<GameLoaderVersion>1.0.10</GameLoaderVersion><GameLoaderUrl>${{address}}/loader</GameLoaderUrl>"
        "<GameLoaderMd5>{}</GameLoaderMd5>",
        MD5Utils::CreateMD5(bundle)));
    server.Put("/loader", bundle);
  }
  void OfferLanguage() {
    const std::string table = Files::Read(ContentPath("resources/DefaultLanguage.text")).value();
    AddToCfg(
        fmt::format("<DefaultLanguageUrl>${{address}}/language.xml</DefaultLanguageUrl>"
                    "<DefaultLanguageMd5>{}</DefaultLanguageMd5>",
                    MD5Utils::CreateMD5(table)));
    server.Put("/language.xml", table);
  }
};

TEST_F(Drivers, ShowTheFirstScreenAtOnceAndCopyTheClocks) {
  server.HoldBack("/cfg/root.xml");
  Boot();
  EXPECT_EQ(LoadingScreen::Tip(), "Looking for updates...");
  Step(0.25, 2);
  EXPECT_EQ(EnginePropUtils::Instance().time, 0.5f);
}

TEST_F(Drivers, WaitForTheBenchmarkAtTheFirstStartOnly) {
  const int32_t pixelLightCount = Quality::Instance().pixelLightCount;
  RestartAsNew(Android);
  BootWithGame();
  Step(0.04);
  EXPECT_EQ(Display::Instance().targetFrameRate, 60);
  EXPECT_EQ(Scenes::FindAll<PointLight>().size(), 484);
  Step(0.04, 48);
  EXPECT_TRUE(Scenes::Find("Benchmark"));
  EXPECT_EQ(EnginePropUtils::Instance().time, 0);
  Step(0.04, 3);
  EXPECT_FALSE(Scenes::Find("Benchmark"));
  EXPECT_THAT(TakeInfo(), Contains(HasSubstr("[Benchmark].Start fps avg 25")));
  EXPECT_EQ(GraphicsQuality::AutoQualityLevel(), GraphicsQuality::Quality::Low);
  EXPECT_EQ(Display::Instance().targetFrameRate, 30);
  EXPECT_EQ(Quality::Instance().pixelLightCount, pixelLightCount);
  EXPECT_TRUE(RunUntil(IsGameRunning));

  Restart();
  BootWithGame();
  EXPECT_FALSE(Driver::Instance()->benchmarkGO);
  EXPECT_EQ(GraphicsQuality::AutoQualityLevel(), GraphicsQuality::Quality::Low);
  EXPECT_TRUE(RunUntil(IsGameRunning));
}

TEST_F(Drivers, MeasureAgainIfAPauseHasTakenFramesAway) {
  RestartAsNew(Android);
  Boot();
  Step(0.04, 40);
  Host::Pause();
  Host::Resume();
  Step(10);
  EXPECT_TRUE(GraphicsQuality::DoesNeedBenchmark());
  Step(0.04, 55);
  EXPECT_EQ(GraphicsQuality::AutoQualityLevel(), GraphicsQuality::Quality::Low);
}

TEST_F(Drivers, GoOnAfterABenchmarkWhoseResultCannotBeStored) {
  RestartAsNew(Android);
  test::FileProbe probe(LogFolder());
  probe.Arm(test::FileFault::DiskStaysFull);
  Boot();
  Run(2.5);
  EXPECT_FALSE(Scenes::Find("Benchmark"));
  EXPECT_EQ(GraphicsQuality::AutoQualityLevel(), GraphicsQuality::Quality::Lowest);
  EXPECT_THAT(TakeLog(), Contains(HasSubstr("[Benchmark].Start")));
}

TEST_F(Drivers, AFailureOfTheFirstStepsIsOneLineAndEndsStartUp) {
  Files::Delete(ContentPath("resources/DefaultProgressBar.template"));
  BootWithGame();
  EXPECT_FALSE(RunUntil(IsGameRunning, 3));
  EXPECT_THAT(TakeLog(), Lines("[Driver] Awake[Fail],reason:"));
}

TEST_F(Drivers, ASilentServerHoldsNoStepForLongerThanAMinute) {
  OfferLanguage();
  OfferLoader();
  const struct {
    const char* path;
    bool asksThePlayer;
  } cases[] = {{"/cfg/root.xml", false},
               {"/cfg/1.3.0.xml", false},
               {"/language.xml", false},
               {"/loader", true},
               {"/cfg/channel.xml", true}};
  for (const auto& [path, asksThePlayer] : cases) {
    SCOPED_TRACE(path);
    RestartEmpty(Android);
    server.HoldBack(path, 1);
    BootWithGame();
    const auto hasAnswer = [] { return IsGameRunning() || Dialog::IsShown(); };
    EXPECT_FALSE(RunUntil(hasAnswer, 55));
    EXPECT_TRUE(RunUntil(hasAnswer, 20));
    EXPECT_THAT(TakeLog(), Contains(HasSubstr("timed out")));
    EXPECT_EQ(Dialog::IsShown(), asksThePlayer);
    if (asksThePlayer) Dialog::Press("Try again");
    EXPECT_TRUE(RunUntil(IsGameRunning));
  }
}

TEST_F(Drivers, UntilTheNetworksGuestHasSignedInItsPageServesForNothing) {
  const standin::Fault signIn{.change = [](std::string& body) {
    body = "<!DOCTYPE html><html><head/><body>Please log in</body></html>";
  }};
  OfferLanguage();
  server.SetFault("/cfg/root.xml", signIn);
  server.SetFault("/language.xml", signIn);
  BootWithGame();
  EXPECT_FALSE(RunUntil(IsGameRunning, 7));
  EXPECT_THAT(TakeLog(), Contains(HasSubstr("root.xml is not fetched: a web page")));

  server.ClearFault("/cfg/root.xml");
  ASSERT_TRUE(RunUntil(IsGameRunning));
  EXPECT_THAT(TakeLog(), Contains(HasSubstr("DefaultLanguage is not taken")));
  EXPECT_EQ(LoadingScreen::Tip(), "Loading the game...");
}

TEST_F(Drivers, TheBootBoxHearsNoClickAfterTheHandOver) {
  OfferLoader();
  server.SetFault("/loader", {.status = 500});
  server.SetFault("/cfg/channel.xml", {.status = 500});
  BootWithGame();
  ASSERT_TRUE(RunUntil(Dialog::IsShown));
  server.ClearFault("/loader");
  Dialog::Press("Try again");
  ASSERT_TRUE(RunUntil(Dialog::IsShown));
  ASSERT_TRUE(LoaderDriver::Instance());
  TakeLog();

  server.ClearFault("/cfg/channel.xml");
  server.TakeRequests();
  Dialog::Press("Try again");
  ASSERT_TRUE(RunUntil(IsGameRunning));
  EXPECT_THAT(server.TakeRequests(),
              Not(Contains(testing::Field(&standin::RecordedRequest::path, "/loader"))));
}

// While the driver waits for the benchmark, the linked loader is out of the way.
TEST_F(Drivers, HandOverToALoaderFromItsLibrary) {
  const auto enciphered = [](std::string_view plain) {
    return DESCrypto::Encrypt(plain, KeyUtils::GetResNumber());
  };
  const std::string shipped = ContentPath("StreamingAssets/Resources/GameLoader.dll");
  const std::function<void()> mobile = [] { Driver::Instance()->LoadLibraryOnMobile(); };
  const std::function<void()> desktop = [&] {
    const std::string bundle = Files::Read(shipped).value();
    Files::Write(shipped, enciphered("LoaderDriver"));
    Driver::Instance()->LoadLibraryOnDesktop();
    Files::Write(shipped, bundle);
  };
  const std::function<void()> memory = [&] { Driver::Instance()->LoadLibraryFromMemory(shipped); };
  struct Case {
    RuntimePlatform platform;
    std::function<void()> load;
    std::optional<std::string> downloaded;
    const char* line;
    const char* message = nullptr;  // of the box
  };
  const Case cases[] = {
      {Android, mobile, {}, "从SD卡加载文件:package://"},
      {IPhone, mobile, enciphered("LoaderDriver"), "从外部目录加载文件:file://"},
      {WindowsEditor, desktop, enciphered("Other\nLoaderDriver\n"), "从用户目录加载文件:"},
      {WindowsPlayer, desktop, {}, "从安装路径加载文件:"},
      {IPhone, memory, {}, "LoadFromMeory() GameLoader[OK]"},
      {Android, mobile, "", "GameLoader内容为空", "The loader is empty."},
      {Android, mobile, enciphered("Other"), "找不到LoaderDriver", "The loader is incomplete."},
      {Android, mobile, "no cipher", "载入GameLoader出错", "The loader could not be read."},
      {WindowsPlayer, desktop,
       enciphered("\x7f"
                  "ELF"),
       "no code library", "The loader could not be read."},
  };
  for (const Case& row : cases) {
    SCOPED_TRACE(row.line);
    RestartAsNew(row.platform);
    if (row.downloaded)
      FileUtils::SaveBytes((DataFolder() / "RuntimeResource/Resources/GameLoader.dll").string(),
                           *row.downloaded);
    BootWithGame();
    Destroy(Driver::Instance()->benchmarkGO);
    row.load();
    ASSERT_TRUE(RunUntil([] { return IsGameRunning() || Dialog::IsShown(); }));

    if (row.message) {
      EXPECT_THAT(TakeLog(), Lines(row.line));
      EXPECT_EQ(Dialog::Message(), row.message);
      Dialog::Press("Exit");
    } else {
      EXPECT_THAT(TakeInfo(), Contains(HasSubstr(row.line)));
      EXPECT_FALSE(SystemConfig::Instance().isIphoneTest);
      EXPECT_THAT(mobile, test::Raises("no boot screens"));
    }
    EXPECT_EQ(Application::Asked().quit, row.message != nullptr);
  }
}
}  // namespace
