/*
 * Keeps the list of loaded scenes and moves whole trees of objects between them as scenes open and
 * unload. `Open` empties a template into a new scene, while `Unload` first takes the scene off the
 * list and then destroys its roots. `active` points at one of the listed scenes and is chosen anew
 * when that one goes. Look-ups go through `VisitRoots`, which covers the listed scenes and then
 * the persisting one, so templates stay out of reach.
 */
#include "platform/scene/scene.h"

#include <algorithm>
#include <ranges>

#include "platform/assets/bundle.h"
#include "platform/core/singleton.h"
#include "platform/scene/built_in.h"
#include "platform/scene/component_snapshot.h"
#include "platform/scene/description.h"
#include "platform/scene/graveyard.h"
#include "platform/scene/placer.h"

namespace platform {
std::vector<Ref<SceneObject>> Scene::GetRoots() const { return SceneObject::RefsTo(roots); }

std::vector<Ref<Scene>> Scenes::All() {
  std::vector<Ref<Scene>> all;
  for (const auto& scene : Instance().loaded) all.emplace_back(*scene);
  return all;
}

Scene& Scenes::Active() {
  Scenes& scenes = Instance();
  if (!scenes.active) scenes.active = *scenes.loaded.emplace_back(std::make_unique<Scene>("untitled"));
  return *scenes.active;
}

Ref<Scene> Scenes::Open(std::string_view name, SceneObject& layout) {
  if (!layout.IsTemplate() || layout.destroyed) throw Error("scene {} can be made only of a template", name);
  Scene& scene = *Instance().loaded.emplace_back(std::make_unique<Scene>(std::string(name)));
  if (!Instance().active) Instance().active = scene;

  // The constructor gives an object its transform, so a count of 1 is normal and 2 or more means
  // something else hangs on the layout itself.
  if (layout.components.size() > 1)
    EngineLog::Error(fmt::format("scene {}: components on no object; left out", name));
  DestroyNow(layout.Get<Placer>());  // the roots must not stay placed by it

  ComponentSnapshot woken;
  // The loop needs the snapshot that `GetChildren` returns, because `MoveTo` takes the child out
  // of the layout's own list.
  for (const Ref<SceneObject>& root : layout.GetChildren()) {
    root->MoveTo(nullptr, scene);
    // This sets the flags and gathers the components of every root into one snapshot. `Refresh`
    // waits until after the loop, so a hook can look up a root that comes later in the layout.
    root->PassDownActivity(woken);
  }
  // The assets change owner before the layout is destroyed, as the new roots may still use them.
  scene.madeAssets = std::move(layout.madeAssets);
  DestroyNow(layout);
  woken.ForEach([](Component& component) { component.Refresh(); });
  return scene;
}

std::shared_ptr<Loading<Scene>> Scenes::Load(std::string_view name, SceneLoad how) {
  // The lambda runs after this call has returned, so it takes its own copy of the name instead of
  // the view.
  const auto make = [name = std::string(name), how] {
    std::optional<std::string> description = Bundle::ReadScene(name);
    if (!description) description = BuiltIn::ReadScene(name);
    if (!description) throw Error("there is no scene {:?}", name);
    // The template is built before the old scenes go, so a bad description raises while they still
    // stand. `UnloadAll` does not touch it, since templates live outside `loaded`.
    const Ref<SceneObject> layout = MakeTemplate(*description, name);
    if (how == SceneLoad::Single) UnloadAll();
    return Open(name, *layout);
  };
  return Loading<Scene>::Soon(make, Mailbox::Kind::NewScene);
}

Ref<Scene> Scenes::FindScene(std::string_view name) {
  for (const auto& scene : Instance().loaded | std::views::reverse) {
    if (scene->name == name) return *scene;
  }
  return nullptr;
}

// Going through `IndexOf` makes an unlisted scene raise instead of becoming active.
void Scenes::SetActive(Scene& scene) { Instance().active = *Instance().loaded[Instance().IndexOf(scene)]; }

void Scenes::Unload(Ref<Scene> scene) {
  if (!scene) return;
  auto& loaded = Instance().loaded;
  const size_t index = Instance().IndexOf(*scene);
  std::unique_ptr<Scene> unloaded = std::move(loaded[index]);
  loaded.erase(loaded.begin() + static_cast<ptrdiff_t>(index));
  // The scene is off the list by now, so index - 1 is still its predecessor. Of three scenes,
  // losing index 2 activates index 1; losing index 0 activates the one that has moved up to 0.
  if (Instance().active == scene)
    Instance().active = loaded.empty() ? nullptr : loaded[index > 0 ? index - 1 : 0].get();
  for (const Ref<SceneObject>& root : unloaded->GetRoots()) Destroy(root);
  Retire(std::move(unloaded));
}

Ref<SceneObject> Scenes::Find(std::string_view nameOrPath) {
  // This is settled before the slash is cut off: "/Door" looks for a root named Door, while "Door"
  // matches at any depth.
  const bool isPath = nameOrPath.find('/') != nameOrPath.npos;
  if (nameOrPath.starts_with('/')) nameOrPath.remove_prefix(1);
  SceneObject* found = nullptr;
  Instance().VisitRoots([&](SceneObject& root) {
    if (!found) found = isPath ? root.FindActivePath(nameOrPath) : root.FindActiveName(nameOrPath);
  });
  return found;
}

Scenes& Scenes::Instance() { return Singleton<Scenes>(); }

void Scenes::UnloadAll() {
  // `Clear` runs the last hooks, which may make objects and with them a new active scene, so this
  // repeats until the list stays empty.
  while (!Instance().loaded.empty()) {
    for (const Ref<Scene>& scene : All()) Unload(scene);
    Graveyard::Instance().Clear();
  }
}

size_t Scenes::IndexOf(const Scene& scene) const {
  const auto place = std::ranges::find(loaded, &scene, &std::unique_ptr<Scene>::get);
  if (place == loaded.end()) throw Error("the scene {} is not among the loaded ones", scene.name);
  return place - loaded.begin();
}

std::vector<Component*> Scenes::FindAll(ClassTest test, bool withInactive) {
  std::vector<Component*> found;
  Instance().VisitRoots([&](const SceneObject& root) {
    root.VisitInTree(test, withInactive, [&](Component& component) { found.push_back(&component); });
  });
  // The visit gives tree order. Instance ids count upward, so sorting by them gives the order of
  // creation.
  std::ranges::sort(found, {}, &Component::GetInstanceId);
  return found;
}

SceneObject* Scenes::YoungestRoot() const {
  SceneObject* youngest = nullptr;
  const auto consider = [&](const Scene& scene) {
    if (scene.roots.empty()) return;
    // `Join` keeps roots sorted by instance id, so the last one is the youngest of its scene and
    // the others need no look.
    SceneObject& last = *scene.roots.back();
    if (!youngest || last.GetInstanceId() > youngest->GetInstanceId()) youngest = &last;
  };
  for (const auto& scene : loaded) consider(*scene);
  consider(persisting);
  if (!youngest) consider(templates);
  return youngest;
}

template <class Visitor> void Scenes::VisitRoots(Visitor visit) const {
  // This walks the live lists, so the visitor must not add or remove roots or scenes.
  for (const auto& scene : loaded) {
    for (const auto& root : scene->roots) visit(*root);
  }
  for (const auto& root : persisting.roots) visit(*root);
}
}  // namespace platform
