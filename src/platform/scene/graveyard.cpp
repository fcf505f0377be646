#include "platform/scene/graveyard.h"

#include <functional>
#include <utility>

#include "platform/core/singleton.h"
#include "platform/scene/component_snapshot.h"
#include "platform/scene/placer.h"
#include "platform/scene/turns.h"

namespace platform {
Graveyard& Graveyard::Instance() { return Singleton<Graveyard>(); }

void Graveyard::Take(SceneObject& tree, When when) {
  if (tree.destroyed) return;
  std::unique_ptr<SceneObject> owned = tree.Leave();
  tree.isCutOff = true;
  tree.GetTransform().MarkStale();
  tree.VisitTree([](SceneObject& object) {
    object.destroyed = true;
    object.SetAlive(false);
    for (const auto& component : object.components) component->Doom();
  });
  Accept({std::move(owned), nullptr}, when);
}

void Graveyard::Take(Component& component, When when) {
  if (component.destroyed) return;
  SceneObject& object = component.GetOwner();
  const bool wasPlacer = &component == object.placer;
  std::unique_ptr<Component> owned = object.Disown(component);
  component.Doom();
  Accept({nullptr, std::move(owned)}, when);
  if (wasPlacer) Placer::UpdateBelow(object);
}

void Graveyard::MakeLastCalls() {
  for (size_t i = 0; i < waiting.size(); ++i) {
    if (waiting[i].tree || waiting[i].component) Bury(std::move(waiting[i]));
  }
  waiting.clear();
}

// Destructors may destroy more. That goes in the next round, after its own last calls.
void Graveyard::Clear() {
  do {
    MakeLastCalls();
    beingFreed.swap(dead);
    Turns::Instance().DropLeavers();
    RoutineScheduler::Instance().FreeEnded();  // their locals may point at their components
    for (Remains& remains : beingFreed) remains.component.reset();  // before the objects that they were on
    beingFreed.clear();
    FreeRetired();
  } while (!waiting.empty() || !dead.empty());
}

void Graveyard::Accept(Remains remains, When when) {
  if (when == When::AtEndOfFrame) return waiting.push_back(std::move(remains));

  // The tree's components that were destroyed before it keep their precedence.
  for (size_t i = 0; remains.tree && i < waiting.size(); ++i) {
    if (waiting[i].component && &TreeOf(waiting[i]) == remains.tree.get()) Bury(std::move(waiting[i]));
  }
  Bury(std::move(remains));
}

void Graveyard::Bury(Remains remains) {
  ComponentSnapshot dying;
  if (remains.component) {
    dying.Add(*remains.component);
  } else {
    remains.tree->VisitTree([&](const SceneObject& object) {
      for (const auto& component : object.components) dying.Add(*component);
    });
  }

  // The hooks may use their own tree, even if the first of them has destroyed it.
  for (const auto lastCall : {&Component::CallLastDisabled, &Component::CallDestroyed}) {
    SceneObject& tree = TreeOf(remains);
    const bool treeIsGone = !tree.IsAlive();
    if (treeIsGone) SetTreeAlive(tree, true);
    dying.ForEach([](Component& component) { component.SetAlive(true); });
    dying.ForEach(std::mem_fn(lastCall));
    dying.ForEach([](Component& component) { component.SetAlive(false); });
    if (treeIsGone) SetTreeAlive(tree, false);
  }

  if (remains.tree) {  // parent and scene may be freed before the tree
    remains.tree->parent = nullptr;
    remains.tree->scene = nullptr;
  }
  dead.push_back(std::move(remains));
}

// The top of all that was destroyed in one piece with these remains. While their object lives, that is the
// root of its tree.
SceneObject& Graveyard::TreeOf(const Remains& remains) {
  SceneObject* top = remains.tree ? remains.tree.get() : &remains.component->GetOwner();
  while (top->parent && !top->isCutOff) top = top->parent;
  return *top;
}

void Graveyard::SetTreeAlive(SceneObject& tree, bool alive) {
  tree.VisitTree([alive](SceneObject& object) {
    object.SetAlive(alive);
    for (const auto& component : object.components) component->SetAlive(alive);
  });
}
}  // namespace platform
