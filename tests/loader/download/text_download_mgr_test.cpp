/*
 * Downloads texts from a test server as gzip, to a callback or to a file, and checks what is
 * heard, logged and stored. Download starts an asynchronous request, finishes it and hands over
 * the list that both callbacks fill, so a test sees the outcomes of one call. The file test uses
 * the synchronous calls and reads the list itself.
 */
#include "loader/download/text_download_mgr.h"

#include "platform/files/files.h"
#include "support/data_path.h"
#include "support/file_probe.h"
#include "support/http_test.h"

namespace loader {
namespace {
using namespace platform;
using test::Lines;
using testing::ElementsAre;
using testing::IsEmpty;

class TextDownloadThreads : public test::HttpTest {
 protected:
  TextDownloadThreads() {
    // Starts with a byte order mark, which the expected texts lack: it is dropped on the way.
    server.Put("/tips.xml", "\uFEFF提示");
    Step(0);
  }

  std::vector<std::string> Download(std::string_view url) {
    TextDownloadMgr::AsyncDownloadString(
        url, Action<std::string_view>::Of(owner, [this](auto text) { heard.emplace_back(text); }),
        hearFailure);
    Finish();
    return std::exchange(heard, {});
  }

  Object owner;
  std::vector<std::string> heard;
  const Action<> hearFailure = Action<>::Of(owner, [this] { heard.push_back("failed"); });
};

TEST_F(TextDownloadThreads, ATextComesUnpackedAndAnEmptyOneNotAtAll) {
  const std::string url = TextDownloadMgr::GetRandomParasUrl(" " + Url("/tips.xml?a=1") + " ");
  EXPECT_THAT(Download(url), ElementsAre("提示"));
  EXPECT_THAT(TakeInfo(), Lines(url));
  const standin::RecordedRequest request = server.TakeRequests().at(0);
  EXPECT_EQ(request.headers.at("Accept-Encoding"), "gzip");
  // The parameters are appended with a "?" even where the URL already has a query: "a=1" becomes
  // "a=1?type=...".
  EXPECT_THAT(request.query, testing::MatchesRegex("a=1\\?type=[0-9]{1,2}&ver=[0-9]{1,2}&sign=[0-9a-f]{8}"));

  server.Put("/empty", "");
  // An empty body calls neither the text action nor the failure action.
  EXPECT_THAT(Download(Url("/empty")), IsEmpty());
}

TEST_F(TextDownloadThreads, AFailureIsLoggedAndReportedOnce) {
  // An error status, a body cut after five bytes, and a packed body without its last byte.
  const standin::Fault faults[] = {
      {.status = 503}, {.cutAfter = 5}, {.change = [](std::string& packed) { packed.pop_back(); }}};
  for (const standin::Fault& fault : faults) {
    server.SetFault("/tips.xml", fault);
    EXPECT_THAT(Download(Url("/tips.xml")), ElementsAre("failed"));
    EXPECT_THAT(TakeLog(), Lines("DownloadGzipData Error:url=" + Url("/tips.xml") + ",error="));
  }
  // Without actions a failure still leaves its log line.
  TextDownloadMgr::AsyncDownloadString(server.DownAddress(), nullptr);
  TextDownloadMgr::AsyncDownloadString("no url", nullptr);
  Finish();
  EXPECT_THAT(TakeLog(), Lines("DownloadGzipData Error", "DownloadGzipData Error"));
}

TEST_F(TextDownloadThreads, TheShutDownIsNoFailure) {
  server.HoldBack("/tips.xml");
  EXPECT_THAT(Download(Url("/tips.xml")), IsEmpty());
  client.ShutDown();
}

TEST_F(TextDownloadThreads, OnlyAWholeTextReplacesAFile) {
  const std::string path = test::DataPath("new/tips.xml");
  EXPECT_TRUE(TextDownloadMgr::SyncDownloadFile(Url("/tips.xml"), path));
  EXPECT_FALSE(TextDownloadMgr::SyncDownloadGzipFile(Url("/missing"), path, hearFailure));

  server.Put("/tips.xml", "newer");
  test::FileProbe probe(LogFolder());
  probe.Arm(test::FileFault::DiskStaysFull);
  EXPECT_FALSE(TextDownloadMgr::SyncDownloadGzipFile(Url("/tips.xml"), path, hearFailure));
  Step();
  // Two calls above fail with this action at hand, yet it is heard once; the log has a line for
  // each.
  EXPECT_THAT(heard, ElementsAre("failed"));
  EXPECT_THAT(TakeLog(), Lines("(404) Not Found", "Disk full"));
  EXPECT_EQ(Files::Read(path), "提示");
}
}  // namespace
}  // namespace loader
