#include "resource/mapping/resource_download_manager.h"

#include "foundation/files/file_utils.h"
#include "foundation/text/text_utils.h"
#include "loader/update/version_manager.h"
#include "platform/core/clock.h"
#include "platform/files/files.h"
#include "resource/mapping/packs_test.h"
#include "resource/pool/object_pool.h"
#include "support/boot_test.h"
#include "support/zips.h"

namespace test {
namespace {
using namespace platform;
using testing::HasSubstr;

using ResourcePacks = PacksTest;

constexpr std::string_view Lists = "cfg AddtiveResourceList ResourceMapping";

std::string Paths() {
  return fmt::to_string(fmt::join(ResourceMappingManager::GetResMappings({"a", "b"}), " "));
}

void InstallRepair() {
  BootTest::InstallScreens();
  VersionManager::Install();
}

TEST_F(ResourcePacks, ComeAsFarAsThePlayersLevelWants) {
  const std::vector<OfferedPack> packs = {{"c", 60},  {"b", 30},        {"a", 10}, {"f", 100001},
                                          {"e", 110}, {"B", 30, false}, {"d", 70}};
  const struct {
    std::string_view thresholds;
    std::optional<int32_t> level;
    std::string_view come;
    bool isRefused = false;
  } cases[] = {
      {"", {}, "a b B"},
      {"", -5, "a b B"},
      {"", 29, "a b B"},
      {"", 30, "a b B c"},
      {"", 60, "a b B c d"},
      {"", 110, "a b B c d e"},
      {"", 100000, "a b B c d e f"},
      {"5, 40", {}, "a b B"},
      {"5, 40", 40, "a b B c d e f"},
      {"20", 30, "a b B c", true},
      {"60,30", 30, "a b B c", true},
      {"30,30", 30, "a b B c", true},
      {"30,x", 30, "a b B c", true},
  };
  for (const auto& [thresholds, level, come, isRefused] : cases) {
    SCOPED_TRACE(fmt::format("thresholds {}, level {}", thresholds, level.value_or(0)));
    OfferPacks(server, packs, fmt::format("<LevelThreshold>{}</LevelThreshold>", thresholds));
    StartAnew();
    if (level) Packs().IsLevelReady(*level);  // the list is not there yet
    Run(6);
    EXPECT_EQ(TakeFetched(), fmt::format("{} {}", Lists, come));
    EXPECT_THAT(TakeLog(), testing::SizeIs(isRefused));
  }
}

TEST_F(ResourcePacks, PulledOnesComeFirstButNoneBeforeItsLevel) {
  const struct {
    int32_t level, megabytes;
    std::string_view come, comeAtThatLevel;
  } cases[] = {{3, 3, "c d b", ""}, {40, 4, "c d", "far b"}};
  for (const auto& [level, megabytes, come, comeAtThatLevel] : cases) {
    const Entries paths =
        OfferPacks(server, {{"a", 1}, {"b", 2, false}, {"c", 3}, {"d", 3}, {"far", 40}, {"farther", 70}});
    server.HoldBack(paths.at("a"));
    StartAnew();
    Run(2);
    EXPECT_EQ(TakeFetched(), fmt::format("{} a", Lists));
    EXPECT_EQ(Packs().GetNecessaryResources(level), megabytes);
    Packs().DownloadNecessaryResources();
    server.Release(paths.at("a"));
    Run(4);
    EXPECT_EQ(TakeFetched(), come);
    Packs().IsLevelReady(level);
    Run(4);
    EXPECT_EQ(TakeFetched(), comeAtThatLevel);
  }
}

TEST_F(ResourcePacks, DecideWhetherALevelIsReady) {
  const std::string digest(32, '0');
  const struct {
    std::string_view settings;
    Texts recorded;
    int32_t level;
    bool isReady;
    int32_t missingMegabytes;
  } cases[] = {
      {"", {}, 9, true, 0},
      {"", {}, 10, false, 1},
      {"", {}, 30, false, 2},
      {"", {"a"}, 29, true, 0},
      {"", {"a", "b"}, 30, false, 1},
      {"<ForceDownloadNotNecessary>1</ForceDownloadNotNecessary>", {"a"}, 19, true, 0},
      {"<ForceDownloadNotNecessary>1</ForceDownloadNotNecessary>", {"a"}, 30, false, 2},
      {"<TestNotDownloadSP>1</TestNotDownloadSP>", {}, 30, true, 2},
  };
  for (const auto& [settings, recorded, level, isReady, missingMegabytes] : cases) {
    SCOPED_TRACE(fmt::format("{} {} {}", settings, fmt::join(recorded, " "), level));
    OfferPacks(server, {{"a", 10}, {"b", 20, false}, {"c", 30}}, settings);
    StartAnew();
    for (const std::string& name : recorded) {
      FileUtils::SaveText(PathOf(name), name);
      FileUtils::SaveText(
          RecordPath(),
          fmt::format("{}{}_{}\n", FileUtils::LoadFile(RecordPath()).value_or(""), name, digest));
    }
    Packs().StopDownloadPackage();  // the lists come all the same
    Run(1);
    EXPECT_EQ(Packs().IsLevelReady(level), isReady);
    EXPECT_EQ(Packs().GetNecessaryResources(level), missingMegabytes);
    EXPECT_EQ(TakeFetched(), Lists);
  }

  // In the last of these modes nothing comes, though nobody has stopped it.
  StartAnew();
  Run(2);
  EXPECT_EQ(TakeFetched(), Lists);
}

TEST_F(ResourcePacks, ThatAreRecordedAreFetchedOnlyOnce) {
  const std::vector<OfferedPack> packs = {{"a", 1}, {"far/n_1", 2}};
  OfferPacks(server, packs);
  const auto add = [](std::string_view text) {
    FileUtils::SaveText(RecordPath(), FileUtils::LoadFile(RecordPath()).value() + std::string(text));
  };
  const struct {
    const char* what;
    std::function<void()> change;
    std::string fetched;
    size_t lines = 0;
  } cases[] = {
      {"a first start", [] {}, fmt::format("{} a far$n_1", Lists)},
      {"a second one", [] {}, "cfg"},
      {"damaged lines", [&] { add("no line\n\nshort_12\nb_" + std::string(31, '0')); }, "cfg", 3},
      {"a new version, which empties the folder of packs",
       [] {
         Files::DeleteTree(ObjectPool::Instance().ASSET_SP_PATH);
         Files::MakeFolders(ObjectPool::Instance().ASSET_SP_PATH);
       },
       "cfg a far$n_1"},
      {"new digests", [&] { OfferPacks(server, packs); }, "cfg AddtiveResourceList"},
      {"new digests that count", [&] { OfferPacks(server, packs, "<CheckSPMd5>1</CheckSPMd5>"); },
       "cfg AddtiveResourceList a far$n_1"},
      {"a start after that", [] {}, "cfg"},
  };
  for (const auto& [what, change, fetched, lines] : cases) {
    SCOPED_TRACE(what);
    Restart();
    change();
    Start();
    Run(4);
    EXPECT_EQ(TakeFetched(), fetched);
    EXPECT_EQ(Files::Read(PathOf("far/n_1")), "far/n_1");
    EXPECT_THAT(TakeLog(), testing::SizeIs(lines));
  }
}

// The game may stand still meanwhile: the pauses run in real time.
TEST_F(ResourcePacks, ComeInTheEndWhateverGoesWrong) {
  const auto send = [](std::string_view text) {
    return standin::Fault{.onlyRequest = 1, .change = [=](std::string& body) { body = text; }};
  };
  const struct {
    std::string name;
    standin::Fault fault;
    std::string line = {};  // of the error log
  } cases[] = {
      {"cfg", {.onlyRequest = 1, .status = 503}, "503"},
      {"cfg", send("<Error><Code>7</Code></Error>"), "cfg of packs"},
      {"AddtiveResourceList", {.onlyRequest = 1, .status = 503}, "503"},
      {"AddtiveResourceList", send("<html><body>Sign in</body></html>"), "web page"},
      {"AddtiveResourceList", send("<root><r>"), "list of packs"},
      {"AddtiveResourceList", send("<error>busy</error>"), "none of its rows"},
      {"AddtiveResourceList", send("<e><e><code>7</code><why/></e></e>"), "none of its rows"},
      {"ResourceMapping", send("<HTML/>"), "web page"},
      {"a", {.onlyRequest = 1, .status = 503}},
      {"a", {.onlyRequest = 1, .cutAfter = 10}},
  };
  for (const auto& [name, fault, line] : cases) {
    SCOPED_TRACE(fmt::format("{} {}", name, line));
    const Entries paths = OfferPacks(server, {{"a", 1}, {"b", 2}}, "<AddtiveResourceListMd5/>");
    server.SetFault(paths.contains(name) ? paths.at(name) : fmt::format("/packs/{}.xml", name), fault);
    StartAnew();
    Clock::SetTimeScale(0);
    Run(4);
    const std::string_view again = name == "cfg" || name == "a" ? "" : "cfg ";  // a list comes with its cfg
    EXPECT_EQ(TakeFetched(), foundation::ReplaceAll(fmt::format("{} a b", Lists), name + ' ',
                                                    fmt::format("{0} {1}{0} ", name, again)));
    EXPECT_EQ(Paths(), "a b");
    const Texts log = TakeLog();
    EXPECT_THAT(fmt::to_string(fmt::join(log, "\n")), HasSubstr(line));
    EXPECT_LE(log.size(), 2u);
  }
}

TEST_F(ResourcePacks, ThatCannotBeUnpackedAreTriedAgainWithoutAnotherDownload) {
  OfferPacks(server, {{"a", 1, true, 1, "no zip"}, {"b", 2}});
  Start();
  Run(35);
  EXPECT_EQ(TakeFetched(), fmt::format("{} a", Lists));
  EXPECT_THAT(TakeLog(), Lines("zip", "zip"));
  EXPECT_EQ(Paths(), "no a no b");

  // Something is in the way, as on a full disk, and then it is not.
  OfferPacks(server, {{"a", 1}, {"b", 2}});
  StartAnew();
  const std::string obstacle = PathOf("a");
  Files::MakeFolders(obstacle + "/folder");
  Run(4);
  EXPECT_THAT(TakeLog(), Lines("rename"));
  EXPECT_EQ(Paths(), "no a no b");
  Files::DeleteTree(obstacle);
  Run(32);
  EXPECT_EQ(TakeFetched(), fmt::format("{} a b", Lists));
  EXPECT_EQ(Paths(), "a b");
}

TEST_F(ResourcePacks, ThatComeDamagedComeAgainAfterHalfAMinute) {
  const Entries paths = OfferPacks(server, {{"a", 1}});
  server.SetFault(paths.at("a"), {.onlyRequest = 1, .change = [](std::string& zip) { zip += '!'; }});
  Start();
  Run(29);
  EXPECT_EQ(TakeFetched(), fmt::format("{} a", Lists));
  EXPECT_THAT(TakeLog(), Lines("md5 not match"));
  Run(4);
  EXPECT_EQ(TakeFetched(), "a");
  EXPECT_EQ(Files::Read(PathOf("a")), "a");
}

// The player may ask for the repair as soon as the loading screen shows, and start-up goes on behind it.
TEST_F(ResourcePacks, DoNotComeAfterARepair) {
  InstallRepair();
  OfferPacks(server, {{"a", 1}});
  VersionManager::Instance()->ClearClientAllFile();
  Start();
  Run(1);
  EXPECT_EQ(TakeFetched(), "");
}

TEST_F(ResourcePacks, AreGoneAfterTheRepairThoughOneWasBeingUnpacked) {
  InstallRepair();
  Entries files;
  for (int i = 0; i < 3000; ++i) files[fmt::format("{}.u", i)] = "bytes";
  OfferPacks(server, {{"a", 1}, {"b", 1, true, 1, ZipOf(files, ZipPassword())}, {"c", 1}});
  Start();
  const std::string folder = ObjectPool::Instance().ASSET_SP_PATH;
  for (int frame = 0; frame < 1'000'000 && Files::List(folder).size() < 2; ++frame) Step(0);
  ASSERT_GE(Files::List(folder).size(), 2u);

  VersionManager::Instance()->ClearClientAllFile();
  Run(4);
  EXPECT_FALSE(Files::Exists(folder) || Files::Exists(RecordPath()));
  EXPECT_EQ(TakeFetched(), fmt::format("{} a b", Lists));
}
}  // namespace
}  // namespace test
