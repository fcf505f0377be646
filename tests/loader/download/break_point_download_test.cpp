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
  static constexpr int Transfer = 2;  // the first request asks for the size

  BreakPointDownloadThreads() {
    server.Put("/program", "0123456789");
    Step(0);
  }

  void Start() {
    const auto done = [this](std::string_view url) {
      heard.push_back(url == Url("/program") ? "done" : "another URL");
    };
    const auto fail = [this](std::string_view, std::string_view error) { heard.emplace_back(error); };
    download.Download(Url("/program"), path, {}, Action<std::string_view>::Unowned(done),
                      BreakPointDownload::ErrorAction::Unowned(fail));
  }
  std::vector<std::string> Outcomes() {
    Finish();
    return std::exchange(heard, {});
  }

  const std::string path = test::DataPath("new/program");
  BreakPointDownload download;
  std::vector<std::string> heard;
};

TEST_F(BreakPointDownloadThreads, GoesOnWhereTheFileEndsWhateverTheServerDoes) {
  const auto damage = [](std::string& body) { body[0] = 'x'; };
  const struct {
    std::string name, stored;
    standin::Fault fault;
    std::string outcome, file;
  } cases[] = {
      {"new", "", {}, "done", "0123456789"},
      {"half there", "0123", {}, "done", "0123456789"},
      {"refused",
       "0123",
       {.onlyRequest = Transfer, .status = 503},
       "The request failed: (503) Service Unavailable",
       "0123"},
      {"broken off",
       "0123",
       {.onlyRequest = Transfer, .cutAfter = 2},
       "Error getting response stream",
       "012345"},
      {"empty", "0123", {.onlyRequest = Transfer, .emptyBody = true}, "file size not match.", "0123"},
      {"range ignored", "0123", {.ignoreRange = true}, "done", "0123456789"},
      {"damaged", "0123", {.onlyRequest = Transfer, .change = damage}, "done", "0123x56789"},
      {"no length", "longer than the server's", {.hideLength = true}, "done", "0123456789"},
  };
  for (const auto& row : cases) {
    server.ClearFault("/program");
    server.SetFault("/program", row.fault);
    FileUtils::SaveText(path, row.stored);
    Start();
    EXPECT_THAT(Outcomes(), ElementsAre(row.outcome)) << row.name;
    EXPECT_EQ(Files::Read(path), row.file) << row.name;
  }
  EXPECT_THAT(TakeLog(), Lines("下载[Fail],reason:", "下载[Fail],reason:"));
}

TEST_F(BreakPointDownloadThreads, EvenAFileThatIsLongEnoughOrHasNoSourceIsReportedInALaterFrame) {
  for (const char* stored : {"9876543210", "longer than the server's"}) {
    FileUtils::SaveText(path, stored);
    Start();
    EXPECT_THAT(heard, IsEmpty());
    EXPECT_THAT(Outcomes(), ElementsAre("done"));
    EXPECT_EQ(Files::Read(path), stored);
  }
  server.SetFault("/program", {.status = 404});
  Start();
  EXPECT_THAT(Outcomes(), ElementsAre("The request failed: (404) Not Found"));
  EXPECT_THAT(TakeLog(), Lines("下载[Fail],reason:"));
}

TEST_F(BreakPointDownloadThreads, ASilentServerTimesOut) {
  for (const int request : {1, Transfer}) {
    server.HoldBack("/program", request);
    Start();
    Settle();
    Step(61);
    EXPECT_THAT(Outcomes(), ElementsAre("The request timed out"));
    EXPECT_THAT(TakeLog(), Lines("下载[Fail],reason:"));
  }
}

TEST_F(BreakPointDownloadThreads, AStoppedTransferIsSilentAndKeepsWhatHasCome) {
  server.HoldBack("/program");
  Start();
  Settle();
  download.Dispose();  // while it asks for the size
  server.Release("/program");

  server.SetFault("/program", {.onlyRequest = Transfer, .holdAfter = 3});
  Start();
  Settle();
  download.Dispose();  // while it reads
  EXPECT_EQ(Files::Read(path), "012");
  server.Release("/program");

  Start();
  Settle();
  download.Dispose();  // its report is posted
  EXPECT_THAT(Outcomes(), IsEmpty());
  EXPECT_EQ(Files::Read(path), "0123456789");
}

TEST_F(BreakPointDownloadThreads, TheShutDownWaitsForNoAnswer) {
  for (const int request : {1, Transfer}) {
    server.HoldBack("/program", request);
    Start();
    Settle();
    Restart();
    download.Dispose();
    EXPECT_THAT(heard, IsEmpty());
  }
}
}  // namespace
}  // namespace loader
