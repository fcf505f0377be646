/*
 * Checks that a scene from the pool holds references on its bundles until it ends, whichever way
 * that is. Requests mostly go through Ask, which collects the answers in found, and the counts in
 * AssetStatus are then compared with what should be left.
 */
#include "platform/assets/bundle.h"
#include "platform/assets/loading.h"
#include "platform/scene/scene.h"
#include "resource/pool/asset_status.h"
#include "support/assets_test.h"

namespace {
using namespace platform;
using namespace test;
using testing::ElementsAre, testing::IsEmpty, testing::Pair;

constexpr const char* Yard = "Scenes/Yard.scene";

class AssetScenesTest : public AssetsTest {
 protected:
  AssetScenesTest() {
    constexpr int32_t StaysOpen = 0x8;
    PutText("wall.u", "wall");
    Put("yard.engine.u", BundleWriter().Add("Yard", "scene", R"({"children": [{"name": "Gate"}]})"));
    PutText("empty.engine.u", "no scene");
    Start({{"wall.u", StaysOpen}, {"yard.engine.u", StaysOpen}, {"empty.engine.u", StaysOpen}},
          {{Yard, {"wall.u", "yard.engine.u"}}, {"Scenes/Empty.scene", {"wall.u", "empty.engine.u"}}});
  }

  void Ask(const ObjectPool::Paths& paths) {
    const auto take = [&](const std::vector<Ref<Scene>>& scenes) {
      found.insert(found.end(), scenes.begin(), scenes.end());
    };
    Pool().GetScenes(paths, AssetAnswers<Scene>::Unowned(take));
  }

  std::vector<Ref<Scene>> found;
};

TEST_F(AssetScenesTest, ASceneGivesItsReferencesBackHoweverItEnds) {
  const std::function<void(Ref<Scene>)> ends[] = {
      Scenes::Unload,
      [](Ref<Scene>) {
        // Loading another scene in Single mode is what ends Yard. The bundle is unloaded here by
        // hand, or it would spoil the count of open bundles in the next round.
        const auto bundle = platform::Bundle::FromBytes(BundleWriter().Add("Cave", "scene", "{}").Write());
        const auto loading = Scenes::Load("Cave", SceneLoad::Single);
        Step();
        bundle->Unload(true);
      },
      [](Ref<Scene>) {},  // with the world
  };
  for (const auto& end : ends) {
    found.clear();
    Ask({Yard});
    Finish();
    ASSERT_TRUE(found.at(0) && Scenes::Find("Gate"));
    EXPECT_EQ(found[0]->GetName(), "Yard");
    EXPECT_THAT(AssetStatus::GetAssetReferenceCountDict(),
                ElementsAre(Pair("wall.u", 1), Pair("yard.engine.u", 1)));
    EXPECT_EQ(platform::Bundle::CountOpen(), 1u);  // the wall's
    // The last scene stays open and ends with the world after the test.
    if (&end == std::end(ends) - 1) break;
    end(found[0]);
    Step();
    EXPECT_THAT(AssetStatus::GetAssetReferenceCountDict(), IsEmpty());
    Pool().DeleteZeroReferencedAsset();
  }
}

TEST_F(AssetScenesTest, RequestsForOneSceneOverlapAndAMissingOneIsNull) {
  Ask({Yard, "Scenes/Empty.scene", "Scenes/None.scene"});
  Ask({Yard});
  Step();
  Ask({Yard});
  // The requests are still under way, and neither the pass nor the change of scene may take their
  // bundles.
  Pool().DeleteZeroReferencedAsset();
  Pool().OnAfterEnterScene();
  Finish();
  // The first request gives three answers, with null for Empty and None, and the two others one
  // each. Empty has given wall.u back, or its count would be 4.
  ASSERT_EQ(found.size(), 5u);
  EXPECT_EQ(std::ranges::count(found, Ref<Scene>()), 2);
  EXPECT_NE(found[0], found[3]);
  EXPECT_EQ(AssetStatus::GetAssetReferenceCountDict(),
            (std::map<std::string, int32_t>{{"wall.u", 3}, {"yard.engine.u", 3}}));
  EXPECT_EQ(platform::Bundle::CountOpen(), 1u);
  EXPECT_THAT(TakeLog(), Lines("Scenes/None.scene", "Scenes/Empty.scene"));
}

TEST_F(AssetScenesTest, NoSceneStaysForOneWhoIsGone) {
  struct Asker : Object {
    void Take(Ref<Scene>) { ADD_FAILURE(); }
    void TakeAll(std::vector<Ref<Scene>>) { ADD_FAILURE(); }
  };
  // With 0 the asker goes before a frame has run, with 1 when the requests have already had one.
  for (const int frames : {0, 1}) {
    auto asker = std::make_unique<Asker>();
    Pool().GetScene(Yard, AssetAnswer<Scene>::Of<&Asker::Take>(asker.get()));
    Pool().GetScenes({Yard}, AssetAnswers<Scene>::Of<&Asker::TakeAll>(asker.get()));
    Step(FrameSeconds, frames);
    asker.reset();
    Finish();
    EXPECT_FALSE(Scenes::FindScene("Yard"));
    EXPECT_THAT(AssetStatus::GetAssetReferenceCountDict(), IsEmpty());
  }
}
}  // namespace
