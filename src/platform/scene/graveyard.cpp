#include "platform/scene/graveyard.h"

#include <utility>

#include "platform/core/singleton.h"
#include "platform/scene/component_snapshot.h"
#include "platform/scene/turns.h"

namespace platform {
Graveyard& Graveyard::Instance() { return Singleton<Graveyard>(); }

void Graveyard::Take(SceneObject& tree, When when) {
  if (tree.destroyed) return;
  const Placement place = tree.GetTransform().GetWorldPlacement();  // the last calls still see where it stood
  std::unique_ptr<SceneObject> owned = tree.Detach();
  tree.GetTransform().SetLocalPlacement(place);
  tree.VisitTree([](SceneObject& object) {
    object.destroyed = true;
    object.SetAlive(false);
    for (const auto& component : object.components) component->Doom();
  });
  Accept({std::move(owned), nullptr}, when);
}

void Graveyard::Take(Component& component, When when) {
  if (component.destroyed) return;
  std::unique_ptr<Component> owned = component.GetOwner().Detach(component);
  component.Doom();
  Accept({nullptr, std::move(owned)}, when);
}

void Graveyard::MakeLastCalls() {
  for (size_t i = 0; i < waiting.size(); ++i) Bury(std::move(waiting[i]));
  waiting.clear();
}

// Destructors may destroy more. That goes in the next round, after its own last calls.
void Graveyard::Clear() {
  do {
    MakeLastCalls();
    beingFreed.swap(dead);
    Turns::Instance().DropLeavers();
    RoutineScheduler::Instance().FreeEnded();  // their locals may point at their components
    beingFreed.clear();
    FreeRetired();
  } while (!waiting.empty() || !dead.empty());
}

void Graveyard::Accept(Remains remains, When when) {
  if (when == When::Now) return Bury(std::move(remains));
  waiting.push_back(std::move(remains));
}

// The hooks may use their own tree. That holds also for a component whose object was destroyed after it.
void Graveyard::Bury(Remains remains) {
  SceneObject& tree = remains.tree ? *remains.tree : remains.component->GetOwner().GetRoot();
  const bool treeIsGone = !tree.IsAlive();
  ComponentSnapshot dying;
  if (remains.component) {
    dying.Add(*remains.component);
  } else {
    tree.VisitTree([&](const SceneObject& object) {
      for (const auto& component : object.components) dying.Add(*component);
    });
  }

  if (treeIsGone) SetTreeAlive(tree, true);
  dying.ForEach([](Component& component) { component.SetAlive(true); });
  dying.ForEach([](Component& component) { component.CallLastDisabled(); });
  dying.ForEach([](Component& component) { component.CallDestroyed(); });
  dying.ForEach([](Component& component) { component.SetAlive(false); });
  if (treeIsGone) SetTreeAlive(tree, false);
  dead.push_back(std::move(remains));
}

void Graveyard::SetTreeAlive(SceneObject& tree, bool alive) {
  tree.VisitTree([alive](SceneObject& object) {
    object.SetAlive(alive);
    for (const auto& component : object.components) component->SetAlive(alive);
  });
}
}  // namespace platform
