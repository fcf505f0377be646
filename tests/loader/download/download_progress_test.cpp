#include "loader/download/download_progress.h"

#include "foundation/system/driver_host.h"
#include "loader/files/res_loader.h"
#include "platform/input/keyboard.h"
#include "platform/scene/scene_object.h"
#include "support/boot_test.h"
#include "support/http_test.h"
#include "support/recording_sdk.h"
#include "support/screens.h"

namespace loader {
namespace {
using namespace platform;
using test::LoadingScreen;

class DownloadProgressTest : public test::HttpTest {
 protected:
  DownloadProgressTest() {
    test::BootTest::InstallScreens();
    progress = foundation::DriverHost::GetObject().Add<DownloadProgress>();
  }

  static std::string Shown() {
    Step();
    return LoadingScreen::Percentage() + ' ' + LoadingScreen::Tip();
  }

  Ref<DownloadProgress> progress;
};

TEST_F(DownloadProgressTest, ShowsOneOfSeveralFilesUntilItIsClosed) {
  progress->ShowDownload("a.pkg", 0.25f, 2, 3, 4 << 20, 10 << 20);
  EXPECT_EQ(Shown(), "25% (1.00M/4.00M) Downloading a.pkg (2/3), 10.00 MB");
  progress->UpdateProgress(1, 2);
  EXPECT_THAT(Shown(), testing::StartsWith("50%"));
  progress->ShowDecompress("a.pkg", 0, 2, 3);
  progress->UpdateProgress(150);
  EXPECT_EQ(Shown(), "100% Unpacking a.pkg (2/3)");

  progress->Close();
  progress->UpdateProgress(0.5f);
  EXPECT_EQ(Shown(), "0% ");
}

TEST_F(DownloadProgressTest, ShowsARequestThatAsksForIt) {
  server.Put("/tips.xml", "text");
  server.HoldBack("/tips.xml");
  ResLoader::LoadWwwText(Url("/tips.xml?a=1"), false, {}, true);
  EXPECT_EQ(LoadingScreen::Tip(), "Downloading tips.xml (1/1), 0.00 MB");
  server.Release("/tips.xml");
  Settle();
  Step();
  EXPECT_EQ(LoadingScreen::Tip(), "");
}

TEST_F(DownloadProgressTest, TheBackKeyAsksForTheExitDialogOnce) {
  const auto sdk = SceneObject::Create("sdk")->Add<test::RecordingSdk>();
  Keyboard::Instance().Press(Key::Escape);
  Step(0.1, 3);
  EXPECT_THAT(sdk->calls, testing::ElementsAre("ExitSdk()"));
}
}  // namespace
}  // namespace loader
