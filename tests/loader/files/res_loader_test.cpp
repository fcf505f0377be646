/*
 * Loads bytes, texts and zips from the disk, built-in resources, a test server and asset bundles,
 * and compares what the callbacks hear with the log and the target file. hearContent and hearDone
 * write to one list, which Outcomes takes after the requests have ended, checking also that no
 * bundle stays open. The replacement tests share one rule: the target keeps its old bytes unless
 * the outcome is "done".
 */
#include "loader/files/res_loader.h"

#include "foundation/files/file_utils.h"
#include "platform/assets/bundle.h"
#include "platform/assets/bundle_writer.h"
#include "platform/files/files.h"
#include "support/data_path.h"
#include "support/file_walk.h"
#include "support/http_test.h"
#include "support/zips.h"

namespace loader {
namespace {
using namespace platform;
using test::DataPath;
using test::Lines;
using testing::ElementsAre;
using testing::IsEmpty;

class ResLoaderTest : public test::HttpTest {
 protected:
  ResLoaderTest() {
    server.Put("/plain", "\uFEFFplain");
    server.Put("/bundle", BundleWriter().AddText("main", "\uFEFFinner").Write());
    server.SetFault("/down", {.status = 503});
  }

  static std::string Zip() { return test::ZipOf({{"首 包", "unzipped"}}, test::ZipPassword()); }
  // A name with a space and Chinese letters also has to survive the way through a URL.
  static std::string Target() { return DataPath("runtime/首 包"); }

  // Two requests may follow each other.
  std::vector<std::string> Outcomes() {
    Finish();
    Finish();
    EXPECT_EQ(Bundle::CountOpen(), 0u);
    return std::exchange(heard, {});
  }

  void Hear(std::string_view words) {
    // Noted before it raises, so a second call of the same action would show in the list.
    heard.emplace_back(words);
    if (isPoisoned) throw Error("of the callback");
  }

  std::vector<std::string> heard;
  bool isPoisoned = false;
  const ResLoader::ContentAction hearContent =
      ResLoader::ContentAction::Unowned([this](auto, auto content) { Hear(content.value_or("none")); });
  const ResLoader::DoneAction hearDone =
      ResLoader::DoneAction::Unowned([this](bool success) { Hear(success ? "done" : "failed"); });
};

TEST_F(ResLoaderTest, AStoredFileComesBeforeTheBuiltInOne) {
  const std::string builtIn = *ResLoader::LoadByteFromResource("a10001");
  EXPECT_EQ(ResLoader::LoadStreamFromResource("a10001")->str(), builtIn);
  EXPECT_EQ(ResLoader::LoadStringFromSystem("/a10001.xml"), builtIn);
  // An empty stored file still counts as stored and hides the built-in one.
  FileUtils::SaveText(DataPath("RuntimeResource/Config/a10001.xml"), "");
  EXPECT_EQ(ResLoader::LoadStringFromSystem("/a10001.xml"), "");

  EXPECT_FALSE(ResLoader::LoadStreamFromResource("nowhere") || ResLoader::LoadByteFromSystem(Target()));
  EXPECT_EQ(ResLoader::LoadStringFromSystem("/nowhere.xml"), "");
  EXPECT_THAT(TakeLog(), Lines("nowhere open error"));
  EXPECT_THAT(Files::List(LogFolder()), Lines("log_"));
}

TEST_F(ResLoaderTest, BytesAndTextsComePlainOrFromABundle) {
  // Each path is loaded as bytes and then as text. The byte order mark stays in the bytes and is
  // dropped from the text. For the failing path a plain text request still gives words, where
  // bytes give "none".
  const struct {
    std::string path;
    bool isAssetBundle;
    std::string bytes, text;
    testing::Matcher<std::vector<std::string>> log = IsEmpty();
  } cases[] = {
      {"/plain", false, "\uFEFFplain", "plain"},
      {"/bundle", true, "\uFEFFinner", "inner"},
      {"/down", false, "none", "status 503"},
      {"/down", true, "none", "none", Lines("文本文件:")},
      {"/plain", true, "none", "none", Lines("文件加载:", "文本文件:")},
  };
  for (const auto& row : cases) {
    ResLoader::LoadWwwBytes(Url(row.path), row.isAssetBundle, hearContent);
    ResLoader::LoadWwwText(Url(row.path), row.isAssetBundle, hearContent);
    EXPECT_THAT(Outcomes(), ElementsAre(row.bytes, row.text));
    EXPECT_THAT(TakeLog(), row.log);
  }

  ResLoader::LoadWwwBytes("", false, hearContent);
  // An empty URL is answered within the call itself, and the second check shows that no further
  // answer follows.
  EXPECT_THAT(heard, ElementsAre("none"));
  EXPECT_THAT(Outcomes(), ElementsAre("none"));
}

TEST_F(ResLoaderTest, AFileIsReplacedOnlyByASuccess) {
  ResLoader::LoadWwwBytes(Url("/plain"), Target(), hearDone);
  EXPECT_THAT(Outcomes(), ElementsAre("done"));
  ResLoader::LoadWwwBytes(Url("/down"), Target(), hearDone);
  ResLoader::ExportGameLoaderBytes(Url("/plain"), Target(), hearDone);
  EXPECT_THAT(Outcomes(), ElementsAre("failed", "failed"));
  EXPECT_THAT(TakeLog(), Lines("文件:" + Url("/down") + "[not found]", "[Fail],message:", "[Fail],reseaon:"));
  // Still the bytes of the first load: neither failure touched the file.
  EXPECT_EQ(Files::Read(Target()), "\uFEFFplain");

  ResLoader::ExportGameLoaderBytes(Url("/bundle"), Target(), nullptr);
  Outcomes();
  // From a bundle the content of its text asset is exported, not the bundle, and a null action is
  // accepted.
  EXPECT_EQ(Files::Read(Target()), "\uFEFFinner");
}

TEST_F(ResLoaderTest, ACallbackThatRaisesIsNotCalledAgain) {
  isPoisoned = true;
  server.Put("/package.zip", Zip());
  ResLoader::LoadWwwBytes(Url("/bundle"), true, hearContent);
  ResLoader::LoadWwwAndUnzip(Url("/package"), Target(), hearDone);
  EXPECT_THAT(Outcomes(), ElementsAre("\uFEFFinner", "done"));
  EXPECT_THAT(TakeLog(), Lines("of the callback", "of the callback", "of the callback"));
}

TEST_F(ResLoaderTest, TheZipIsTriedFirstAndThenTheFileItself) {
  // An absent zip or plain file is an empty optional. "old" is the text the target had before, so
  // a row with that target must change nothing; the last zip has another password and does not
  // open.
  const struct {
    std::optional<std::string> zip, plain;
    std::string outcome, target;
    testing::Matcher<std::vector<std::string>> log;
  } cases[] = {
      {Zip(), "plain", "done", "unzipped", IsEmpty()},
      {{}, "plain", "done", "plain", Lines(".zip[not found]")},
      {"no zip", "plain", "done", "plain", Lines("message:", "reseaon:")},
      {{}, {}, "failed", "old", Lines(".zip[not found]", "包[not found]")},
      {test::ZipOf({{"首 包", "x"}}, "other"),
       {},
       "failed",
       "old",
       Lines("message:", "reseaon:", "not found")},
  };
  const std::string source = DataPath("shipped/首 包");
  for (const auto& row : cases) {
    Files::DeleteTree(DataPath("shipped"));
    if (row.zip) FileUtils::SaveBytes(source + ".zip", *row.zip);
    if (row.plain) FileUtils::SaveBytes(source, *row.plain);
    FileUtils::SaveText(Target(), "old");
    // A good zip left beside the target. It must not be used, or rows without a zip of their own
    // would end as "unzipped", and the listing below wants it gone.
    FileUtils::SaveBytes(Target() + ".zip", Zip());

    ResLoader::LoadWwwAndUnzip("package://" + source, Target(), hearDone);
    EXPECT_THAT(Outcomes(), ElementsAre(row.outcome));
    EXPECT_THAT(TakeLog(), row.log);
    EXPECT_EQ(Files::Read(Target()), row.target);
    EXPECT_THAT(Files::List(DataPath("runtime")), ElementsAre("首 包"));
  }
}

TEST_F(ResLoaderTest, AZipThatIsItsOwnSourceIsKept) {
  for (const auto& [zip, outcome] :
       {std::pair<std::string, const char*>("no zip", "failed"), {Zip(), "done"}}) {
    FileUtils::SaveBytes(Target() + ".zip", zip);
    // The same path as the target's, spelled with a scheme and a doubled slash. The zip beside the
    // target is then the source, which must survive both a failure and a success.
    ResLoader::LoadWwwAndUnzip("file:///" + DataPath("runtime//首 包"), Target(), hearDone);
    EXPECT_THAT(Outcomes(), ElementsAre(outcome));
    EXPECT_EQ(Files::Read(Target() + ".zip"), zip);
    TakeLog();
  }
  EXPECT_EQ(Files::Read(Target()), "unzipped");
}

TEST_F(ResLoaderTest, UnzippingTellsTheTruthAtAnyFaultOfTheDisk) {
  server.Put("/package.zip", Zip());
  std::vector<std::string> outcomes;
  const auto act = [&] {
    ResLoader::LoadWwwAndUnzip(Url("/package"), Target(), hearDone);
    outcomes = Outcomes();
  };
  const auto check = [&] {
    ASSERT_EQ(outcomes.size(), 1u);
    // The outcome and the file must agree: "done" goes with the new text, and anything else with
    // the old.
    EXPECT_EQ(Files::Read(Target()), outcomes[0] == "done" ? "unzipped" : "old");
  };
  test::FileWalk{.prepare = [] { FileUtils::SaveText(Target(), "old"); }, .act = act, .check = check}.Run(
      *this);
}
}  // namespace
}  // namespace loader
