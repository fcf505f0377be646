/*
 * Checks how the object pool hands out copies of templates, takes them back and destroys them. The
 * fixture gives the test loader two templates; Ask sends a request whose taker appends the result
 * to taken, and Idle reads what is parked below the pool's hidden object. A released object serves
 * a later request for its path without a new load. Tests hold the loader and call Deliver later
 * when something has to happen between request and answer.
 */
#include "act/system/act_object_pool.h"

#include "act/act_test.h"
#include "platform/render/mesh_renderer.h"
#include "platform/scene/scene.h"

namespace act {
namespace {
using namespace platform;
using testing::ElementsAre, testing::IsEmpty;
using Asset = ACTObjectPool::AssetObject;

class ActPool : public ActTest {
 protected:
  ActPool() {
    for (const std::string path : {"fire", "smoke"})
      loader.templates[path] = SceneObject::CreateTemplate(path);
  }

  void Ask(std::string_view path) {
    pool.CreateGameObject(path,
                          ACTObjectPool::Taker::Unowned([this](Asset asset) { taken.push_back(asset); }));
  }
  // For objects that come in the call.
  Asset Take(std::string_view path) {
    // With a held loader, back() would give an older object or read an empty list.
    Ask(path);
    return taken.back();
  }
  // The names of the objects that lie idle below the hidden object.
  static std::vector<std::string> Idle() {
    std::vector<std::string> names;
    for (const Ref<SceneObject>& object : Driver().GetOwner().FindChild("ACTObjectPool")->GetChildren()) {
      EXPECT_FALSE(object->IsActive());
      names.push_back(object->GetName());
    }
    return names;
  }

  ACTObjectPool& pool = *Driver().ObjectPool;
  std::vector<Asset> taken;
};

TEST_F(ActPool, ObjectsComeBackAsNew) {
  const Ref<SceneObject> fire = loader.templates["fire"];
  // The scale, the sorting order and the child's layer differ from plain defaults, so a reset to
  // defaults instead of the template's values would be noticed.
  fire->GetTransform().SetLocalScale({2, 2, 2});
  fire->Add<MeshRenderer>()->sortingOrder = 5;
  SceneObject::Create("glow", fire)->SetLayer(3);
  const auto expectNew = [](const Asset& asset) {
    SceneObject& object = *asset->gameObject;
    const Transform& transform = object.GetTransform();
    EXPECT_EQ(transform.GetLocalPosition(), Vector3());
    EXPECT_EQ(transform.GetLocalRotation(), Quaternion());
    EXPECT_EQ(transform.GetLocalScale(), Vector3(2, 2, 2));
    EXPECT_EQ(object.Get<MeshRenderer>()->sortingOrder, 5);
    EXPECT_FALSE(object.IsActive() || object.GetParent());
    EXPECT_EQ(object.GetLayer(), 0);
    EXPECT_EQ(object.GetChild(0)->GetLayer(), 3);
    EXPECT_TRUE(object.GetChild(0)->IsActive());
  };
  const Asset first = Take("fire"), second = Take("fire");
  EXPECT_NE(first->gameObject, second->gameObject);
  // Each property that expectNew looks at is changed here, down to the child's layer and active
  // state, so that the release has something to undo.
  for (const Asset& asset : {first, second}) {
    expectNew(asset);
    SceneObject& object = *asset->gameObject;
    object.SetParent(SceneObject::Create("bone"), Keep::Local);
    object.GetTransform().SetLocalPlacement({{1, 2, 3}, Quaternion::AngleAxis(90, Vector3::Up), {4, 5, 6}});
    object.Get<MeshRenderer>()->sortingOrder = 9;
    object.SetActive(true);
    object.SetLayer(8, true);
    object.GetChild(0)->SetActive(false);
  }
  // The order of release is the reverse of the order of creation. This tells two rules apart: the
  // next request gets second, although first came back last.
  for (const Asset& asset : {second, first}) pool.ReleaseGameObject(asset);
  EXPECT_THAT(Idle(), ElementsAre("fire(Clone)", "fire(Clone)"));

  EXPECT_EQ(Take("fire"), second) << "the one made last";
  expectNew(second);
  DestroyNow(first->gameObject);
  // The destroyed object is still known to the pool but must be passed over, which costs a third
  // load. The reuse before it cost none.
  EXPECT_NE(Take("fire"), first);
  EXPECT_THAT(loader.asked, ElementsAre("fire", "fire", "fire"));
}

TEST_F(ActPool, LateObjectsGoToWhoeverAskedOrWait) {
  loader.isHeld = true;
  Ask("fire");
  const Ref<SceneObject> leaver = SceneObject::Create("leaver");
  const auto isCalled = [](Asset) { ADD_FAILURE() << "it is gone"; };
  // This taker belongs to leaver and must not be called once leaver is gone. The load goes on, and
  // its object is parked for the next request.
  pool.CreateGameObject("smoke", ACTObjectPool::Taker::Of(leaver, isCalled));
  Destroy(leaver);
  EXPECT_THAT(taken, IsEmpty());

  loader.Deliver();
  ASSERT_EQ(taken.size(), 1u);
  EXPECT_EQ(taken[0]->gameObject->GetName(), "fire(Clone)");
  EXPECT_THAT(Idle(), ElementsAre("smoke(Clone)"));
  EXPECT_EQ(Take("smoke")->gameObject->GetName(), "smoke(Clone)");
}

TEST_F(ActPool, MissingTemplatesGiveNothingAndAreAskedForAgain) {
  // The empty path never reaches the loader. A failed load is not remembered, so the second
  // "steam" is asked for again.
  for (const std::string_view path : {"", "steam", "steam"}) EXPECT_FALSE(Take(path));
  EXPECT_THAT(loader.asked, ElementsAre("steam", "steam"));
}

TEST_F(ActPool, AnEmptyTemplateStandsInForPathsThatAreNotToBeLoaded) {
  const std::string standIn(ACTObjectPool::ReplacementRes);
  loader.templates[standIn] = SceneObject::CreateTemplate("empty");
  ACTObjectPool::Shared().NotLoadResources = {"fire", "smoke"};
  const Asset asset = Take("fire");
  EXPECT_EQ(asset->path, standIn);
  pool.ReleaseGameObject(asset);
  EXPECT_EQ(Take("smoke"), asset);
}

TEST_F(ActPool, ClearingSparesWhatIsInUseUntilItIsBack) {
  const Asset used = Take("fire");
  pool.ReleaseGameObject(Take("fire"));
  loader.isHeld = true;
  Ask("smoke");
  // Clearing destroys the idle object, but neither the one in use nor the load under way, which is
  // still delivered below.
  pool.ClearPool();
  EXPECT_THAT(Idle(), IsEmpty());
  EXPECT_TRUE(used->gameObject);
  loader.Deliver();
  EXPECT_EQ(taken.back()->gameObject->GetName(), "smoke(Clone)");

  loader.isHeld = false;
  pool.ReleaseGameObject(used);
  // An object handed out before the clearing is parked when it returns, but is not given out
  // again. The next ClearPool destroys it.
  EXPECT_THAT(Idle(), ElementsAre("fire(Clone)"));
  EXPECT_NE(Take("fire"), used);
  pool.ClearPool();
  EXPECT_FALSE(used->gameObject);
}

TEST_F(ActPool, TheSweepTakesWhatNobodyHasAskedForInFiveMinutes) {
  const Asset fire = Take("fire");
  Step(2);
  const Asset smoke = Take("smoke");
  // At the sweep 301 seconds have passed since the request for fire and 299 since that for smoke,
  // so only fire is beyond the limit of 300.
  Step(299);
  pool.UnloadUnusedAssets();
  EXPECT_FALSE(fire->gameObject) << "though it is in use";
  EXPECT_TRUE(smoke->gameObject);
  // Releasing an object that the sweep has destroyed must do no harm: the next request gets a new
  // one.
  pool.ReleaseGameObject(fire);
  EXPECT_NE(Take("fire"), fire);
}

TEST_F(ActPool, WithoutItsHomeItLeavesObjectsWhereTheyAre) {
  const Asset asset = Take("fire");
  asset->gameObject->SetActive(true);
  // Released objects are parked below this child. Without it, a release has no place for them and
  // must not deactivate them either.
  DestroyNow(Driver().GetOwner().FindChild("ACTObjectPool"));
  pool.ReleaseGameObject(asset);
  pool.ClearPool();
  EXPECT_TRUE(asset->gameObject->IsActive());
}

TEST_F(ActPool, IdleObjectsOutliveTheScene) {
  const Asset asset = Take("fire");
  // The bone is part of the scene that is unloaded. The release has to take the object away from
  // it first, or the object would end with the scene.
  asset->gameObject->SetParent(SceneObject::Create("bone"), Keep::Local);
  pool.ReleaseGameObject(asset);
  Scenes::Unload(Scenes::Active());
  Step();
  EXPECT_EQ(Take("fire"), asset);
}

// In the last calls of its parent an object is still there, but about to end.
TEST_F(ActPool, ADyingObjectIsNotGivenAgain) {
  const Ref<SceneObject> hero = SceneObject::Create("hero");
  const Asset asset = Take("fire");
  asset->gameObject->SetParent(hero, Keep::Local);
  ACTEventListener::Get(*hero).onDestroy.Add(
      ACTEventListener::VoidDelegate::Listener::Unowned([&](Ref<SceneObject>) {
        // The object still counts as existing at this point, so a test for null alone would not
        // keep the pool from giving it out again.
        EXPECT_TRUE(asset->gameObject);
        pool.ReleaseGameObject(asset);
        Ask("fire");
      }));
  DestroyNow(hero);
  ASSERT_EQ(taken.size(), 2u);
  EXPECT_NE(taken[1], asset);
  EXPECT_TRUE(taken[1]->gameObject);
}
}  // namespace
}  // namespace act
