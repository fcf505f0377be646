#include "loader/download/break_point_download.h"

#include "foundation/files/file_utils.h"
#include "platform/files/files.h"
#include "support/data_path.h"
#include "support/http_test.h"

namespace loader {
namespace {
using namespace platform;
using test::Lines;
using testing::ElementsAre;
using testing::IsEmpty;

class BreakPointDownloadThreads : public test::HttpTest {
 protected:
  BreakPointDownloadThreads() {
    server.Put("/program", "0123456789");
    Step(0);
  }

  void Start() {
    download.Download(Url("/program"), path, {}, Action<std::string_view>::Unowned([this](auto url) {
                        heard.push_back(url == Url("/program") ? "done" : "another URL");
                      }),
                      BreakPointDownload::ErrorAction::Unowned(
                          [this](auto, std::string_view error) { heard.emplace_back(error); }));
  }
  std::vector<std::string> Outcomes() {
    Finish();
    return std::exchange(heard, {});
  }

  const std::string path = test::DataPath("new/program");
  BreakPointDownload download;
  std::vector<std::string> heard;
};

TEST_F(BreakPointDownloadThreads, GoesOnWhereTheFileEnds) {
  server.SetFault("/program", {.cutAfter = 4});
  Start();
  EXPECT_THAT(Outcomes(), ElementsAre("Error getting response stream"));
  EXPECT_EQ(Files::Read(path), "0123");
  EXPECT_THAT(TakeLog(), Lines("下载[Fail],reason:Error getting response stream"));

  server.ClearFault("/program");
  server.TakeRequests();
  Start();
  EXPECT_THAT(Outcomes(), ElementsAre("done"));
  EXPECT_EQ(Files::Read(path), "0123456789");
  EXPECT_EQ(server.TakeRequests().at(1).headers.at("Range"), "bytes=4-");
}

TEST_F(BreakPointDownloadThreads, AFileThatIsLongEnoughIsNotTouched) {
  for (const char* stored : {"9876543210", "longer than the server's"}) {
    FileUtils::SaveText(path, stored);
    Start();
    EXPECT_THAT(std::exchange(heard, {}), ElementsAre("done"));
    EXPECT_EQ(Files::Read(path), stored);
  }
}

TEST_F(BreakPointDownloadThreads, AStoppedTransferIsSilentAlsoWhenItHasEnded) {
  Start();
  Settle();
  download.Dispose();
  EXPECT_THAT(Outcomes(), IsEmpty());
}
}  // namespace
}  // namespace loader
