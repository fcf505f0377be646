/*
 * Runs coroutine downloads to a file, fresh or resumed, against a test server and checks the
 * result text, the percentage on the loading screen and the dialog shown for a failure. Start
 * launches a routine on the driver host, and Keep stores its result in the fixture. The tests move
 * time on with Step while the server withholds, cuts or refuses the answer, and then compare the
 * file, the log and the screen.
 */
#include "loader/download/shown_download.h"

#include "foundation/system/driver_host.h"
#include "loader/download/break_point_download.h"
#include "loader/download/download_progress.h"
#include "platform/files/files.h"
#include "platform/scene/scene_object.h"
#include "support/boot_test.h"
#include "support/data_path.h"
#include "support/file_probe.h"
#include "support/http_test.h"
#include "support/screens.h"

namespace loader {
namespace {
using namespace platform;
using foundation::DriverHost;
using test::FileFault, test::Lines;

class ShownDownloadThreads : public test::HttpTest {
 protected:
  static constexpr int Transfer = 2;  // the first request asks for the size

  ShownDownloadThreads() {
    test::BootTest::InstallScreens();
    DriverHost::GetObject().Add<DownloadProgress>()->ShowDownload("package", 0, 1, 1, 0, 0);
    // Ten bytes, so each byte on the disk counts for 10%.
    server.Put("/package", "0123456789");
    Step(0);
  }

  void Fetch() { Start(FetchFile(Url("/package"), path)); }
  void Resume(std::string url) { Start(ResumeFile(download, std::move(url), path)); }
  void Start(Routine<std::string> routine) {
    // "none" stands until the routine ends; Keep then puts in the result, where an empty text
    // means success.
    error = "none";
    DriverHost::Start(Keep(std::move(routine), error));
  }
  // The routine is taken by value and lives in the coroutine's frame, but the error is a reference
  // into the fixture, which must outlive the coroutine.
  static Routine<> Keep(Routine<std::string> routine, std::string& error) {
    error = co_await std::move(routine);
  }

  // No word of it may pick the dialog's message.
  const std::string path = test::DataPath("package403");
  BreakPointDownload download;
  std::string error;
};

TEST_F(ShownDownloadThreads, AFetchedFileIsTheOldOneOrTheNewOne) {
  server.SetFault("/package", {.status = 503});
  Fetch();
  Finish();
  Step();
  EXPECT_NE(test::LoadingScreen::Percentage(), "100%");
  EXPECT_THAT(TakeLog(), Lines("(503) Service Unavailable"));

  // Three bytes arrive and then nothing, so Step(61) runs into the time-out.
  server.SetFault("/package", {.holdAfter = 3});
  Fetch();
  Settle();
  Step(61);
  Finish();
  EXPECT_EQ(error, "The request timed out");
  EXPECT_FALSE(Files::Exists(path));
  EXPECT_THAT(TakeLog(), Lines("下载[Fail]"));
  server.Release("/package");

  server.ClearFault("/package");
  Fetch();
  Finish();
  EXPECT_EQ(error, "");
  Step();
  EXPECT_EQ(test::LoadingScreen::Percentage(), "100%");

  server.Put("/package", "newer");
  test::FileProbe probe(LogFolder());
  probe.Arm(FileFault::DiskStaysFull);
  Fetch();
  Finish();
  EXPECT_EQ(error, "Disk full");
  // The full disk hits the replacement, and the file from the fetch before is still whole.
  EXPECT_EQ(Files::Read(path), "0123456789");
  EXPECT_THAT(TakeLog(), Lines("下载[Fail]"));
}

TEST_F(ShownDownloadThreads, AResumedFileShowsHowMuchIsThere) {
  // Four of ten bytes are on the disk already: none more gives 40%, two more give (4 + 2) / 10 =
  // 60%.
  const std::pair<size_t, const char*> arrived[] = {{0, "40%"}, {2, "60%"}};
  for (const auto& [bytes, shown] : arrived) {
    Files::Write(path, "0123");
    server.SetFault("/package", {.onlyRequest = Transfer, .holdAfter = bytes});
    Resume(Url("/package"));
    Settle();
    Step(0.1, 2);
    EXPECT_EQ(test::LoadingScreen::Percentage(), shown);
    EXPECT_EQ(error, "none");

    server.Release("/package");
    Finish();
    EXPECT_EQ(error, "");
  }
  DownloadProgress::instance()->Close();
  Step(0.1, 2);
  EXPECT_EQ(test::LoadingScreen::Percentage(), "0%");
}

TEST_F(ShownDownloadThreads, TheDialogTellsWhatWentWrong) {
  const struct {
    std::string url, message;
    standin::Fault fault = {};
    std::optional<FileFault> fileFault = {};
  } cases[] = {
      {server.DownAddress(), "无法下载，请稍后重试！"},
      {"http://" + std::string(70, 'a') + ".invalid", "无法下载，请稍后重试！"},
      {Url("/missing"), "服务器维护中，请稍后重试!"},
      {Url("/package"), "服务器维护中，请稍后重试!", {.onlyRequest = Transfer, .status = 403}},
      {Url("/package"), "下载出现未知情况，请稍后重试！", {.onlyRequest = Transfer, .emptyBody = true}},
      {Url("/package"), "下载超时，请稍后重试！", {.onlyRequest = Transfer, .cutAfter = 2}},
      {Url("/package"), "下载超时，请稍后重试！", {.onlyRequest = Transfer, .holdAfter = 2}},
      {Url("/package"), "您的磁盘已满，请清理磁盘后再重试！", {}, FileFault::DiskStaysFull},
      {Url("/package"), "路径共享违规，请稍后重试！", {}, FileFault::Locked},
  };
  int retries = 0;
  for (const auto& row : cases) {
    server.ClearFault("/package");
    server.SetFault("/package", row.fault);
    test::FileProbe probe(LogFolder());
    if (row.fileFault) probe.Arm(*row.fileFault);

    Resume(row.url);
    Settle();
    Step(61);  // longer than any time-out
    Finish();
    // The handler chooses the message from the error text. The action runs when "Try again" is
    // pressed, so the count ends at one for each row.
    BreakPointDownload::HandlerError(error, Action<>::Unowned([&] { ++retries; }));
    Step();
    EXPECT_EQ(test::Dialog::Message(), row.message) << error;
    test::Dialog::Press("Try again");
  }
  EXPECT_EQ(retries, std::ssize(cases));
  EXPECT_EQ(TakeLog().size(), std::size(cases) - 1);  // a wrong size is no error line
}
}  // namespace
}  // namespace loader
