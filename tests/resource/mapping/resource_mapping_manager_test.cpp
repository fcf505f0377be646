#include "resource/mapping/resource_mapping_manager.h"

#include "foundation/crypto/md5_utils.h"
#include "foundation/events/event_dispatcher.h"
#include "foundation/system/system_config.h"
#include "platform/files/files.h"
#include "platform/scene/scene.h"
#include "resource/mapping/packs_test.h"
#include "support/assets_test.h"
#include "support/data_path.h"
#include "support/zips.h"

namespace test {
namespace {
using namespace platform;

using ResourceMappings = PacksTest;

std::string Ask(const std::vector<std::string>& paths) {
  return fmt::to_string(fmt::join(ResourceMappingManager::GetResMappings(paths), ","));
}

TEST_F(ResourceMappings, ReplaceAssetsUntilTheirPacksAreThere) {
  const Entries paths = OfferPacks(server, {{"a", 1}, {"b", 2}}, "<ResourceMappingMd5/>");
  server.Put("/packs/ResourceMapping.xml", R"(<root>
    <r><id_i>1</id_i><SourcePath_s>A</SourcePath_s><PackageName_s>a</PackageName_s><TargetPath_s>x</TargetPath_s></r>
    <r><id_i>2</id_i><SourcePath_s>B</SourcePath_s><PackageName_s>b</PackageName_s></r>
    <r><id_i>3</id_i><SourcePath_s>A</SourcePath_s><PackageName_s>b</PackageName_s></r>
    <r><id_i>4</id_i><SourcePath_s>C</SourcePath_s><PackageName_s>c</PackageName_s><TargetPath_s>z</TargetPath_s></r>
    </root>)");
  server.HoldBack(paths.at("b"));
  const auto expect = [](std::string_view a, std::string_view b, std::string_view both,
                         std::string_view replaceOfA) {
    EXPECT_EQ(ResourceMappingManager::GetResMapping("A"), a);
    EXPECT_EQ(ResourceMappingManager::GetResMapping("B"), b);
    EXPECT_EQ(Ask({"A", "B", "D"}), both);
    EXPECT_EQ(Ask({"A", "D"}), "A,D");
    EXPECT_EQ(Packs().GetReplaceRes("A"), replaceOfA);
  };
  Start();
  expect("A", "B", "A,B,D", "A");
  Packs().IsLevelReady(30);  // nobody knows the packs yet
  Run(3);
  Packs().IsLevelReady(60);  // one is under way
  Run(1);
  expect("A", "", "x,,D", "x");
  EXPECT_EQ(ResourceMappingManager::GetResMapping("C"), "z");
  EXPECT_THAT(TakeLog(),
              Lines("Same key already in m_allResourceMappingDic: A", "not in m_allAddtiveResourceDic: c"));

  server.Release(paths.at("b"));
  Run(2);
  expect("A", "B", "A,B,D", "x");
  EXPECT_EQ(ResourceMappingManager::GetResMapping("C"), "C") << "once all are there, all count as there";
  EXPECT_EQ(TakeFetched(), "cfg AddtiveResourceList ResourceMapping a b");
}

TEST_F(ResourceMappings, LeaveAWholePackageAlone) {
  OfferPacks(server, {{"a", 1}});
  SystemConfig::Instance().CfgNodeData.Set("IsSmallPackage", "0");
  Start();
  Packs().LoadUI();
  Run(2);
  EXPECT_EQ(TakeFetched(), "");
  EXPECT_EQ(Ask({"a"}), "a");
  EXPECT_TRUE(Packs().IsLevelReady(200));
  EXPECT_EQ(Packs().GetNecessaryResources(200), 0);
}

// The digest of the new list does not fit the old copy, and the page that comes must not take its place.
TEST_F(ResourceMappings, KeepTheCopyOfAListUntilANewOneIsThere) {
  OfferPacks(server, {{"a", 1}});
  Start();
  Run(2);
  const std::string copy = DataPath("RuntimeResource/Config/AddtiveResourceList.xml");
  const auto old = Files::Read(copy);
  ASSERT_TRUE(old);

  OfferPacks(server, {{"a", 1}, {"a", 2}, {"b", 3}});
  server.SetFault("/packs/AddtiveResourceList.xml", {.change = [](std::string& body) { body = "<html/>"; }});
  Restart();
  Start();
  Run(3);
  EXPECT_THAT(TakeLog(), Lines("web page")) << "though it came each second";
  EXPECT_EQ(Files::Read(copy), old);
  EXPECT_FALSE(Packs().InitSuccess());

  server.ClearFault("/packs/AddtiveResourceList.xml");
  Run(4);
  EXPECT_NE(Files::Read(copy), old);
  EXPECT_EQ(Ask({"a", "b"}), "a,b");
  EXPECT_THAT(TakeLog(), Lines("a is in the list twice", "Same key already in m_allResourceMappingDic: a"));
}

TEST_F(ResourceMappings, TakeNoListButThatOfTheCfg) {
  OfferPacks(server, {{"a", 1}});
  server.SetFault("/packs/ResourceMapping.xml",
                  {.change = [](std::string& body) { body = "<root><r><bad>1</bad></r></root>"; }});
  Start();
  Run(3);
  EXPECT_FALSE(Packs().InitSuccess());
  EXPECT_THAT(TakeLog(), Lines("its digest is not that of the cfg")) << "and nothing of its rows";
  TakeFetched();

  // Whoever changes a list puts it on the server first, and then the cfg.
  server.ClearFault("/packs/ResourceMapping.xml");
  server.Put("/packs/ResourceMapping.xml", "<root/>");
  Run(2);
  EXPECT_FALSE(Packs().InitSuccess());
  OfferPacks(server, {{"a", 1}});
  Run(2);
  EXPECT_TRUE(Packs().InitSuccess());
}

// The server's file has a byte-order mark, and its digest may have been taken with or without that.
TEST_F(ResourceMappings, FetchAListOnceThoughAByteOrderMarkStandsBeforeIt) {
  const std::string text = "<root/>", file = "\uFEFF" + text;
  for (const std::string& digested : {text, file}) {
    OfferPacks(server, {{"a", 1}},
               fmt::format("<ResourceMappingMd5>\n {}</ResourceMappingMd5>", MD5Utils::CreateMD5(digested)));
    server.Put("/packs/ResourceMapping.xml", file);
    StartAnew();
    Run(3);
    EXPECT_EQ(TakeFetched(), "cfg AddtiveResourceList ResourceMapping a");
    Restart();
    Start();
    Run(3);
    EXPECT_EQ(TakeFetched(), "cfg");
  }
}

TEST_F(ResourceMappings, TellHowFarAllPacksAreForWhichThePlayerWaits) {
  std::string heard, last;
  const auto hear = [&](std::string_view word) {
    if (std::exchange(last, word) != word) heard += fmt::format(" {}", word);
  };
  const auto takeHeard = [&] { return std::exchange(heard, ""); };
  // The first report of a pack may come before or after its first bytes.
  bool isFirst = false;
  const auto hearBegin = [&](std::string_view pack) {
    hear(pack);
    isFirst = true;
  };
  const auto hearProgress = [&](std::string_view, float progress) {
    if (!std::exchange(isFirst, false)) hear(fmt::format("{:.1f}", progress));
  };
  Packs().ActionPackageBegin = Action<std::string_view>::Unowned(hearBegin);
  Packs().ActionPackageProgress = Action<std::string_view, float>::Unowned(hearProgress);
  Packs().ActionAllPackageFinish =
      Action<bool>::Unowned([=](bool isReady) { hear(isReady ? "ready" : "not"); });
  EventDispatcher::AddEventListener(
      "OnActionAllPackageFinish", Action<bool>::Unowned([=](bool isReady) { hear(isReady ? "yes" : "no"); }));

  const std::string zip = ZipOf({{"a.u", "a"}}, ZipPassword());
  const Entries paths = OfferPacks(server, {{"other", 1, false},
                                            {"a", 2, true, 3'000'000, zip},
                                            {"b", 2, true, 1'000'000},
                                            {"c", 2, true, -5},
                                            {"far", 40}});
  server.HoldBack(paths.at("other"));
  server.SetFault(paths.at("a"), {.holdAfter = zip.size() / 2});
  Start();
  Run(1);
  EXPECT_EQ(takeHeard(), " other 1.0");
  EXPECT_EQ(Packs().GetNecessaryResources(2), 3);
  EXPECT_EQ(takeHeard(), "");
  server.Release(paths.at("other"));
  Run(1);
  EXPECT_EQ(takeHeard(), " 0.0 a 0.4");
  EXPECT_EQ(Packs().GetCurrentDownloadPackageName(), "a");
  server.Release(paths.at("a"));
  Run(2);
  EXPECT_EQ(takeHeard(), " 0.8 b 1.0 c 1.0 ready yes");
  EXPECT_EQ(Packs().DownloadCurrentCounter(), 4'000'000);
  EXPECT_EQ(Packs().DownloadTotalCounter(), 4'000'000);

  EXPECT_FALSE(Packs().IsLevelReady(40));
  EXPECT_EQ(takeHeard(), "") << "not inside the call that starts it";
  Run(1);
  EXPECT_EQ(takeHeard(), " far 1.0");
}

TEST_F(ResourceMappings, ShowTheWaitingScreenWhenTheyAreAsked) {
  const std::string path = WaitingLoadResourceUIManager::Texts::Instance().WaitingLoadResourceUIPath;
  AssetsTest::Put("screen.u", BundleWriter().Add("Screen", "template",
                                                 R"({"children": [{"name": "Container_Progress"}]})"));
  AssetsTest::Start({{"screen.u"}}, {{path, {"screen.u"}}});
  Packs().HideLoading();
  Packs().ShowLoading();
  EXPECT_THAT(TakeLog(), Lines("WaitingLoadResourceUI not loaded!!!!!"));

  Packs().LoadUI();
  AssetsTest::Finish();
  EXPECT_FALSE(Scenes::Find("Screen(Clone)"));
  Scenes::Unload(Scenes::Active());
  Step();
  for (int time = 0; time < 2; ++time) {
    Packs().ShowLoading();
    const platform::Ref<SceneObject> screen = Scenes::Find("Screen(Clone)");
    ASSERT_TRUE(screen);
    EXPECT_TRUE(screen->FindChild("Container_Progress")->Get("XResourceDownloadProgress"));
    Packs().HideLoading();
    EXPECT_FALSE(Scenes::Find("Screen(Clone)"));
  }
}
}  // namespace
}  // namespace test
