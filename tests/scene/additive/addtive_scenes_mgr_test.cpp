/*
 * Loads lists of additive scenes through AddtiveScenesMgr and looks at what then stands in the
 * world. The fixture puts two scenes with the same content into the pool, Load notes the names of
 * a list once it is finished, and Standing and Views read the result back. The tests walk an
 * object through the volumes, ask for lists that stand already, and overtake a load after a
 * growing number of frames to see that no scene and no bundle is left over.
 */
#include "scene/additive/addtive_scenes_mgr.h"

#include <fmt/ranges.h>

#include "foundation/events/event_dispatcher.h"
#include "foundation/events/event_names.h"
#include "platform/physics/sphere_collider.h"
#include "resource/pool/asset_status.h"
#include "scene/loading/scenes_test.h"

namespace {
using namespace platform;
using testing::ElementsAre, testing::IsEmpty, testing::Pair, testing::SizeIs;
using Names = AddtiveScenesMgr::Names;

// Of "Harbour" and "Tower". Each has a waiting area at x = 10, two views, and at x = 20 the volume that shows
// the one by night.
constexpr std::string_view Prefab = R"({"children": [
  {"name": "WaitingAreas", "children": [{
    "name": "Boat", "static": true, "placement": {"position": [10, 0, 0]},
    "components": [{"type": "SphereCollider", "fields": {"isTrigger": true}}]}]},
  {"name": "DynamicViews", "children": [{"name": "Day"}, {"name": "Night"}]},
  {"name": "ViewControllers", "children": [{
    "name": "Night", "static": true, "placement": {"position": [20, 0, 0]},
    "components": [{"type": "SphereCollider", "fields": {"isTrigger": true}}]}]},
  {"name": "FlyPaths", "placement": {"position": [0, 5, 0]}, "children": [{
    "name": "Gull", "children": [{"placement": {"position": [1, 0, 0]}}, {"placement": {"position": [2, 0, 0]}}]}]}
]})";

struct AddtiveScenes : test::SceneAssetsTest {
  AddtiveScenes() {
    for (const std::string name : {"Harbour", "Tower"}) {
      // Gives "Scenes/Harbour/Harbour_p/Harbour", to which the two endings are added. Both assets
      // have to be listed before StartPool.
      const std::string path = fmt::format("Scenes/{0}/{0}_p/{0}", name);
      Add(path + ".engine", name, "scene", "{}");
      Add(path + ".prefab", name, "template", Prefab);
    }
    StartPool();
  }

  void Load(const Names& names, std::string_view view = "Day") {
    const auto note = [this, names] { heard.push_back(fmt::format("{}", fmt::join(names, " "))); };
    manager.LoadAddtiveScenes(names, view, Action<>::Unowned(note));
  }

  // "Harbour: Harbour": the scenes, but for the test's own, and the last object in each.
  std::vector<std::string> Standing() const {
    std::vector<std::string> standing;
    for (const Ref<Scene>& scene : Scenes::All()) {
      // Compared by identity and not by name, so a loaded scene can't be mistaken for the test's
      // own.
      if (scene != home) standing.push_back(scene->GetName() + ": " + scene->GetRoots().back()->GetName());
    }
    return standing;
  }
  // The views of one scene that are shown.
  static std::string Views(const std::string& scene) {
    std::string shown;
    for (const char* view : {"Day", "Night"}) {
      // Find passes over hidden objects, so an empty text means that both views are hidden or that
      // the scene is gone.
      if (Scenes::Find(fmt::format("{}/DynamicViews/{}", scene, view))) shown += view;
    }
    return shown;
  }

  // Set before the body of the constructor runs, and so before any additive scene can stand.
  const Ref<Scene> home = Scenes::Active();
  AddtiveScenesMgr manager;
  std::vector<std::string> heard;
};

TEST_F(AddtiveScenes, StandWithTheirVolumesViewsAndPaths) {
  const Ref<SceneObject> walker = SceneObject::Create("walker");
  walker->Add<SphereCollider>();
  const auto note = [this](std::string_view area) { heard.emplace_back(area); };
  EventDispatcher::AddEventListener(SceneEvents::Instance().TriggerSceneWaitingArea,
                                    Action<std::string_view>::Unowned(note));
  // No scene stands yet, so this switch finds nothing to act on. The view given to Load decides,
  // which is why Day is shown below.
  EventDispatcher::TriggerEvent(SceneEvents::Instance().DynamicViewSwitch, "Night");

  Load({"Harbour", "Tower"});
  Arrive();
  // Emptying the list here leaves just the names of areas for the check further down.
  EXPECT_THAT(std::exchange(heard, {}), ElementsAre("Harbour Tower"));
  EXPECT_THAT(Standing(), ElementsAre("Harbour: Harbour", "Tower: Tower"));
  // The points are in world space: the parent's height of 5 is added to x = 1 and x = 2. Both
  // scenes bring a path "Gull", and there is one entry for it.
  EXPECT_THAT(std::vector(manager.FlyPaths().begin(), manager.FlyPaths().end()),
              ElementsAre(Pair("Gull", ElementsAre(Vector3(1, 5, 0), Vector3(2, 5, 0)))));
  EXPECT_EQ(Views("Harbour") + Views("Tower"), "DayDay");

  walker->GetTransform().SetPosition({10, 0, 0});
  Step();
  // Twice, as the boats of both scenes wait at the same place.
  EXPECT_THAT(heard, ElementsAre("Boat", "Boat"));
  walker->GetTransform().SetPosition({20, 0, 0});
  Step();
  EXPECT_EQ(Views("Harbour") + Views("Tower"), "NightNight");
  // No scene has a view of this name, so both of the known ones are hidden and nothing takes their
  // place.
  manager.SetDynamicView("Dawn");
  EXPECT_EQ(Views("Harbour") + Views("Tower"), "");
}

TEST_F(AddtiveScenes, AreLoadedAgainOnlyIfOthersOrNoneStand) {
  // True if the callback came after Load had returned, so that something had to be loaded. A
  // callback within Load means that the wish was met at once. Either way it has to come exactly
  // once.
  const auto loadsAnew = [this](const Names& names) {
    heard.clear();
    Load(names);
    const bool isSoon = !heard.empty();
    Arrive();
    EXPECT_THAT(heard, SizeIs(1));
    return !isSoon;
  };
  EXPECT_FALSE(loadsAnew({}));
  EXPECT_TRUE(loadsAnew({"Harbour", "Tower"}));
  EXPECT_FALSE(loadsAnew({"Harbour", "Tower"}));
  // The order counts too: the same two names the other way round are loaded again, and stand in
  // the new order.
  EXPECT_TRUE(loadsAnew({"Tower", "Harbour"}));
  EXPECT_THAT(Standing(), ElementsAre("Tower: Tower", "Harbour: Harbour"));
  Scenes::Unload(Scenes::FindScene("Tower"));  // as the player's next scene does
  Step();
  // The list is the same as before, but one of its scenes is gone, and that is enough to load
  // anew.
  EXPECT_TRUE(loadsAnew({"Tower", "Harbour"}));
  // An empty list takes the standing scenes away and is finished at once.
  EXPECT_FALSE(loadsAnew({}));
  EXPECT_THAT(Standing(), IsEmpty());
  EXPECT_TRUE(manager.FlyPaths().IsEmpty());
}

TEST_F(AddtiveScenes, LeaveNothingBehindIfTheyComeTooLate) {
  // Each round lets the first load run one frame longer before the next one overtakes it. The loop
  // ends when the first load is finished before that, so every stage of it has been interrupted by
  // then.
  for (int frames = 0; heard.empty(); ++frames) {
    for (const Names& next : {Names(), Names{"Harbour"}, Names{"Tower"}}) {
      Load({"Harbour"});
      Step(FrameSeconds, frames);
      Settle();
      if (!heard.empty()) break;
      Load(next);
      Arrive();
      // The overtaken load stays silent. For the empty list the one entry is an empty text.
      EXPECT_THAT(std::exchange(heard, {}), ElementsAre(fmt::format("{}", fmt::join(next, " "))));
      EXPECT_EQ(Standing().size(), next.size()) << frames;
      manager.UnloadScenes();
      Step();
      // A late bundle that nobody gives back would still be counted here.
      EXPECT_THAT(AssetStatus::GetAssetReferenceCountDict(), IsEmpty()) << frames;
    }
  }
}
}  // namespace
