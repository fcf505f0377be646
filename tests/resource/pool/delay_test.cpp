/*
 * Checks which requests get an object whose textures are left for later. An expectation reads both
 * signs of it, the tag on the first child and whether the wall's bundle was loaded, then clears
 * the pool for the next one. The order of the cases counts, since a delay asked for once sticks to
 * its path.
 */
#include "foundation/text/a10001.h"
#include "resource/pool/asset_status.h"
#include "support/assets_test.h"

namespace {
using namespace platform;
using namespace test;

constexpr const char* Camp = "Scenes/1/Camp.prefab";
constexpr const char* Wall = "wall.png.u";

// Late loading is off, but a request can ask for it.
class DelayedPathTest : public AssetsTest {
 protected:
  DelayedPathTest() {
    client.options.platform = 7;  // an editor, where the loader tells when it has nothing to delete
    Restart();
    PutText(Wall, "");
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

TEST_F(DelayedPathTest, SuchAnAssetComesMarkedAndWithoutItsTextures) {
  Put("camp.u", BundleWriter().Add("Camp", "template", R"({"children": [{"name": "Tent"}]})"));
  Start({{Wall}, {"camp.u"}}, {{Camp, {Wall, "camp.u"}}, {"Camp.prefab", {Wall, "camp.u"}}});
  const auto expect = [](bool isLate, const Ref<SceneObject>& object) {
    EXPECT_EQ(object->GetChild(0)->tag, isLate ? "Delayed" : "");
    EXPECT_EQ(AssetStatus::IsLoadedAsset(Wall), !isLate);
    Destroy(object);
    Step();
    Pool().DeleteZeroReferencedAsset();
  };
  expect(true, GetWith(true, false));
  expect(true, GetInstance(Camp));
  // Without this the next plain request would still come late, as the one before it did: the
  // choice made for Camp lasts until the scene changes.
  Pool().OnBeforeEnterScene();
  expect(false, GetInstance(Camp));
  // The refusal wins over the demand when both are set.
  expect(false, GetWith(true, true));
  expect(false, GetWith(true, false, "Camp.prefab"));  // no path of a scene
}
}  // namespace
