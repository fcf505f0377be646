#include "loader/download/shown_download.h"

#include "foundation/system/driver_host.h"
#include "loader/download/break_point_download.h"
#include "loader/screens/confirm_box.h"
#include "loader/screens/skins.h"
#include "platform/files/files.h"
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
  ShownDownloadThreads() {
    ConfirmBox::Install(MakeScreen("DefaultConfirmBox"));
    server.Put("/package", "whole");
    Step(0);
  }

  // Gives the error.
  std::string Fetch(std::string url) {
    std::string outcome = "none";
    DriverHost::Start(Keep(FetchFile(std::move(url), path), outcome));
    Finish();
    return outcome;
  }

  static Routine<> Keep(Routine<std::string> download, std::string& outcome) {
    outcome = co_await std::move(download);
  }

  // A word of it must not pick the message.
  const std::string path = test::DataPath("package403");
};

TEST_F(ShownDownloadThreads, AFileComesWholeOrLeavesTheOldOne) {
  EXPECT_EQ(Fetch(Url("/package")), "");
  EXPECT_EQ(Files::Read(path), "whole");

  server.Put("/package", "newer");
  server.SetFault("/package", {.cutAfter = 2});
  EXPECT_NE(Fetch(Url("/package")), "");
  EXPECT_EQ(Files::Read(path), "whole");
  EXPECT_THAT(TakeLog(), Lines("LoadBytes [Fail]"));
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
      {Url("/package"), "服务器维护中，请稍后重试!", {.status = 403}},
      {Url("/package"), "下载出现未知情况，请稍后重试！", {.status = 500}},
      {Url("/package"), "下载超时，请稍后重试！", {.cutAfter = 2}},
      {Url("/package"), "您的磁盘已满，请清理磁盘后再重试！", {}, FileFault::DiskStaysFull},
      {Url("/package"), "路径共享违规，请稍后重试！", {}, FileFault::Locked},
  };
  int retries = 0;
  for (const auto& row : cases) {
    server.SetFault("/package", row.fault);
    test::FileProbe probe(LogFolder());
    if (row.fileFault) probe.Arm(*row.fileFault);
    BreakPointDownload::HandlerError(Fetch(row.url), Action<>::Unowned([&] { ++retries; }));
    Step();
    EXPECT_EQ(test::Dialog::Message(), row.message) << row.url;
    test::Dialog::Press("Try again");
    EXPECT_THAT(TakeLog(), Lines("LoadBytes [Fail]"));
  }
  EXPECT_EQ(retries, std::ssize(cases));
}
}  // namespace
}  // namespace loader
