/*
 * Runs the download manager's single instance against a test HTTP server and compares the words
 * its callbacks leave behind. Start hooks all three callbacks to the fixture, Hear collects the
 * outcomes under a mutex, and Outcomes waits for the downloads to settle before it takes the list.
 * The tests also cover an image read back from the stored file, and downloads that are replaced or
 * cancelled while the server holds the answer.
 */
#include "loader/download/file_download_mgr.h"

#include <mutex>

#include "platform/files/files.h"
#include "support/data_path.h"
#include "support/http_test.h"
#include "support/images.h"

namespace loader {
namespace {
using namespace platform;
using testing::ElementsAre;
using testing::IsEmpty;

class FileDownloadThreads : public test::HttpTest {
 protected:
  FileDownloadThreads() { server.Put("/logo.png", test::Png(3, 2)); }

  void Start(std::string_view path) {
    FileDownloadMgr::Instance().AsyncDownloadFile(
        Url(path), target,
        FileDownloadMgr::ProgressAction::Unowned([this](float fraction, auto, auto) { last = fraction; }),
        Action<std::string_view>::Unowned([this](auto) { Hear("done"); }),
        FileDownloadMgr::ErrorAction::Unowned([this](auto, auto error) { Hear(error); }));
  }
  // On the threads of the downloads.
  void Hear(std::string_view words) {
    const std::lock_guard lock(mutex);
    heard.emplace_back(words);
  }
  std::vector<std::string> Outcomes() {
    Settle();
    // Taking the list also empties it, so the next call sees its own outcomes only.
    return std::exchange(heard, {});
  }

  const std::string target = test::DataPath("logo.png");
  std::atomic<float> last = 0;
  std::mutex mutex;
  std::vector<std::string> heard;
};

TEST_F(FileDownloadThreads, AFileComesWholeAndShowsItsImage) {
  Start("/logo.png");
  EXPECT_THAT(Outcomes(), ElementsAre("done"));
  EXPECT_EQ(last, 1);
  Start("/missing");
  EXPECT_THAT(Outcomes(), ElementsAre("The request failed: (404) Not Found"));

  int width = 0;
  const auto take = [&](std::string_view, Ref<Texture> image) {
    width = image->width;
    DestroyNow(image);
  };
  FileDownloadMgr::Instance().LoadWwwImage(target, false, HttpWrappr::ImageAction::Unowned(take));
  Finish();
  EXPECT_EQ(width, 3);
}

TEST_F(FileDownloadThreads, ACancelledOrReplacedDownloadIsSilent) {
  server.HoldBack("/logo.png");
  Start("/logo.png");
  // The second start has the same target and replaces the first: two starts give one "done".
  Start("/logo.png");
  Settle();
  server.Release("/logo.png");
  EXPECT_THAT(Outcomes(), ElementsAre("done"));

  server.HoldBack("/logo.png");
  // The first half left a whole file here; without this the last check would find that one.
  Files::Delete(target);
  Start("/logo.png");
  Settle();
  FileDownloadMgr::Instance().CancelDownload();
  server.Release("/logo.png");
  EXPECT_THAT(Outcomes(), IsEmpty());
  EXPECT_FALSE(Files::Exists(target));
}
}  // namespace
}  // namespace loader
