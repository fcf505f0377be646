/*
 * Checks the downloads of HttpWrappr: raw data, files, text and images, each either plain or
 * packed in an asset bundle. The helpers start one load each and turn whatever its callbacks
 * receive into words in one list. Outcomes then lets all loads finish, checks that no bundle was
 * left open and hands over the list. Failures are provoked by the server, the disk, the content or
 * the callback itself, and the tests compare what was heard with what was logged.
 */
#include "foundation/http/http_wrappr.h"

#include "foundation/files/file_utils.h"
#include "foundation/http/urls.h"
#include "platform/assets/bundle.h"
#include "platform/assets/bundle_writer.h"
#include "platform/core/device.h"
#include "platform/files/files.h"
#include "support/data_path.h"
#include "support/file_probe.h"
#include "support/http_test.h"
#include "support/images.h"

namespace foundation {
namespace {
using namespace platform;
using test::DataPath;
using test::Lines;
using testing::ElementsAre;
using testing::IsEmpty;

// Holds two texts, and the tests expect the first. Its byte order mark shows which forms strip it
// and which don't.
const std::string Packed = BundleWriter().AddText("first", "\uFEFFinner").AddText("second", "other").Write();

class HttpWrapprTest : public test::HttpTest {
 protected:
  HttpWrapprTest() {
    server.Put("/plain", "\uFEFFtext");
    server.Put("/bundle", Packed);
    server.Put("/cut", "half of it");
    server.SetFault("/cut", {.cutAfter = 4});
  }

  static HttpWrappr& Http() { return *HttpWrappr::Instance(); }

  // What the callbacks of each form hear, in words.
  void LoadData(std::string_view url, bool isAssetBundle, bool isBytes = false) {
    // For a bundle, data is the text found inside and whole is the download itself, so the two
    // sizes differ.
    const auto done = [this](auto, auto data, auto whole) {
      Hear(fmt::format("{} in {}", data, whole.size()));
    };
    Http().LoadWwwData(url, isAssetBundle, HttpWrappr::DataAction::Unowned(done), hearError, isBytes);
  }
  void LoadFile(std::string_view url, HttpWrappr::ProgressAction progress = {}) {
    // Reads the file back from the disk, so what is heard proves that it was complete when the
    // callback ran.
    const auto done =
        Action<std::string_view>::Unowned([this](auto) { Hear(*Files::Read(DataPath("a/b"))); });
    Http().LoadWwwFile(url, DataPath("a/b"), true, progress, done, hearError);
  }
  void LoadTextOrNone(std::string_view url, bool isAssetBundle) {
    // A text that is absent becomes "none", which keeps it apart from an empty one.
    const auto done = [this](auto, auto text) { Hear(text.value_or("none")); };
    Http().LoadWwwText(url, isAssetBundle, HttpWrappr::TextAction::Unowned(done));
  }
  void LoadText(std::string_view url, bool isAssetBundle) {
    Http().LoadWwwText(url, isAssetBundle,
                       Action<std::string_view>::Unowned([this](auto text) { Hear(text); }),
                       Action<std::string_view>::Unowned([this](auto) { Hear("failed"); }));
  }

  std::vector<std::string> Outcomes() {
    Finish();
    EXPECT_EQ(Bundle::CountOpen(), 0u);
    return std::exchange(heard, {});
  }

  void Hear(std::string_view words) {
    heard.emplace_back(words);
    // The word is noted before the throw, so the list shows the callback's run as well as the
    // failure that follows it.
    if (words == "poison") throw Error("of the callback");
  }

  std::vector<std::string> heard;
  const HttpWrappr::ErrorAction hearError =
      HttpWrappr::ErrorAction::Unowned([this](auto, auto error) { Hear(fmt::format("failed: {}", error)); });
};

TEST_F(HttpWrapprTest, DataComesPlainOrFromABundleAfterAFullSecond) {
  LoadData(Url("/plain"), false);
  LoadData(Url("/bundle"), true);
  LoadData(Url("/bundle"), true, true);
  Settle();
  // Three quarters of a second bring nothing although the answers are in; the fourth quarter
  // delivers all three loads.
  Step(0.25, 3);
  EXPECT_THAT(heard, IsEmpty());
  Step(0.25);
  const std::string size = fmt::format(" in {}", Packed.size());
  // The mark takes 3 bytes and "text" 4, hence 7. Data keeps the mark, and with isBytes the bundle
  // comes through unopened.
  EXPECT_THAT(heard, ElementsAre("\uFEFFtext in 7", "\uFEFFinner" + size, Packed + size));
  EXPECT_EQ(Bundle::CountOpen(), 0u);
}

TEST_F(HttpWrapprTest, DataThatFailsIsLoggedByTheDriverAndReportedOnce) {
  const standin::HttpServer untrusted("", standin::HttpServer::Scheme::UntrustedHttps);
  server.Put("/empty", BundleWriter().Write());
  const std::pair<std::string, std::string> cases[] = {
      {Url("/missing"), "(404) Not Found"},
      {Url("/cut"), "Error getting response stream"},
      {server.DownAddress(), "ConnectFailure"},
      {untrusted.Address(), "certificate"},
      {"", "URL"},
      {Url("/plain"), "bundle"},
      {Url("/empty"), "no text"},
  };
  for (const auto& [url, reason] : cases) {
    // Every row asks for a bundle, so a plain page fails as well as a bundle that holds no text.
    LoadData(url, true);
    EXPECT_THAT(Outcomes(), Lines(reason));
    EXPECT_THAT(TakeLog(), Lines("文件:" + url + " LoadBytes [Fail],reason:"));
  }
  // The one log file belongs to the driver's logger; the game's own log has not been started.
  EXPECT_THAT(Files::List(LogFolder()), Lines("driver_"));
}

TEST_F(HttpWrapprTest, AFileTellsItsProgressUntilItIsIn) {
  std::vector<float> fractions;
  server.HoldBack("/bundle");
  LoadFile(Url("/bundle"),
           HttpWrappr::ProgressAction::Unowned([&](float part, auto, auto) { fractions.push_back(part); }));
  // While the server holds the file back, neither done nor an error is called.
  EXPECT_THAT(Outcomes(), IsEmpty());

  server.Release("/bundle");
  Settle();
  Step(0.25, 3);
  // The full fraction is told in an earlier step than done, so a progress of 1 doesn't yet mean
  // that the callback has run.
  EXPECT_THAT(fractions, ElementsAre(0, 0, 1));
  EXPECT_THAT(heard, IsEmpty());
  EXPECT_THAT(Outcomes(), ElementsAre(Packed));
}

// Neither a download that is cut off nor a disk without room may touch the file that was there
// before.
TEST_F(HttpWrapprTest, AFileThatFailsLeavesTheOldOne) {
  FileUtils::SaveText(DataPath("a/b"), "old");
  LoadFile(Url("/cut"));
  EXPECT_THAT(Outcomes(), Lines("failed"));

  test::FileProbe probe(LogFolder());
  probe.Arm(test::FileFault::DiskStaysFull);
  LoadFile(Url("/plain"));
  EXPECT_THAT(Outcomes(), Lines("Disk full"));
  EXPECT_THAT(TakeLog(), Lines("LoadBytes [Fail]", "LoadBytes [Fail]"));
  EXPECT_EQ(Files::Read(DataPath("a/b")), "old");
}

TEST_F(HttpWrapprTest, BothFormsOfTextTellAFailureInTheirOwnWay) {
  // With one callback, a plain load that fails gives an empty text and a bundle that fails gives
  // none. With two, both call the second one. Only bundles log their failure, so the two loads of
  // a row make two lines.
  const struct {
    std::string path;
    bool isAssetBundle;
    std::string ofOneCallback, ofTwo;
    size_t errorLines;
  } cases[] = {
      {"/plain", false, "text", "text", 0},    {"/bundle", true, "inner", "inner", 0},
      {"/missing", false, "", "failed", 0},    {"/cut", false, "", "failed", 0},
      {"/missing", true, "none", "failed", 2}, {"/plain", true, "none", "failed", 2},
  };
  server.SetFault("/missing", {.status = 404});
  for (const auto& row : cases) {
    LoadTextOrNone(Url(row.path), row.isAssetBundle);
    LoadText(Url(row.path), row.isAssetBundle);
    EXPECT_THAT(Outcomes(), ElementsAre(row.ofOneCallback, row.ofTwo)) << row.path;
    EXPECT_EQ(TakeLog().size(), row.errorLines) << row.path;
  }
}

TEST_F(HttpWrapprTest, EachTextIsAskedForUnderANewUrl) {
  const auto hearUrl = HttpWrappr::TextAction::Unowned([this](auto url, auto) { Hear(url); });
  // The space and the newline around the address are trimmed before the query is added.
  Http().LoadWwwText(" " + Url("/plain") + "\n", false, hearUrl);
  Http().LoadWwwText(Url("/plain"), false, hearUrl);
  const std::vector<std::string> urls = Outcomes();
  ASSERT_THAT(urls, testing::SizeIs(2));
  // The same address was asked for twice, and still the query makes two different URLs of it. The
  // callbacks hear the URL with its query, just as the server saw it.
  EXPECT_NE(urls[0], urls[1]);
  for (const standin::RecordedRequest& request : server.TakeRequests()) {
    EXPECT_THAT(request.query, testing::MatchesRegex("t=[0-9]{1,2}&s=[0-9]{1,2}&r=[0-9a-f]{8}"));
    EXPECT_THAT(urls, testing::Contains(Url("/plain?") + request.query));
  }
}

// An exception from the success callback is treated like a failed load: it is logged, and the
// failure is told in the way of each form. One load can therefore be heard twice.
TEST_F(HttpWrapprTest, ACallbackThatRaisesIsFollowedByTheFailure) {
  server.Put("/poison", "poison");
  LoadFile(Url("/poison"));
  LoadTextOrNone(Url("/poison"), false);
  LoadText(Url("/poison"), false);
  EXPECT_THAT(Outcomes(),
              ElementsAre("poison", "failed: of the callback", "poison", "none", "poison", "failed"));
  EXPECT_THAT(TakeLog(),
              Lines("LoadBytes [Fail],reason:of the callback", "LoadText [Fail]", "LoadText [Fail]"));
}

TEST_F(HttpWrapprTest, FilesAndThePackageAreReadUnderAnyName) {
  // The "%20" is part of the file's real name. It must be neither decoded nor confused with the
  // space before it.
  const std::string name = "/版本 1%20.xml";
  const std::string path = DataPath("shipped") + name;
  FileUtils::SaveText(path, "text");
  // With the package folder moved here, one file can be reached both through the package and
  // through its path, and LocalUrl gives each its own scheme.
  Folders::Instance().package = DataPath("shipped");
  const std::string inPackage = Folders::Instance().PackageLocation() + name;
  EXPECT_EQ(LocalUrl(inPackage), "package://" + path);
  EXPECT_EQ(LocalUrl(path), "file://" + path);
  for (const std::string& url : {inPackage, "file://" + path, "file:///" + path}) {
    LoadText(url, false);
    EXPECT_THAT(Outcomes(), ElementsAre("text")) << url;
  }
}

TEST_F(HttpWrapprTest, ImagesComeFromPaths) {
  client.options.platform = static_cast<int32_t>(RuntimePlatform::WindowsEditor);
  Restart();
  const std::string path = DataPath("图 片");
  const auto hearWidth = HttpWrappr::ImageAction::Unowned([&](auto url, Ref<Texture> texture) {
    // The callback hears the URL that was made from the bare path, not the path itself.
    EXPECT_EQ(url, "file:///" + path);
    Hear(texture ? std::to_string(texture->width) : "none");
  });
  const std::string png = test::Png(3, 2);
  // The row without a file must come first, because each later row overwrites the same path. A
  // bundle without a texture gives none silently, while an image that is opened as a bundle also
  // logs an error.
  const struct {
    std::optional<std::string> file;
    bool isAssetBundle;
    std::string outcome;
    size_t errorLines;
  } cases[] = {
      {std::nullopt, false, "none", 0}, {png, false, "3", 0},
      {"no image", false, "none", 0},   {BundleWriter().AddTexture("logo", png).Write(), true, "3", 0},
      {Packed, true, "none", 0},        {png, true, "none", 1},
  };
  for (const auto& row : cases) {
    if (row.file) FileUtils::SaveBytes(path, *row.file);
    Http().LoadWwwImage(path, row.isAssetBundle, hearWidth);
    EXPECT_THAT(Outcomes(), ElementsAre(row.outcome));
    EXPECT_EQ(TakeLog().size(), row.errorLines);
  }
}
}  // namespace
}  // namespace foundation
