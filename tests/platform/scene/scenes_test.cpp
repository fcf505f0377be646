/*
 * Loads, unloads and switches scenes, and reads from the tellers' story when each thing happens.
 * Load only asks: the scene arrives in a later Step, and the returned handle then holds the scene
 * or the error. The fixture writes a bundle of small scenes whose tellers bear the scene's name,
 * so a word such as "yard.on" tells which scene was called. LoadNow does load, step and result in
 * one go and throws the story away.
 */
#include "platform/assets/bundle.h"
#include "platform/assets/bundle_writer.h"
#include "platform/core/waits.h"
#include "platform/files/files.h"
#include "platform/files/folders.h"
#include "platform/render/mesh_renderer.h"
#include "platform/scene/teller.h"
#include "platform/script/binding.h"

namespace platform {
namespace {
using test::Raises, test::Teller, testing::ElementsAre;
using enum SceneLoad;

// Runs whatever the test has put into the shared function, which must be set before such a
// component is enabled, since calling an empty std::function throws.
struct Meddler : Component {
  void OnEnabled() override { meddle(*this); }
  static inline std::function<void(Meddler&)> meddle;
};

// In an open bundle lie the scenes "yard", with the object Gate, and "cellar", with the object Barrel.
struct SceneChanges : test::SceneTest {
  SceneChanges() {
    TypeRegistry::Instance().Add<Teller, Component>("Teller").Saved("name", &Teller::name);
    Bundle::FromBytes(BundleWriter()
                          .Add("yard", "scene", Describe("Gate", "yard"))
                          .Add("cellar", "scene", Describe("Barrel", "cellar"))
                          .Add("torn", "scene", "{")
                          .Write());
  }

  static std::string Describe(std::string_view object, std::string_view teller) {
    // The doubled braces are single ones in the result. Describe("Gate", "yard") gives an object
    // "Gate" with a Teller named "yard" and a MeshRenderer.
    return fmt::format(R"({{"children": [{{"name": "{}", "components": [
        {{"type": "Teller", "fields": {{"name": "{}"}}}},
        {{"type": "MeshRenderer", "fields": {{"mesh": {{"name": "plank"}}}}}}]}}]}})",
                       object, teller);
  }
  static Ref<Scene> LoadNow(std::string_view name, SceneLoad how) {
    // The handle has to be held through the step, because a load that nobody holds does not
    // arrive.
    const auto loading = Scenes::Load(name, how);
    Step();
    TakeStory();
    return loading->GetResult();
  }
  static std::vector<std::string> Names() {
    std::vector<std::string> names;
    for (const Ref<Scene>& scene : Scenes::All()) names.push_back(scene->GetName());
    return names;
  }
};

TEST_F(SceneChanges, ASingleSceneComesInPlaceOfAllThatDoesNotPersist) {
  const Ref<Teller> kept = Make("kept"), old = Make("old");
  kept->GetOwner().Persist();
  kept->quiet = old->quiet = true;
  LoadNow("cellar", Additive);
  // The ghost is born in the last call of "old", while the old scenes are being cleared, and must
  // be cleared with them.
  old->Once("-", [] { Make("ghost"); });

  const auto loading = Scenes::Load("yard", Single);
  TakeStory();
  EXPECT_FALSE(loading->IsDone());
  // The old scenes play their whole frame first, then they go, and only then does the new one
  // come. The quiet tellers leave no words.
  EXPECT_EQ(StepAndTake(),
            "cellar.first cellar.frame cellar.late ghost+ ghost.on cellar.off cellar- ghost.off ghost- "
            "yard+ yard.on");
  EXPECT_EQ(loading->GetResult().Get(), &Scenes::Active());
  EXPECT_THAT(Names(), ElementsAre("yard"));
  EXPECT_TRUE(kept && !old);
  // The scene of persisting objects is missing from the list above and cannot be made active.
  EXPECT_THAT([&] { Scenes::SetActive(*kept->GetOwner().GetScene()); }, Raises("persisting is not among"));
}

TEST_F(SceneChanges, AnAdditiveOneStandsBesideTheActiveOne) {
  const Ref<Scene> first = Scenes::Active(), yard = LoadNow("yard", Additive),
                   cellar = LoadNow("cellar", Additive);
  EXPECT_THAT(Scenes::All(), ElementsAre(first, yard, cellar));
  EXPECT_EQ(Scenes::FindScene("yard"), yard);
  EXPECT_EQ(Ref(Scenes::Active()), first);
  EXPECT_TRUE(Scenes::Find("Gate")->Get<MeshRenderer>()->mesh);

  Scenes::SetActive(*cellar);
  const Ref<SceneObject> cat = SceneObject::Create("cat"), child = SceneObject::Create("kitten", cat);
  const Ref<Mesh> plank = Scenes::Find("Barrel")->Get<MeshRenderer>()->mesh;
  EXPECT_EQ(cat->GetScene(), cellar);
  // Moving a child takes its whole tree along, so the cat changes its scene too.
  child->MoveToScene(*first);
  EXPECT_EQ(cat->GetScene(), first);

  // The scene vanishes from all searches at once, but its objects get their last calls in the next
  // step. As it was the active one, yard takes over, the later of the two that remain.
  Scenes::Unload(cellar);
  EXPECT_EQ(Ref(Scenes::Active()), yard);
  Scenes::Unload(cellar);  // the scene is gone already
  EXPECT_FALSE(cellar || Scenes::Find("Barrel") || Scenes::FindScene("cellar"));
  EXPECT_TRUE(plank) << "the last calls may still want it";
  TakeStory();
  EXPECT_EQ(StepAndTake(), "yard.frame yard.late cellar.off cellar-");
  EXPECT_FALSE(plank);

  Scenes::Unload(first);
  Scenes::Unload(yard);
  EXPECT_THAT(Names(), ElementsAre());
  // With no scene left, a new object gets a fresh one to live in.
  EXPECT_EQ(SceneObject::Create("new")->GetScene()->GetName(), "untitled");
}

TEST_F(SceneChanges, OneThatIsMissingOrDamagedRaisesAndChangesNothing) {
  const Ref<Teller> old = Make("old");
  // Both are Single loads, so a failure noticed only after the clearing would have cost the old
  // object. The error waits in the handle until GetResult throws it.
  const auto missing = Scenes::Load("attic", Single), torn = Scenes::Load("torn", Single);
  Step();
  EXPECT_THAT([&] { missing->GetResult(); }, Raises("no scene \"attic\""));
  EXPECT_THAT([&] { torn->GetResult(); }, Raises("torn: no JSON"));
  EXPECT_TRUE(old);
}

TEST_F(SceneChanges, BuiltInOnesAreFoundToo) {
  Folders::Instance().application = DataFolder();
  Files::MakeFolders((DataFolder() / "resources").string());
  // No bundle has this scene: it is found by its file name without the suffix, in the resources
  // below the application folder.
  Files::Write((DataFolder() / "resources/attic.scene").string(), Describe("Chest", "attic"));
  const Ref<Scene> attic = LoadNow("attic", Additive);
  EXPECT_EQ(Scenes::Find("Chest")->GetScene(), attic);
}

TEST_F(SceneChanges, WhatOneFrameLoadsComesInTheOrderOfAsking) {
  const auto first = Scenes::Load("yard", Single), second = Scenes::Load("cellar", Single);
  Scenes::Load("yard", Additive);  // nobody waits for it
  const auto third = Scenes::Load("yard", Additive);
  // The first yard is complete before the second Single load removes it, so its handle ends with a
  // null result. After the cellar only one yard comes, as the load without a handle was dropped.
  EXPECT_EQ(StepAndTake(), "yard+ yard.on yard.off yard- cellar+ cellar.on yard+ yard.on");
  EXPECT_FALSE(first->GetResult());
  EXPECT_THAT(Scenes::All(), ElementsAre(second->GetResult(), third->GetResult()));
  const Ref<Scene> last = LoadNow("yard", Additive);
  // Two scenes now bear this name, and the one loaded last is found.
  EXPECT_EQ(Scenes::FindScene("yard"), last);
}

TEST_F(SceneChanges, AHookOfTheNewSceneMayUnloadItLoadAnotherAndLetGo) {
  TypeRegistry::Instance().Add<Meddler, Component>("Meddler");
  Bundle::FromBytes(
      BundleWriter().Add("den", "scene", R"({"children": [{"components": [{"type": "Meddler"}]}]})").Write());

  auto loading = Scenes::Load("den", Additive);
  Meddler::meddle = [&](Meddler& meddler) {
    EXPECT_FALSE(loading->IsDone());
    // Overwrites the only outside handle of the load whose hook is running, so the loader must not
    // depend on it. The yard, asked for during a step, comes in the next one.
    loading = Scenes::Load("yard", Single);
    Scenes::Unload(meddler.GetOwner().GetScene());
  };
  EXPECT_EQ(StepAndTake(), "");
  EXPECT_THAT(Names(), ElementsAre());
  EXPECT_EQ(StepAndTake(), "yard+ yard.on");
}

TEST_F(SceneChanges, NothingArrivesDuringTheShutDown) {
  const auto underWay = Scenes::Load("yard", Single);
  std::shared_ptr<Loading<Scene>> late;
  // Asks for a scene in the very last call of the shutdown. Neither this load nor the one already
  // under way may ever be done.
  Make("old")->Once("-", [&] { late = Scenes::Load("cellar", Single); });
  TakeStory();
  Restart();
  Step();
  EXPECT_EQ(TakeStory(), "old.quit old.off old-");
  EXPECT_FALSE(underWay->IsDone() || late->IsDone());
}
}  // namespace
}  // namespace platform
