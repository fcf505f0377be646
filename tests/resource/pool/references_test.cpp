/*
 * Checks how long a bundle stays in memory after it was asked for. Requests and instances take
 * references on the bundles of a path and releases give them back; what then happens to a bundle
 * depends on its memory flags. The tests drive the releases, the deletion pass and the change of
 * scene by hand and read the dictionaries of AssetStatus, while a Ref that turns false shows that
 * the object itself is gone.
 */
#include "platform/scene/scene.h"
#include "resource/pool/asset_status.h"
#include "resource/pool/held.h"
#include "support/assets_test.h"

namespace {
using namespace platform;
using namespace test;
using testing::ElementsAre, testing::IsEmpty, testing::Pair;

constexpr int32_t Uncounted = 0x4, Counted = 0x8, Kept = 0x10, External = 0x80;

class AssetReferencesTest : public AssetsTest {
 protected:
  static bool IsThere(const std::string& physicalPath) {
    return AssetStatus::GetActiveAssetDict().Contains(physicalPath);
  }
  static int32_t CountOf(const std::string& physicalPath) {
    return AssetStatus::GetAssetReferenceCountDict()[physicalPath];
  }
};

TEST_F(AssetReferencesTest, BundlesGoByTheirMemoryStrategy) {
  // Life is read one letter per step: plain.u with "yyn-" outlives both releases although its
  // count falls from 2 to 0, goes in the deletion pass and is not looked at again, while
  // uncounted.u goes at the first release.
  constexpr struct {
    std::string_view name;
    int32_t memory;
    int32_t count;
    // Whether the bundle is there after each of the two releases, the deletion pass and the change of the
    // scene.
    std::string_view life;
  } Cases[] = {
      {"plain.u", 0, 2, "yyn-"},   {"counted.u", Counted, 2, "yyn-"}, {"uncounted.u", Uncounted, 0, "n---"},
      {"kept.u", Kept, 0, "yyyy"}, {"other.u", 1, 0, "yyyn"},
  };
  std::vector<Bundle> bundles;
  std::vector<Asset> assets;
  for (const auto& row : Cases) {
    bundles.push_back({std::string(row.name), row.memory});
    assets.push_back({std::string(row.name), {std::string(row.name)}});
    PutText(row.name, "text");
  }
  Start(bundles, assets);

  const std::vector<std::function<void(std::string_view)>> steps = {
      [](std::string_view path) { Pool().Release(path); },
      [](std::string_view path) { Pool().Release(path); },
      [](std::string_view) { Pool().DeleteZeroReferencedAsset(); },
      [](std::string_view) { Pool().OnAfterEnterScene(); },
  };
  for (const auto& [name, memory, count, life] : Cases) {
    SCOPED_TRACE(name);
    const std::string path(name);
    const Ref<Object> object = Get(path);
    EXPECT_TRUE(object && Get(path) == object);
    EXPECT_EQ(CountOf(path), count);
    for (size_t i = 0; i < steps.size() && life[i] != '-'; ++i) {
      steps[i](path);
      EXPECT_EQ(IsThere(path), life[i] == 'y') << "step " << i;
      EXPECT_EQ(bool(object), life[i] == 'y') << "step " << i;
    }
  }
  // The count of plain.u is used up by now, so one more release is logged as an error, while a
  // path that the manifest lacks passes in silence.
  Pool().Release("plain.u");
  Pool().Release("none");
  EXPECT_THAT(TakeLog(), Lines("_assetReferenceCountDict key Error:plain.u"));
}

TEST_F(AssetReferencesTest, ACountMayFallToZeroBeforeTheBundleComes) {
  PutText("a.u", "a");
  Start({{"a.u"}}, {{"A", {"a.u"}}});
  Ref<Object> found;
  Pool().GetObject("A", AssetAnswer<Object>::Unowned([&](Ref<Object> object) { found = object; }));
  // The request has taken its reference at once, so this brings the count from 1 back to 0 while
  // the bundle is still on its way, and the bundle is marked for deletion.
  Pool().Release("A");
  EXPECT_THAT(AssetStatus::GetAssetToDeletePhysicalPathSet(), ElementsAre("a.u"));
  Pool().DeleteZeroReferencedAsset();
  Finish();
  EXPECT_TRUE(found);
  // A new reference takes the bundle off the list, or the next pass would delete an object in use.
  Get("A");
  EXPECT_THAT(AssetStatus::GetAssetToDeletePhysicalPathSet(), IsEmpty());
  Pool().Release("A");
  Pool().DeleteZeroReferencedAsset();
  EXPECT_FALSE(found || IsThere("a.u"));
}

TEST_F(AssetReferencesTest, WhatARequestWaitsForOrNobodyMayDeleteIsSpared) {
  for (const std::string_view bundle : {"counted.u", "uncounted.u", "kept.u"}) PutText(bundle, "text");
  Start({{"counted.u", Counted}, {"uncounted.u", Uncounted}, {"kept.u", Counted}, {"late.u", External}},
        {{"All", {"counted.u", "uncounted.u", "late.u"}},
         {"Pair", {"counted.u", "uncounted.u"}},
         {"Kept", {"kept.u"}}});
  bool hasCome = false;
  // This request stays open as long as late.u has no file, and so it protects the other two
  // bundles.
  Pool().PreloadAsset({"All"}, Action<>::Unowned([&] { hasCome = true; }));
  const auto deleteAll = [] {
    Pool().Release("Pair");
    Pool().Release("Kept");
    // The count of kept.u is already back at zero here; the mark must still spare it.
    Pool().DontDestroy({"Kept"});
    Pool().DeleteZeroReferencedAsset();
    Pool().OnAfterEnterScene();
  };
  Ref<Object> found;
  const auto hear = [&](const std::vector<Ref<Object>>& objects) {
    found = objects[0];
    deleteAll();
  };
  Pool().GetObjects({"Pair", "Kept"}, ObjectPool::ObjectsAction::Unowned(hear));
  Finish();  // gives up, since one is not to be had
  EXPECT_TRUE(found && IsThere("counted.u") && IsThere("uncounted.u") && IsThere("kept.u"));
  EXPECT_FALSE(hasCome);

  PutText("late.u", "late");
  Finish();
  EXPECT_TRUE(hasCome);
  // With nothing waiting any more, counted.u goes for its zero count, while uncounted.u and late.u
  // stay until the next scene and kept.u beyond it.
  Pool().DeleteZeroReferencedAsset();
  EXPECT_THAT(AssetStatus::GetActiveAssetDict(),
              ElementsAre(Pair("uncounted.u", ElementsAre("uncounted.u")),
                          Pair("kept.u", ElementsAre("kept.u")), Pair("late.u", ElementsAre("late.u"))));
  Pool().OnBeforeEnterScene();
  EXPECT_THAT(AssetStatus::GetActiveAssetDict(), ElementsAre(Pair("kept.u", ElementsAre("kept.u"))));
  EXPECT_THAT(TakeLog(), Lines("Loading error in late.u"));
}

// What is rebuilt from the description is the stripped template's own object, so both paths list it.
TEST_F(AssetReferencesTest, AnObjectGoesWithTheLastPathThatListsIt) {
  Put("Tent$Model.u", BundleWriter().Add("Model", "template", R"({"name": "Tent"})"));
  PutText("Tent_shadow.u", R"({"type": "prefab", "prefab": "Tent$Model.u", "settings": {}})");
  Start({{"Tent$Model.u"}, {"Tent_shadow.u"}},
        {{"Model", {"Tent$Model.u"}}, {"Tent", {"Tent$Model.u", "Tent_shadow.u"}}});
  // Both orders are tried: with Tent first, Tent_shadow.u falls to 0 and Tent$Model.u from 2 to 1,
  // and that one reference must keep the object.
  for (const std::string first : {"Model", "Tent"}) {
    SCOPED_TRACE(first);
    const std::string second = first == "Tent" ? "Model" : "Tent";
    const Ref<Object> object = Get(first);
    EXPECT_TRUE(object && object == Get(second));
    Pool().Release(first);
    Pool().DeleteZeroReferencedAsset();
    const Ref<SceneObject> tent = GetInstance(second);
    EXPECT_TRUE(object && tent);
    // The instance has a reference of its own, which must be back before the pass below can delete
    // the bundle.
    DestroyNow(tent);
    Step();
    Pool().Release(second);
    Pool().DeleteZeroReferencedAsset();
    EXPECT_FALSE(object);
  }
}

TEST_F(AssetReferencesTest, InstancesGiveTheirsBackHoweverTheyEnd) {
  Put("tent.u", BundleWriter().Add("Tent", "template", R"({"name": "Tent"})"));
  Put("hidden.u", BundleWriter().Add("Hidden", "template", R"({"name": "Hidden", "active": false})"));
  Start({{"tent.u", Counted}, {"hidden.u", Counted}}, {{"Tent", {"tent.u"}}, {"Hidden", {"hidden.u"}}});
  const std::pair<const char*, std::function<void(Ref<SceneObject>)>> ends[] = {
      {"Tent", [](Ref<SceneObject> object) { Destroy(object); }},
      {"Hidden", [](Ref<SceneObject> object) { Destroy(object); }},  // it was never active
      {"Tent",
       [](Ref<SceneObject> object) {
         object->SetParent(SceneObject::Create("camp"), Keep::World);
         Destroy(object->GetParent());
       }},
      {"Tent",
       [](Ref<SceneObject> object) {
         const Ref<SceneObject> copy = SceneObject::Copy(*object);
         DestroyNow(copy);  // it holds none
         Step();
         EXPECT_EQ(CountOf("tent.u"), 1);
         Destroy(object);
       }},
  };
  for (const auto& [path, end] : ends) {
    const Ref<SceneObject> object = GetInstance(path);
    ASSERT_TRUE(object);
    EXPECT_EQ(AssetStatus::GetAssetReferenceCountDict().size(), 1u);
    end(object);
    // Destroy takes effect within the frame, so the count is read after a step.
    Step();
    EXPECT_THAT(AssetStatus::GetAssetReferenceCountDict(), IsEmpty());
  }
}

TEST_F(AssetReferencesTest, TheDeletionPassMayComeLessOften) {
  PutText("plain.u", "");
  Start({{"plain.u"}}, {{"Plain", {"plain.u"}}});
  Pool().SetDeleteAssetInterval(300);
  Get("Plain");
  Pool().Release("Plain");
  // 290 is short of the interval of 300 and 290 + 20 = 310 is past it, so the bundle goes in the
  // second step.
  Step(290);
  EXPECT_TRUE(IsThere("plain.u"));
  Step(20);
  EXPECT_FALSE(IsThere("plain.u"));
}

struct Keeper {
  std::vector<Held> references;
};

// At the world's end the loader is gone, and the last references go back from a singleton that is older than
// the manifest.
TEST_F(AssetReferencesTest, TheWorldMayEndWithReferencesOfEachStrategy) {
  // The pool comes first so that it is older than the Keeper, whose references go back to it.
  Pool();
  std::vector<Held>& kept = Singleton<Keeper>().references;
  Start({{"plain.u"}, {"uncounted.u", Uncounted}, {"kept.u", Kept}},
        {{"Plain", {"plain.u"}}, {"Uncounted", {"uncounted.u"}}, {"Kept", {"kept.u"}}});
  for (const std::string name : {"Plain", "Uncounted", "Kept"}) {
    Put(name + ".u", BundleWriter().Add(name, "template", R"({"name": "Tent"})"));
    EXPECT_TRUE(GetInstance(name) && Get(name));
    kept.emplace_back(name, Pool());
  }
}

// Joins the released paths into one text, so that a second release, a missing one or a wrong order
// all show.
struct Shelf final : AssetSource {
  void GetObjects(const Paths&, const ObjectsAction&) override {}
  void Release(std::string_view path) override { released += path; }
  std::string released;
};

TEST_F(AssetReferencesTest, AHeldReferenceGoesBackOnce) {
  Shelf shelf;
  {
    Held a("a", shelf);
    Held b("b", shelf);
    // The reference that a held goes back as it takes over the one of b, which is left with
    // nothing to release.
    a = std::move(b);
    EXPECT_EQ(shelf.released, "a");
    a = Held(std::move(a));
    EXPECT_EQ(a.GetPath(), "b");
    EXPECT_EQ(shelf.released, "a");
  }
  // b is destroyed first and is empty, then a releases "b", which makes "ab".
  EXPECT_EQ(shelf.released, "ab");
}
}  // namespace
