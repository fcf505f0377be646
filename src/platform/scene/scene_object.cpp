/*
 * Builds and rearranges trees of objects and tells their components about it. An object is owned
 * by its parent's `children` or, as a root, by its scene's `roots`; `Leave` and `Join` pass that
 * ownership on. Changes of activity take two steps: `PassDownActivity` sets the flags and gathers
 * the components concerned, and then their hooks run from the snapshot, free to change the tree.
 * After a move, `Arrive` must follow once the transform is set, so that rectangles and activity
 * catch up.
 */
#include "platform/scene/scene_object.h"

#include <algorithm>
#include <utility>

#include "platform/scene/component_snapshot.h"
#include "platform/scene/graveyard.h"
#include "platform/scene/placer.h"
#include "platform/scene/scene.h"
#include "platform/types/type_registry.h"

// The look-ups of an object are in look_ups.cpp, its copies in copies.cpp and its messages in messages.cpp.
namespace platform {
namespace {
// The youngest is the likeliest to leave.
template <class T> std::unique_ptr<T> TakeOut(std::vector<std::unique_ptr<T>>& owners, const T& object) {
  // The object must be in the list, as the result is used without a test for the end.
  const auto place =
      std::find_if(owners.rbegin(), owners.rend(), [&](const auto& owner) { return owner.get() == &object; });
  std::unique_ptr<T> owner = std::move(*place);
  // A reverse iterator's `base()` lies one past its element, hence the step. With three owners and
  // a hit at index 1, `place.base()` is index 2 and `std::next(place).base()` is index 1.
  owners.erase(std::next(place).base());
  return owner;
}
}  // namespace

Ref<SceneObject> SceneObject::Create(std::string_view name, Ref<SceneObject> parent) {
  return Make(name, parent.Get(), SceneFor(parent.Get()));
}

Ref<SceneObject> SceneObject::CreateTemplate(std::string_view name) {
  return Make(name, nullptr, Scenes::Instance().templates);
}

// The youngest first, so that the destructor of a component still finds its transform and its parents.
SceneObject::~SceneObject() {
  while (!children.empty()) TakeOut(children, *children.back());
  while (!components.empty()) TakeOut(components, *components.back());
}

void SceneObject::SetLayer(int newLayer, bool withChildren) {
  if (newLayer < 0 || newLayer >= LayerCount) throw Error("\"{}\" cannot go to layer {}", name, newLayer);
  const auto set = [newLayer](SceneObject& object) {
    // A change of layer is told through the same hook as a move, and objects that were on the
    // layer already are passed over.
    if (std::exchange(object.layer, newLayer) != newLayer) object.transform->TellMoved();
  };
  withChildren ? VisitTree(set) : set(*this);
}

void SceneObject::SetActive(bool on) {
  if (std::exchange(active, on) == on) return;
  Placer::TellParent(*this);
  RefreshActivity();
}

Ref<Scene> SceneObject::GetScene() const {
  if (parent) return parent->GetScene();
  // The root of a template does have a scene, the internal one for templates, but callers get
  // null.
  return isTemplate ? nullptr : scene;
}

void SceneObject::SetParent(Ref<SceneObject> newParent, Keep keep) {
  if (destroyed) return;
  if (isLeavingParent) throw Error("\"{}\" is changing its parent already", name);
  SceneObject* const above = newParent.Get();
  CheckMayHangBelow(above);

  // `isOther` is fixed here, before the move changes `parent`, so both rounds of hooks agree.
  // Under the same parent no hook runs, yet the object still becomes the last child. The listeners
  // are gathered anew for each round.
  const auto tellTree = [this, isOther = above != parent](void (Component::*hook)()) {
    ComponentSnapshot created;
    if (isOther) VisitTree([&](const SceneObject& object) { object.CollectCreated(created); });
    Tell(created, hook);
  };
  // While this is set, a hook that calls `SetParent` on the same object raises instead of starting
  // a second move inside the first.
  isLeavingParent = true;
  tellTree(&Component::OnParentChanging);
  isLeavingParent = false;
  if (destroyed) return;
  CheckMayHangBelow(above);  // the hooks may have changed anything

  // The copy must be taken before `MoveTo`, after which the world placement follows from the new
  // parent.
  const Placement place = transform->GetWorldPlacement();
  // With a null parent the object becomes a root of the scene it is in, not of the active one.
  MoveTo(above, above ? SceneFor(above) : *GetRoot().scene);
  if (keep == Keep::World) transform->SetWorldPlacement(place);
  Arrive(keep);
  tellTree(&Component::OnParentChanged);  // also who has come meanwhile
}

void SceneObject::Persist() { MoveToScene(Scenes::Instance().persisting); }

void SceneObject::MoveToScene(Scene& newScene) {
  if (isTemplate) throw Error("\"{}\" is a template and lives in no scene", name);
  if (!newScene.IsAlive()) throw Error("\"{}\" cannot go to {}, which is unloaded", name, newScene.name);
  // The root moves, with the whole tree. There is no `Arrive`, because a root's activity depends
  // on its own flag and not on its scene. A destroyed object is left alone without an error.
  if (!destroyed) GetRoot().MoveTo(nullptr, newScene);
}

Ref<Component> SceneObject::Add(std::string_view typeName) {
  const TypeRegistry& types = TypeRegistry::Instance();
  return Add(types.Get(typeName), types.Get(typeid(Component)));
}

Ref<Component> SceneObject::Add(const Type& type, const Type& base) {
  if (!type.DerivesFrom(base)) throw Error("{} is no {}", type.name, base.name);
  if (!type.componentClass) throw Error("{} cannot be added to an object", type.name);
  return AddComponent(*type.componentClass);
}

SceneObject::SceneObject(std::string_view name)
    : name(name), instanceId(Scenes::NewInstanceId()), transform(new Transform()) {
  // The class description is static because `Adopt` keeps its address. Being adopted first makes
  // the transform component 0, which the destructor takes out last.
  static constexpr ComponentClass TransformClass{};
  Adopt(std::unique_ptr<Component>(transform), TransformClass);
}

SceneObject& SceneObject::Make(std::string_view name, SceneObject* parent, Scene& scene) {
  std::unique_ptr<SceneObject> owner(new SceneObject(name));
  // The reference is taken first, since `Join` gets the owning pointer. The object itself does not
  // change its address.
  SceneObject& object = *owner;
  object.Join(std::move(owner), parent, scene);
  object.RefreshActivity();
  return object;
}

// Where a new child of `parent` would live.
Scene& SceneObject::SceneFor(SceneObject* parent) {
  if (!parent) return Scenes::Active();
  parent->CheckNotDestroyed();
  // Only a root holds its scene; below it, `scene` is null.
  return *parent->GetRoot().scene;
}

void SceneObject::CheckNotDestroyed() const {
  if (destroyed) throw Error("\"{}\" is being destroyed and takes nothing new", name);
}

bool SceneObject::IsWithin(const SceneObject& tree) const {
  const SceneObject* node = this;
  while (node && node != &tree) node = node->parent;
  return node;
}

void SceneObject::CheckMayHangBelow(const SceneObject* above) const {
  // `IsWithin` counts the object itself, so this refuses both a loop and an object as its own
  // parent.
  if (above && above->IsWithin(*this)) throw Error("\"{}\" cannot hang below itself", name);
  // A null `above` counts as not being a template, so a template can go below another template but
  // cannot become a root by this way.
  if (isTemplate != (above && above->isTemplate))
    throw Error("\"{}\" cannot move between template and scene", name);
  if (above) above->CheckNotDestroyed();
}

void SceneObject::Join(std::unique_ptr<SceneObject> self, SceneObject* newParent, Scene& newScene) {
  parent = newParent;
  // Either `parent` or `scene` is set, and `Leave` relies on this to find the owning list.
  scene = parent ? nullptr : &newScene;
  if (parent) {
    parent->children.push_back(std::move(self));
  } else {
    auto& roots = scene->roots;
    // Roots stay sorted by instance id, whatever order they arrive in: id 5 goes between 3 and 8.
    // `GetRoots` and `Scenes::YoungestRoot` depend on it. Children are simply appended.
    roots.insert(std::ranges::upper_bound(roots, instanceId, {}, &SceneObject::instanceId), std::move(self));
  }
  transform->MarkStale();
  Placer::TellParent(*this);

  const bool becomesTemplate = &newScene == &Scenes::Instance().templates;
  if (isTemplate == becomesTemplate) return;
  // Flags turn true inside templates too, as `Make` refreshes there as well. Without the reset,
  // `PassDownActivity` would see no change when the tree reaches a scene, and would gather
  // nothing.
  VisitTree([&](SceneObject& object) {
    object.isTemplate = becomesTemplate;
    object.activeInTree = false;  // so that the next refresh wakes it
  });
}

// The result is the sole owner of the tree until `Join` takes it; dropping it deletes the tree.
std::unique_ptr<SceneObject> SceneObject::Leave() {
  Placer::TellParent(*this);
  return TakeOut(parent ? parent->children : scene->roots, *this);
}

void SceneObject::Arrive(Keep keep) {
  ComponentSnapshot resized;
  // Rectangles are settled before the refresh, so hooks run by it see the new sizes. `OnResized`
  // comes last, from the snapshot filled here.
  if (placer) placer->Follow(keep, resized);
  RefreshActivity();
  Tell(resized, &Component::OnResized);
}

Component& SceneObject::AddComponent(const ComponentClass& componentClass) {
  CheckNotDestroyed();
  std::unique_ptr<Component> made = componentClass.make();
  Placer* const newPlacer = dynamic_cast<Placer*>(made.get());
  // The check comes before `Adopt`, so a refused component is deleted with `made` and the object
  // stays as it was.
  if (newPlacer && placer) throw Error("\"{}\" has a rectangle already", name);

  Component& component = Adopt(std::move(made), componentClass);
  if (newPlacer) {
    placer = newPlacer;
    // The rectangle is worked out before `Refresh`, whose hooks may ask for it.
    placer->Update(Keep::World);
  }
  component.Refresh();
  return component;
}

Component& SceneObject::Adopt(std::unique_ptr<Component> component, const ComponentClass& componentClass) {
  component->owner = this;
  component->instanceId = Scenes::NewInstanceId();
  component->componentClass = &componentClass;
  component->awaitsFirstFrame = componentClass.takes[static_cast<size_t>(Turn::FirstFrame)];
  // These flags gather what the components want, and `Disown` leaves them set. They only save a
  // search: `TellMoved` still checks each component's class.
  transform->isWatched |= componentClass.hearsMoves;
  hearsSight |= componentClass.hearsSight;
  return *components.emplace_back(std::move(component));
}

std::unique_ptr<Component> SceneObject::Disown(Component& component) {
  if (&component == transform) throw Error("the transform of \"{}\" goes only with its object", name);
  if (&component == placer) {
    // The pointer is cleared first, so that the parent is told when the rectangle is already gone.
    placer = nullptr;
    Placer::TellParent(*this);
  }
  return TakeOut(components, component);
}

// All flags of the tree are right before the first hook runs.
void SceneObject::RefreshActivity() {
  ComponentSnapshot changed;
  PassDownActivity(changed);
  changed.ForEach([](Component& component) { component.Refresh(); });
}

void SceneObject::PassDownActivity(ComponentSnapshot& changed) {
  const bool shouldBeActive = active && (!parent || parent->activeInTree);
  // Children depend on this object only through `activeInTree`, so if that stays the same, nothing
  // below can change. Switching on a child of an inactive parent ends here, with no hooks.
  if (std::exchange(activeInTree, shouldBeActive) == shouldBeActive) return;
  // Components go in before children, which makes the hooks run from parents down.
  for (const auto& component : components) changed.Add(*component);
  for (const auto& child : children) child->PassDownActivity(changed);
}

void SceneObject::CollectCreated(ComponentSnapshot& created) const {
  for (const auto& component : components) {
    // A component still in stage `New` is left out of the parent hooks.
    if (component->stage != Component::Stage::New) created.Add(*component);
  }
}

void SceneObject::Tell(const ComponentSnapshot& listeners, void (Component::*hook)()) {
  listeners.ForEach([hook](Component& component) {
    // The hook of an earlier listener may have destroyed a later one, which is then skipped.
    if (!component.destroyed) component.Call(hook);
  });
}

void Destroy(Ref<SceneObject> object) {
  // A null reference does nothing. `DestroyNow` takes the same way and differs only in the time it
  // asks for.
  if (object) Graveyard::Instance().Take(*object, Graveyard::When::AtEndOfFrame);
}

void DestroyNow(Ref<SceneObject> object) {
  if (object) Graveyard::Instance().Take(*object, Graveyard::When::Now);
}
}  // namespace platform
