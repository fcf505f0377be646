/*
 * Checks how chains of configuration files are walked and merged, once for the updater and once
 * for a change of channel. A local server offers the files of a table row, with their paths turned
 * into URLs, and both test bodies load the same chain. Entries are gathered from file to file
 * along the redirects: parent, the version and, for the updater, the bundle. The outcome is judged
 * by the merged values, the answers and the log.
 */
#include "loader/configuration/cfg_chain.h"

#include "loader/configuration/configuration_test.h"

namespace test {
namespace {
using loader::CfgChain;
using loader::SystemConfigSteps;
using testing::HasSubstr;

const std::string Version = "V1.3.0";
const std::string Bundle = "com.example.vorn";

// A value that begins with '/' stands for the URL of that path. Every chain begins at "/a".
struct Chain {
  std::string name;
  std::vector<std::pair<std::string, CfgTable>> files;
  std::optional<CfgTable> values;  // redirects aside; none for a failure
  std::string errorLine = {};
  std::optional<CfgTable> valuesOfUpdater = values;
};

// Row(3) leads from /a to /aa to /aaa, and x stands in the last file, so it arrives just if the
// whole chain is walked.
Chain Row(int fileCount) {
  Chain chain{.name = fmt::format("{}Files", fileCount), .files = {}, .values = CfgTable{{"x", "last"}}};
  std::string path = "/a";
  for (int number = 1; number < fileCount; ++number, path += 'a')
    chain.files.push_back({path, {{"parent", path + 'a'}}});
  chain.files.push_back({path, {{"x", "last"}}});
  // A new Chain rather than a change to this one, whose valuesOfUpdater has already copied the
  // values of a success.
  if (fileCount > CfgChain::MaxFiles) return {chain.name, chain.files, std::nullopt, "longer than 32"};
  return chain;
}

// Across files the first value wins, but a version or bundle redirect drops what was gathered
// before it and goes ahead of parent. In the cycle, /a leads to /b with x = b; its parent /a adds
// y = a, where the version is passed over because /b has been visited, and /c adds z = c. A parent
// that isn't XML is skipped, but one that can't be fetched fails the chain.
const Chain Chains[] = {
    {"TheFirstValueWins",
     {{"/a", {{"x", "a"}, {"parent", "/b"}}}, {"/b", {{"x", "b"}, {"y", "b"}}}},
     CfgTable{{"x", "a"}, {"y", "b"}}},
    {"AVersionDropsAllBeforeIt",
     {{"/a", {{"x", "a"}, {"parent", "/b"}}},
      {"/b", {{"y", "b"}, {"parent", "/missing"}, {Version, "/c"}}},
      {"/c", {{"z", "c"}}}},
     CfgTable{{"z", "c"}}},
    {"AnotherVersionIsNotFollowed", {{"/a", {{"x", "a"}, {"V1.3", "/missing"}}}}, CfgTable{{"x", "a"}}},
    {"OnlyTheUpdaterFollowsTheBundleAndThatFirst",
     {{"/a", {{"x", "a"}, {Version, "/b"}, {Bundle, "/c"}}}, {"/b", {{"y", "b"}}}, {"/c", {{"y", "c"}}}},
     CfgTable{{"y", "b"}},
     "",
     CfgTable{{"y", "c"}}},
    {"AFileNamesItself", {{"/a", {{"x", "a"}, {"parent", "/a"}}}}, CfgTable{{"x", "a"}}, "is passed over"},
    {"ACycleGoesOnWithTheNextRedirect",
     {{"/a", {{"x", "a"}, {"y", "a"}, {Version, "/b"}, {"parent", "/c"}}},
      {"/b", {{"x", "b"}, {"parent", "/a"}}},
      {"/c", {{"z", "c"}}}},
     CfgTable{{"x", "b"}, {"y", "a"}, {"z", "c"}},
     "\"V1.3.0\" is passed over"},
    {"AParentIsNoXml",
     {{"/a", {{"x", "a"}, {"parent", "/noXml"}}}},
     CfgTable{{"x", "a"}},
     "/noXml gives no cfg entries"},
    {"AVersionIsNoXml", {{"/a", {{"x", "a"}, {Version, "/noXml"}}}}, std::nullopt, "XML"},
    {"AParentIsAWebPage",
     {{"/a", {{"x", "a"}, {"parent", "/signIn"}}}},
     std::nullopt,
     "/signIn is not fetched: a web page"},
    {"NoEntries", {{"/a", {}}}, std::nullopt},
    {"AParentIsMissing",
     {{"/a", {{"x", "a"}, {"parent", "/missing"}}}},
     std::nullopt,
     "/missing is not fetched: The request failed: (404)"},
    {"TheParentsServerIsDown", {{"/a", {{"x", "a"}, {"parent", "/down"}}}}, std::nullopt, "ConnectFailure"},
    {"ItsCertificateIsUntrusted",
     {{"/a", {{"x", "a"}, {"parent", "/untrusted"}}}},
     std::nullopt,
     "not trusted"},
    Row(CfgChain::MaxFiles),
    Row(CfgChain::MaxFiles + 1),
};

class CfgChainTest : public ConfigurationTest, public testing::WithParamInterface<Chain> {
 protected:
  CfgChainTest() {
    StartBare(platform::RuntimePlatform::Android);
    // Both ask for a login, but /noXml merely gives no entries, while /signIn is recognized as a
    // web page and counts as not fetched.
    server.Put("/noXml", "<html>Please log in");
    server.Put("/signIn", "<!DOCTYPE html><HTML><p>Please log in</p></HTML>");
    for (const auto& [path, entries] : GetParam().files) {
      CfgTable served;
      for (const auto& [key, value] : entries) served.Set(key, value.starts_with('/') ? UrlOf(value) : value);
      server.Put(path, CfgFile(served));
    }
  }

  std::string UrlOf(const std::string& path) {
    if (path == "/untrusted")
      return untrusted.emplace("", standin::HttpServer::Scheme::UntrustedHttps).Address();
    return path == "/down" ? server.DownAddress() : Url(path);
  }
  static void WalkToTheEnd() {
    for (int file = 0; file < 2 * CfgChain::MaxFiles; ++file) {
      Settle();
      Step(0.01);
    }
  }
  static CfgTable Values() {
    CfgTable values;
    for (const auto& [key, value] : SystemConfig::Instance().CfgNodeData) {
      // Redirects were turned into URLs by the constructor, and C0 is one too, so this leaves the
      // plain values.
      if (!value.starts_with("http")) values.Set(key, value);
    }
    return values;
  }
  void ExpectLog(std::vector<std::string> words) {
    // The cause comes before what the caller logs, and the lines must match in number as well as
    // in order.
    if (!GetParam().errorLine.empty()) words.insert(words.begin(), GetParam().errorLine);
    std::vector<testing::Matcher<std::string>> lines;
    for (const std::string& word : words) lines.push_back(HasSubstr(word));
    EXPECT_THAT(TakeLog(), testing::ElementsAreArray(lines));
  }

  std::optional<standin::HttpServer> untrusted;
};

TEST_P(CfgChainTest, OfTheUpdater) {
  StoreSystemConfig();
  Update();
  WalkToTheEnd();

  const std::optional<CfgTable>& expected = GetParam().valuesOfUpdater;
  EXPECT_EQ(updatesDone, expected ? 1 : 0);
  EXPECT_EQ(Values(), expected.value_or(CfgTable()));
  expected ? ExpectLog({}) : ExpectLog({"isStart==False", "cfgUrl:" + Url("/a")});
}

TEST_P(CfgChainTest, OfAChannel) {
  InstallScreens();
  SystemConfig::Instance().CfgNodeData = {{"C0", Url("/a")}, {"old", "1"}};
  SystemConfigSteps::InitForChangeChannel(NoteAnswer());
  WalkToTheEnd();

  const std::optional<CfgTable>& expected = GetParam().values;
  EXPECT_EQ(TakeAnswers(), (Answers{{expected.has_value(), expected.has_value()}}));
  // A success replaces the whole table, so old is gone; a failure leaves it as it was.
  EXPECT_EQ(Values(), expected.value_or(CfgTable{{"old", "1"}}));
  ExpectLog({});
}

INSTANTIATE_TEST_SUITE_P(, CfgChainTest, testing::ValuesIn(Chains),
                         [](const auto& row) { return row.param.name; });

using CfgFileTest = WorldTest;

TEST_F(CfgFileTest, TheLastValueOfAKeyWinsWithoutTheWhiteSpaceAroundIt) {
  // Within a file the last value wins, unlike across files. An empty element counts as an empty
  // value, and the space inside 2 3 stays.
  EXPECT_EQ(CfgChain::LoadCfgInfoList("<any><x>1</x><y/><x>\n  2 3\n</x></any>", ""),
            (CfgTable{{"x", "2 3"}, {"y", ""}}));
}
}  // namespace
}  // namespace test
