#include "resource/loader/asset_loader.h"

#include "platform/assets/bundle.h"
#include "platform/core/clock.h"
#include "platform/core/device.h"
#include "platform/files/files.h"
#include "platform/scene/scene.h"
#include "resource/loader/loader_test.h"
#include "resource/pool/asset_status.h"
#include "support/hex.h"

namespace {
using namespace platform;
using test::Lines;
using testing::ElementsAre;
using testing::IsEmpty;

class AssetLoaderTest : public test::LoaderTest {
 protected:
  // Notes the answers to requests in the order in which they come.
  Action<> Note(std::string_view note) {
    return Action<>::Unowned([this, note = std::string(note)] { notes.push_back(note); });
  }
  std::vector<std::string> TakeNotes() { return std::exchange(notes, {}); }

  // Frames for so long, with all that is under way in each.
  static void Pass(double seconds) {
    for (double passed = 0; passed < seconds; passed += FrameSeconds) {
      Settle();
      Step();
    }
  }

  std::vector<std::string> notes;
};

TEST_F(AssetLoaderTest, BadInputCostsOneLineAndTheRestGoesOnLoading) {
  const std::string sound = WithText("sound");
  const struct {
    std::string path;
    std::string bytes;
    int32_t memory;
    std::string_view reason;
  } cases[] = {
      {"Cut.u", sound.substr(0, sound.size() - 1), 0, "cut short"},
      {"Long.u", "VBDL" + test::FromHex("01 00 00 00 FF FF FF 7F"), 0, "cut short"},
      {"Page.u", "<html>", 0, "no bundle"},
      {"../Lamp.u", sound, 0, "no plain file name"},
      {"../Late.u", "", External, "no plain file name"},
      {"Set.advanced.u", sound, 0, "ab_desc not exist"},
      {"Text_shadow.u", "{", InPackage, "JSON"},
      {"Missing_shadow.u", "", InPackage | External, "no such description"},
      {"../Text_shadow.u", "{}", InPackage, "no plain file name"},
  };
  for (const bool isWWW : {false, true}) {
    Restart();
    Pool().SetIsWWW(isWWW);
    std::vector<Bundle> bundles{{"Sound.u"}};
    for (const auto& [path, bytes, memory, reason] : cases) {
      bundles.push_back({path, memory});
      if (memory == 0) PutBytes(path, bytes);
    }
    PutBytes("Sound.u", sound);
    Start(bundles);
    const auto read = [&](std::string_view file) {
      return std::string(file == "shadow/text_shadow" ? "{" : "");
    };
    Pool().GetJson = decltype(Pool().GetJson)::Unowned(read);
    for (const auto& [path, bytes, memory, reason] : cases) {
      EXPECT_FALSE(Get(path));
      EXPECT_THAT(TakeLog(),
                  ElementsAre(testing::AllOf(testing::HasSubstr(path), testing::HasSubstr(reason))));
      EXPECT_FALSE(Get(path));  // it stays given up, in silence
    }
    EXPECT_EQ(Load("Sound.u"), "sound");
    EXPECT_FALSE(AssetStatus::IsNeedLoadingAsset());
  }
}

TEST_F(AssetLoaderTest, ADownloadGetsOneMoreChanceInItsLife) {
  Start({{"Lamp.u", Brief}});
  Pool().SetRemoteURL(server.Address());
  server.Put("/lamp.u", WithText("lamp"));
  server.SetFault("/lamp.u", {.onlyRequest = 1, .status = 503});
  EXPECT_EQ(Load("Lamp.u"), "lamp");
  EXPECT_THAT(TakeLog(), Lines("503"));

  server.SetFault("/lamp.u", {.onlyRequest = 1, .status = 404});
  EXPECT_EQ(Load("Lamp.u"), "none");
  EXPECT_THAT(TakeLog(), Lines("404"));
  EXPECT_EQ(CountLoads(), 3);
  EXPECT_FALSE(Pool().GetAssemblyObject("Lamp.u"));
  EXPECT_THAT(TakeLog(), Lines("not found"));  // it is released, and its failure forgotten
  EXPECT_EQ(Load("Lamp.u"), "lamp");
}

TEST_F(AssetLoaderTest, AnExternalBundleIsAwaitedWhileOthersLoad) {
  constexpr struct { bool isRemote, isAsync; } Routes[] = {{false, false}, {false, true}, {true, false}};
  for (const auto& [isRemote, isAsync] : Routes) {
    Restart();
    Pool().SetIsAsync(isAsync);
    Start({{"Late.u", External}, {"Lamp.u", Brief}});
    PutText("Lamp.u", "lamp");
    if (isRemote) {
      Pool().SetRemoteURL(server.Address());
    } else {
      Files::Write(Pool().ASSET_SP_PATH + "late.u", "a part of it");
    }
    Clock::SetTimeScale(0);
    Pool().LoadAssetByPhysicalPath({"Late.u"}, Note("late"));
    Pass(0.5);
    EXPECT_EQ(CountLoads(), 1);
    Pass(2);
    EXPECT_EQ(CountLoads(), 3);
    EXPECT_THAT(TakeLog(), Lines("Loading error in Late.u"));
    Pool().LoadAssetByPhysicalPath({"Lamp.u"}, Note("lamp"));
    Pass(0.3);
    EXPECT_THAT(TakeNotes(), ElementsAre("lamp"));

    Put("Late.u", BundleWriter());
    Pass(1.1);
    EXPECT_THAT(TakeNotes(), ElementsAre("late"));
    EXPECT_FALSE(Pool().GetAssemblyObject("Late.u"));
    EXPECT_THAT(TakeLog(), Lines("not found"));
    Files::Delete(Pool().ASSET_ROOT_PATH + "late.u");
  }
}

TEST_F(AssetLoaderTest, AnExternalBundleThatHasComeDamagedIsGivenUp) {
  const std::vector<std::string> paths = {"Copy.u", "Page.u", "Set.advanced.u"};
  Start({{paths[0], External}, {paths[1], External}, {paths[2], External}});
  Pool().SetRemoteURL(server.Address());
  PutBytes("Copy.u", "damaged");
  server.Put("/page.u", "<html>");
  Files::Write(Pool().ASSET_SP_PATH + "set.advanced.u",
               BundleWriter().Add("ab_desc", "sprite", R"({"width":0})").Write());
  for (const std::string& path : paths) {
    LoadBundle(path);
    EXPECT_THAT(TakeLog(), Lines("Loading error in " + path));
    EXPECT_FALSE(AssetStatus::IsNeedLoadingAsset());
  }
}

TEST_F(AssetLoaderTest, RequestsShareLoadsAndAreAnsweredInTheirOrder) {
  Start({{"A.u"}, {"B.u"}, {"C.u"}});
  for (const std::string_view path : {"A.u", "B.u", "C.u"}) PutText(path, "");
  Pool().LoadAssetByPhysicalPath({"A.u", "B.u", "A.u"}, Note("both"));
  Pool().LoadAssetByPhysicalPath({"A.u"}, Note("first"));
  Pool().LoadAssetByPhysicalPath({}, Note("none"));
  const auto askAgain = [this] {
    notes.push_back("again");
    Pool().LoadAssetByPhysicalPath({"B.u"}, Note("loaded"));
    Pool().LoadAssetByPhysicalPath({"C.u"}, Note("new"));
    throw Error("of the callback");
  };
  Pool().LoadAssetByPhysicalPath({"B.u"}, Action<>::Unowned(askAgain));
  Pool().LoadAssetByPhysicalPath({"A.u"}, Note("last"));
  EXPECT_THAT(notes, IsEmpty());
  Step();
  EXPECT_THAT(TakeNotes(), ElementsAre("both", "first", "none", "again", "last", "loaded"));
  EXPECT_THAT(TakeLog(), Lines("of the callback"));
  EXPECT_TRUE(AssetStatus::IsNeedLoadingAsset());
  Step();
  EXPECT_THAT(TakeNotes(), ElementsAre("new"));
  EXPECT_EQ(CountLoads(), 3);
  EXPECT_FALSE(AssetStatus::IsNeedLoadingAsset());
}

TEST_F(AssetLoaderTest, FiveLoadSideBySide) {
  Pool().SetIsWWW(true);
  std::vector<Bundle> bundles;
  std::vector<std::string> paths;
  for (int i = 0; i < 7; ++i) {
    bundles.push_back({std::to_string(i) + ".u"});
    paths.push_back(bundles.back().path);
    PutText(paths.back(), "");
  }
  Start(bundles);
  Pool().LoadAssetByPhysicalPath(paths, Note("all"));
  for (const int32_t loads : {5, 5, 7, 7}) {  // with a frame between two requests
    Step();
    Settle();
    EXPECT_EQ(CountLoads(), loads);
  }
  EXPECT_THAT(TakeNotes(), ElementsAre("all"));
}

TEST_F(AssetLoaderTest, WhoWantsOnlyCopiesGetsNoObjects) {
  PutText("stored.u", "stored");
  Start({{"Lamp.u", BriefOpen}, {"Stored.u", Brief}});
  Pool().SetRemoteURL(server.Address());
  server.Put("/lamp.u", WithText("lamp"));
  Pool().PreloadAssetFile({"Lamp.u", "Stored.u"}, Note("copies"));
  Pass(1);
  EXPECT_FALSE(AssetStatus::IsActiveObject("Lamp.u"));
  EXPECT_EQ(platform::Bundle::CountOpen(), 0u);
  EXPECT_EQ(CountLoads(), 1);  // the other was there
  EXPECT_EQ(Load("Lamp.u"), "lamp");
  EXPECT_THAT(TakeNotes(), IsEmpty());  // no copy may be kept yet

  Pool().SetCanSaveToExternal(true);
  EXPECT_EQ(Load("Lamp.u"), "lamp");
  EXPECT_THAT(TakeNotes(), ElementsAre("copies"));
  Pool().LoadAssetByPhysicalPath({"Stored.u"}, Note("objects"));
  Pool().PreloadAssetFile({"Lamp.u", "Stored.u"}, Note("copies"));
  Step();
  EXPECT_THAT(TakeNotes(), ElementsAre("objects", "copies"));
  EXPECT_TRUE(AssetStatus::IsActiveObject("Stored.u"));
}

TEST_F(AssetLoaderTest, WaitingForAllEndsWithTheLastAnswerOrAfterTenSeconds) {
  Start({{"Lamp.u"}, {"Late.u", External}});
  PutText("Lamp.u", "");
  EXPECT_TRUE(AssetStatus::WaitForLoadingAsset().IsDone());
  Pool().LoadAssetByPhysicalPath({"Lamp.u"}, {});
  const RoutineHandle brief = AssetStatus::WaitForLoadingAsset();
  EXPECT_FALSE(brief.IsDone());
  Pass(0.3);
  EXPECT_TRUE(brief.IsDone());

  Pool().LoadAssetByPhysicalPath({"Lamp.u", "Late.u"}, {});
  Pool().PreloadAssetFile({"Late.u"}, {});
  const RoutineHandle wait = AssetStatus::WaitForLoadingAsset();
  Pass(9.5);
  EXPECT_FALSE(wait.IsDone());
  Pass(1);
  EXPECT_TRUE(wait.IsDone());
  EXPECT_THAT(TakeLog(),
              Lines("Loading error in Late.u", "超时", "remain resources: \nLate.u x/nLate.u y/n"));
}

TEST_F(AssetLoaderTest, WhatWasReleasedGoesEveryTwoMinutes) {
  Start({{"Lamp.u", Counted}});
  PutText("Lamp.u", "");
  for (int round = 0; round < 2; ++round) {
    EXPECT_EQ(Load("Lamp.u"), "");
    Step(117);
    EXPECT_TRUE(AssetStatus::IsActiveObject("Lamp.u"));
    Step(2);
    Step(2);
    EXPECT_FALSE(AssetStatus::IsActiveObject("Lamp.u"));
    EXPECT_EQ(platform::Bundle::CountOpen(), 0u);
  }
}

TEST_F(AssetLoaderTest, OnlyTheEditorHearsOfTheReleaseOfWhatIsNotThere) {
  for (const bool isEditor : {false, true}) {
    client.options.platform =
        static_cast<int32_t>(isEditor ? RuntimePlatform::WindowsEditor : RuntimePlatform::Android);
    Restart();
    Start({{"Lamp.u", Brief}, {"Camp.engine.u", Brief}});
    Pool().Release("Lamp.u");
    Pool().Release("Camp.engine.u");
    EXPECT_EQ(TakeLog(), isEditor ? std::vector<std::string>{"Key [Lamp.u] not found in ActiveAssetDict!"}
                                  : std::vector<std::string>());
  }
}

TEST_F(AssetLoaderTest, ItsEndClosesWhatNoReleaseCloses) {
  const std::vector<std::string> paths = {"Shader.folder.u", "Camp.engine.u"};
  for (const std::string& path : paths) PutText(path, "");
  Start({{paths[0], BriefOpen}, {paths[1], BriefOpen}});
  Pool().LoadAssetByPhysicalPath(paths, {});
  Finish();
  EXPECT_EQ(platform::Bundle::CountOpen(), 2u);
  DestroyNow(Scenes::Find("AssetLoader"));
  EXPECT_EQ(platform::Bundle::CountOpen(), 0u);
  EXPECT_THAT([] { AssetLoader::Instance(); }, test::Raises("before the manifest is read"));
}

TEST_F(AssetLoaderTest, TheWorldMayEndWhileBundlesAreOnTheirWay) {
  Pool().SetIsAsync(true);
  Start({{"File.u"}, {"Url.u"}, {"Late.u", External}, {"Text_shadow.u", InPackage}});
  Pool().GetJson = decltype(Pool().GetJson)::Unowned([](std::string_view) { return std::string("{}"); });
  PutText("File.u", "");
  Pool().SetRemoteURL(server.Address());
  server.HoldBack("/url.u");
  Pool().GetObjects({"File.u", "Url.u", "Late.u", "Text_shadow.u"}, {});
  Step();
}
}  // namespace
