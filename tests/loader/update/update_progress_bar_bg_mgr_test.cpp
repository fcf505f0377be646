/*
 * Checks how new loading pictures travel from a local test server to the loading screen. Offer
 * publishes a zip and announces its version, address and MD5 through the configuration; the update
 * then begins as part of Check or by Update alone, and Run lets time pass for it. The outcome is
 * judged by the picture file, the stored record, the requests that reached the server and the log.
 */
#include "loader/update/update_progress_bar_bg_mgr.h"

#include "foundation/crypto/md5_utils.h"
#include "foundation/system/system_config.h"
#include "loader/screens/progress_bar.h"
#include "loader/update/version_manager.h"
#include "loader/version/version_test.h"
#include "platform/files/files.h"
#include "platform/render/texture.h"
#include "platform/ui/image.h"
#include "support/data_path.h"
#include "support/images.h"
#include "support/zips.h"

namespace {
using namespace platform;
using testing::HasSubstr, testing::IsEmpty, testing::Optional;

class LoadingPicturesTest : public test::VersionTest {
 protected:
  static constexpr const char* Package = "/pictures/2.pkg";

  // What the server has for version 2.
  void Offer(const std::string& zip) {
    server.Put(Package, zip);
    SystemConfig& config = SystemConfig::Instance();
    config.ProgressBarBgVersion = "2";
    config.CfgNodeData.Set("ProgressBarBgUrl", server.Address() + "/pictures/");
    // The sum is taken from the bytes as offered, so a change on the way breaks it, while a zip
    // that is bad from the start still passes.
    config.CfgNodeData.Set("ProgressBarBgMd5", MD5Utils::CreateMD5(zip));
  }
  void OfferPicture() { Offer(test::ZipOf({{"LoadingBg.jpg", picture}}, test::ZipPassword())); }

  static void Update() { VersionManager::Instance()->TestUpdateProgressBar(); }
  static std::optional<std::string> Picture() {
    return Files::Read(test::DataPath("RuntimeResource/ProgressBar/LoadingBg.jpg"));
  }
  // The closing < keeps a version such as 20 from matching. Without a record the answer is false.
  static bool IsRecorded() {
    return StoredRecord().value_or("").find("<ProgressBarBgVersion>2<") != std::string::npos;
  }
  static float ShownWidth() {
    const platform::Ref<SceneObject> screen = ProgressBar::Instance()->prefab;
    return screen->FindChild("Canvas/Image_bg")->Get<Image>()->GetPreferredSize().x;
  }

  const std::string picture = test::Png(60, 9);
};

TEST_F(LoadingPicturesTest, NewerOnesAreFetchedUntilTheyAreWholeThenRecordedAndShown) {
  ProgressBar::Instance()->UpdateBg(Texture::Create(50, 9));
  OfferPicture();
  // One flipped bit keeps the length and spoils the MD5, so a comparison of sizes would not notice
  // it.
  server.SetFault(Package, {.change = [](std::string& zip) { zip.back() ^= 1; }});
  EXPECT_TRUE(Check()) << "start-up waits for pictures";
  Run(6);
  EXPECT_THAT(TakeLog(), testing::Each(HasSubstr("md5 not match")));
  EXPECT_GT(server.TakeRequests().size(), 2u);
  EXPECT_FALSE(Picture() || IsRecorded());
  EXPECT_TRUE(loader::Backgrounds::ProgressBarDownloading());

  server.ClearFault(Package);
  EXPECT_TRUE(RunUntil([] { return IsRecorded(); }));
  EXPECT_THAT(Picture(), Optional(picture));
  EXPECT_FALSE(loader::Backgrounds::ProgressBarDownloading());
  Run(1);
  EXPECT_EQ(ShownWidth(), 60);

  server.TakeRequests();
  Update();
  Run(2);
  EXPECT_THAT(server.TakeRequests(), IsEmpty());
  TakeLog();
}

// The Windows player has its runtime folder in the package folder, yet Picture reads from the data
// folder, where the pictures must land on this platform too.
TEST_F(LoadingPicturesTest, OnWindowsTheyGoWhereTheLoadingScreenLooks) {
  Start(Platform::WindowsPlayer);
  OfferPicture();
  Update();
  EXPECT_TRUE(RunUntil([] { return IsRecorded(); }));
  EXPECT_THAT(Picture(), Optional(picture));
}

TEST_F(LoadingPicturesTest, AFailureEndsTheUpdateAndTheScreenKeepsItsPicture) {
  struct Case {
    const char* name;
    int status;
    std::string zip;
    size_t attempts;
    const char* line;
  };
  // An answer of 503 is tried six times, with a log line for each. The damaged zip is fetched
  // once: its MD5 matches, since Offer takes it from the same text, and the failure to unpack it
  // is not followed by another request.
  for (const Case& c : {Case{"down", 503, "", 6, "503"}, Case{"damaged", 0, "no zip", 1, "zip"}}) {
    SCOPED_TRACE(c.name);
    Start();
    Offer(c.zip);
    server.SetFault(Package, {.status = c.status});
    server.TakeRequests();
    Update();
    Run(20);
    EXPECT_EQ(server.TakeRequests().size(), c.attempts);
    EXPECT_THAT(TakeLog(), AllOf(testing::SizeIs(c.attempts), testing::Each(HasSubstr(c.line))));
    EXPECT_FALSE(IsRecorded());
    EXPECT_TRUE(loader::Backgrounds::ProgressBarDownloading());
  }
}

TEST_F(LoadingPicturesTest, TheRepairEndsTheUpdate) {
  OfferPicture();
  // The answer is held back so that the repair falls into the download. Once released, the late
  // zip must not bring back a file or a record.
  server.HoldBack(Package);
  Update();
  Run(1);
  VersionManager::Instance()->ClearClientAllFile();
  server.Release(Package);
  Run(3);
  EXPECT_FALSE(Picture() || StoredRecord());
}
}  // namespace
