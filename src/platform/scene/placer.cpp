/*
 * Works out the rectangles of placers from their parents downwards and tells components when a
 * size has changed. Follow collects the receivers while it walks, and the hooks run only after the
 * walk is over. While a Batch lives, changes are noted instead, and the end of the last batch
 * reports them together.
 */
#include "platform/scene/placer.h"

#include <utility>

#include "platform/scene/component_snapshot.h"

namespace platform {
// What the batches that live have changed so far.
struct Placer::Resizes {
  struct Resize {
    Ref<Placer> placer;
    Vector2 before;
  };

  int batches = 0;
  std::vector<Resize> all;
};

Placer::Batch::Batch() { ++Singleton<Resizes>().batches; }

Placer::Batch::~Batch() {
  auto& [batches, all] = Singleton<Resizes>();
  if (--batches > 0) return;
  ComponentSnapshot resized;
  for (const auto& [placer, before] : all) {
    if (!placer) continue;
    placer->isInBatch = false;
    // Compares with the size before the batch, so a width that went from 100 to 120 and back to
    // 100 tells nobody.
    if (placer->rect.Size() != before) placer->GetOwner().CollectCreated(resized);
  }
  // Emptied before the hooks run, since they may open a batch of their own.
  all.clear();
  SceneObject::Tell(resized, &Component::OnResized);
}

void Placer::Update(Keep keep) {
  ComponentSnapshot resized;
  Follow(keep, resized);
  SceneObject::Tell(resized, &Component::OnResized);
}

void Placer::Follow(Keep keep, ComponentSnapshot& resized) {
  const SceneObject& object = GetOwner();
  const Placer* outer = object.parent ? object.parent->placer : nullptr;
  const Rect before = std::exchange(rect, Place(outer ? outer->rect : Rect(), keep));
  if (rect.Size() != before.Size()) {
    Resizes* const together = SingletonIfMade<Resizes>();
    if (!together || together->batches == 0) {
      // Outside a batch the receivers are gathered at once. Inside one, `isInBatch` lets only the
      // first change record its old size.
      object.CollectCreated(resized);
    } else if (!std::exchange(isInBatch, true)) {
      together->all.push_back({*this, before.Size()});
    }
  }
  // An unchanged rectangle ends the walk here, as nothing below depends on more than it.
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

void Placer::TellParent(const SceneObject& child) {
  if (child.parent && child.parent->placer) child.parent->placer->OnChildrenChanged();
}
}  // namespace platform
