/*
 * Loads a set of additive scenes in two steps, first the engine scenes and then one object for
 * each, and puts each object into its scene. The Load object carries the request through both
 * steps; dropping it cancels them. Once placed, the objects get their trigger volumes, and their
 * views and fly paths are collected here. UnloadScenes takes all of this back, and a new set goes
 * through it first.
 */
#include "scene/additive/addtive_scenes_mgr.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "foundation/events/event_dispatcher.h"
#include "foundation/events/event_names.h"
#include "resource/pool/object_pool.h"
#include "scene/additive/scene_triggers.h"

using namespace platform;

namespace {
// The children of an additive scene's object that hold its parts.
struct Holders : foundation::Names<Holders> {
  const std::string WaitingAreas = Text(11242);
  const std::string DynamicViews = Text(11243);
  const std::string ViewControllers = Text(11244);
  const std::string FlyPaths = Text(11245);
};

std::vector<Ref<SceneObject>> GetParts(const SceneObject& object, std::string_view holder) {
  const Ref<SceneObject> found = object.FindChild(holder);
  return found ? found->GetChildren() : std::vector<Ref<SceneObject>>();
}

ObjectPool::Paths GetPaths(const AddtiveScenesMgr::Names& sceneNames, std::string_view extension) {
  ObjectPool::Paths paths;
  // The name "Isle" with the extension "prefab" gives "Scenes/Isle/Isle_p/Isle.prefab". The order
  // of the names is kept, since Place matches the answers to them by index.
  for (const std::string& name : sceneNames)
    paths.push_back(fmt::format("Scenes/{0}/{0}_p/{0}.{1}", name, extension));
  return paths;
}
}  // namespace

// DynamicViewController sends this event with the name of its object, which so becomes the name of
// the view to show.
AddtiveScenesMgr::AddtiveScenesMgr() {
  EventDispatcher::AddEventListener<&AddtiveScenesMgr::SetDynamicView>(
      SceneEvents::Instance().DynamicViewSwitch, this);
}

void AddtiveScenesMgr::LoadAddtiveScenes(const Names& sceneNames, std::string_view targetScene,
                                         const Action<>& callback) {
  if (IsTheSameAddtiveScenes(sceneNames)) return callback();
  // This also drops a request that is still under way, whose callback then doesn't run.
  UnloadScenes();
  // An empty list is the way to have no additive scenes: the old ones are gone by now, and the
  // caller hears so at once.
  if (sceneNames.empty()) return callback();
  loading = std::make_unique<Load>();
  loading->sceneNames = sceneNames;
  loading->targetScene = targetScene;
  loading->callback = callback;
  const auto goOn = [this](const Refs<Scene>& scenes) { LoadObjects(scenes); };
  // The answer is bound to the Load, not to this manager, so it is lost with the request that it
  // belongs to.
  ObjectPool::Instance().GetScenes(GetPaths(sceneNames, "engine"), AssetAnswers<Scene>::Of(*loading, goOn));
}

// A change of the player's scene may have ended the additive ones.
bool AddtiveScenesMgr::IsTheSameAddtiveScenes(const Names& sceneNames) const {
  // The order counts: {a, b} after {b, a} loads anew. So does a set of which one scene is null or
  // has ended.
  return !sceneNames.empty() && sceneNames == loadedSceneNames &&
         std::ranges::all_of(loadedScenes, [](const Ref<Scene>& scene) { return bool(scene); });
}

void AddtiveScenesMgr::LoadObjects(const Refs<Scene>& scenes) {
  loadedScenes = scenes;
  const auto goOn = [this](const Refs<SceneObject>& objects) { Place(objects); };
  ObjectPool::Instance().GetGameObjects(GetPaths(loading->sceneNames, "prefab"),
                                        AssetAnswers<SceneObject>::Of(*loading, goOn));
}

void AddtiveScenesMgr::Place(const Refs<SceneObject>& objects) {
  // Taken out of the member, so that a callback which asks for other scenes can't destroy the Load
  // that it is running from.
  const std::unique_ptr<Load> load = std::move(loading);
  loadedSceneNames = load->sceneNames;
  loadedGos = objects;
  for (size_t i = 0; i < objects.size(); ++i) {
    // The lists run in parallel, and a missing object leaves a gap instead of shifting the others.
    if (!objects[i]) continue;
    objects[i]->SetName(load->sceneNames[i]);
    Furnish(*objects[i]);
    if (loadedScenes[i]) objects[i]->MoveToScene(*loadedScenes[i]);
  }
  // Comes after the loop, since Furnish collects the views of all the objects first.
  SetDynamicView(load->targetScene);
  load->callback();
}

void AddtiveScenesMgr::Furnish(SceneObject& object) {
  const Holders& holders = Holders::Instance();
  for (const Ref<SceneObject>& area : GetParts(object, holders.WaitingAreas)) area->Add<SceneWaitingArea>();
  // The holder is kept, not its children; SetDynamicView asks for those each time.
  if (const Ref<SceneObject> views = object.FindChild(holders.DynamicViews)) dynamicViews.push_back(views);
  for (const Ref<SceneObject>& area : GetParts(object, holders.ViewControllers))
    area->Add<DynamicViewController>();
  for (const Ref<SceneObject>& path : GetParts(object, holders.FlyPaths)) {
    std::vector<Vector3> places;
    for (const Ref<SceneObject>& place : path->GetChildren())
      places.push_back(place->GetTransform().GetPosition());
    // Only the positions are kept, in the order of the children, so moving a place later doesn't
    // change the path.
    flyPaths.Set(path->GetName(), std::move(places));
  }
}

void AddtiveScenesMgr::UnloadScenes() {
  // The request goes first, so that no late answer fills the lists emptied below.
  loading.reset();
  dynamicViews.clear();
  flyPaths.Clear();
  loadedSceneNames.clear();
  // The list is already empty when the first object is destroyed, so a call back into this class
  // finds nothing to destroy twice.
  for (const Ref<SceneObject>& object : std::exchange(loadedGos, {})) Destroy(object);
  for (const Ref<Scene>& scene : std::exchange(loadedScenes, {})) Scenes::Unload(scene);
}

// Whoever wakes up in a view may load other scenes.
void AddtiveScenesMgr::SetDynamicView(std::string_view targetScene) {
  // Loops over a copy, because loading other scenes from within SetActive clears the member.
  for (const Ref<SceneObject>& views : Refs<SceneObject>(dynamicViews)) {
    // The objects of the copy may be gone by the time their turn comes.
    if (!views) continue;
    for (const Ref<SceneObject>& view : views->GetChildren()) {
      // A name that no view bears hides them all.
      if (view) view->SetActive(view->GetName() == targetScene);
    }
  }
}
