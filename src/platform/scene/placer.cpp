#include "platform/scene/placer.h"

#include <utility>

#include "platform/scene/component_snapshot.h"

namespace platform {
void Placer::Update(Keep keep) {
  ComponentSnapshot resized;
  Follow(keep, resized);
  SceneObject::Tell(resized, &Component::OnResized);
}

void Placer::Follow(Keep keep, ComponentSnapshot& resized) {
  const SceneObject& object = GetOwner();
  const Placer* outer = object.parent ? object.parent->placer : nullptr;
  const Rect before = std::exchange(rect, Place(outer ? outer->rect : Rect(), keep));
  if (rect.Size() != before.Size()) object.CollectCreated(resized);
  if (rect != before) FollowBelow(object, resized);
}

void Placer::FollowBelow(const SceneObject& object, ComponentSnapshot& resized) {
  for (const auto& child : object.children) {
    if (child->placer) child->placer->Follow(Keep::Local, resized);
  }
}

void Placer::UpdateBelow(const SceneObject& object) {
  ComponentSnapshot resized;
  FollowBelow(object, resized);
  SceneObject::Tell(resized, &Component::OnResized);
}
}  // namespace platform
