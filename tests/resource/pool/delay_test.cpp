#include "resource/assets_test.h"

namespace {
using namespace platform;
using namespace test;
using testing::ElementsAre;

constexpr const char* Camp = "Scenes/1/Camp.prefab";

// Late loading is off, and only a request can ask for it.
class DelayedPathTest : public AssetsTest {
 protected:
  DelayedPathTest() {
    client.options.platform = 7;  // an editor, which tells when a bundle was never loaded
    Restart();
    Put("wall.png.u", BundleWriter().AddText("wall", ""));
    Put("other.u", BundleWriter().AddText("other", ""));
  }

  Ref<SceneObject> GetWith(bool localDelay, bool localNotDelay, const char* path = Camp) {
    Ref<SceneObject> object;
    const auto take = [&](const std::vector<Ref<SceneObject>>& objects) { object = objects[0]; };
    Pool().GetGameObjectsWithDelay({path}, ObjectPool::GameObjectsAction::Unowned(take), localDelay,
                                   localNotDelay);
    Finish();
    return object;
  }
};

TEST_F(DelayedPathTest, ItComesWithoutItsTexturesAndMarked) {
  Put("camp.u",
      BundleWriter().Add("Camp", "template", R"({"name": "Camp", "children": [{"name": "Tent"}]})"));
  const std::vector<std::string> bundles = {"wall.png.u", "other.u", "camp.u"};
  Start({{"wall.png.u"}, {"other.u"}, {"camp.u"}}, {{Camp, bundles}, {"Camp.prefab", bundles}});
  const auto isMarked = [](Ref<SceneObject> object) { return object->GetChild(0)->tag == "Delayed"; };

  const Ref<SceneObject> late = GetWith(true, false);
  EXPECT_TRUE(isMarked(late));
  EXPECT_TRUE(isMarked(GetInstance(Camp)));
  EXPECT_FALSE(Pool().IsLoadedAsset("wall.png.u"));
  EXPECT_TRUE(Pool().IsLoadedAsset("other.u"));
  GetWith(false, true);
  EXPECT_TRUE(Pool().IsLoadedAsset("wall.png.u"));
}
}  // namespace
