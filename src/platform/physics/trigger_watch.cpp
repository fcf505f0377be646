/*
 * Tells components when a trigger and another collider begin or cease to touch. NoteChange gathers
 * changed colliders, and once a frame Look carries over the pairs that last, searches anew around
 * the changed ones and compares the result with the pairs from before. Only then do the hooks run,
 * so what they change waits for the next look. Each pair has the lower instance id first and
 * `touching` is sorted by ids, which the comparison depends on.
 */
#include "platform/physics/trigger_watch.h"

#include <algorithm>
#include <functional>
#include <iterator>

#include "platform/core/singleton.h"
#include "platform/physics/cast_world.h"
#include "platform/physics/ignored_layer_pairs.h"
#include "platform/physics/touching.h"
#include "platform/scene/component_snapshot.h"
#include "platform/scene/frame.h"
#include "platform/scene/scene.h"
#include "platform/scene/scene_object.h"

namespace platform {
namespace {
// True for an object and what hangs below it, which belongs to it as a weapon does to who holds it.
bool AreOne(const SceneObject& object, const SceneObject& other) {
  return object.IsWithin(other) || other.IsWithin(object);
}

bool MayNotice(const Collider& one, const Collider& other) {
  // NoteAll relies on this: as no pair lacks a trigger, it is enough to note the triggers.
  if (!one.IsTrigger() && !other.IsTrigger()) return false;
  const SceneObject &object = one.GetOwner(), &otherObject = other.GetOwner();
  return !(object.isStatic && otherObject.isStatic) && !AreOne(object, otherObject) &&
         !IgnoredLayerPairs::Contains(object.GetLayer(), otherObject.GetLayer());
}
}  // namespace

void TriggerWatch::NoteChange(Collider& collider) {
  // Only a trigger brings the watch into being; without one there is nothing to observe.
  TriggerWatch* const watch =
      collider.IsTrigger() ? &Singleton<TriggerWatch>() : SingletonIfMade<TriggerWatch>();
  // The flag lets a collider into the list once per look. It is left alone without a watch, or the
  // collider would later seem to be listed already.
  if (watch && !std::exchange(collider.body->hasChanged, true)) watch->changed.emplace_back(collider);
}

void TriggerWatch::NoteAll() {
  if (!SingletonIfMade<TriggerWatch>()) return;
  for (const Ref<Collider>& collider : Scenes::FindAll<Collider>()) {
    if (collider->IsTrigger()) collider->NoteChange();
  }
}

TriggerWatch::TriggerWatch() { Frame::At(FrameStep::Triggers).Add<&TriggerWatch::Look>(this); }

TriggerWatch::Member::Member(Collider& collider)
    : id(collider.GetInstanceId()), collider(collider), object(collider.GetOwner()) {}

// All is known before the first hook runs.
void TriggerWatch::Look() {
  // A pair can also end without an entry in `changed`, when a collider is gone, so the pairs are
  // asked as well.
  if (changed.empty() && std::ranges::all_of(touching, Lasts)) return;
  CastWorld::Instance().Update();
  before.clear();
  before.swap(touching);
  // Pairs with a changed collider are dropped here and return only if FindTouched finds them
  // again, so no pair stands here twice.
  std::ranges::copy_if(before, std::back_inserter(touching), Lasts);
  for (const Ref<Collider>& collider : changed) {
    if (collider) FindTouched(*collider->body);
  }
  // A loop of its own, since FindTouched reads the flags of both colliders until the last search
  // is done.
  for (const Ref<Collider>& collider : changed) {
    if (collider) collider->body->hasChanged = false;
  }
  // Emptied before the hooks run, so that changes they cause are kept for the next look.
  changed.clear();

  const auto collect = [](std::vector<Pair>& missing, const std::vector<Pair>& from,
                          const std::vector<Pair>& in) {
    missing.clear();
    // Both lists must be sorted by ids. If `before` has the pairs (1, 2) and (3, 7) and `touching`
    // has (3, 7) and (4, 5), then (1, 2) has ended and (4, 5) begun.
    std::ranges::set_difference(from, in, std::back_inserter(missing), {}, &Pair::Ids, &Pair::Ids);
  };
  std::ranges::sort(touching, {}, &Pair::Ids);
  collect(ended, before, touching);
  collect(begun, touching, before);
  TellChanges();
}

// True if neither collider has changed since the last look, and both are still there.
bool TriggerWatch::Lasts(const Pair& pair) {
  return std::ranges::all_of(
      std::array{pair.one.collider, pair.other.collider},
      [](const Ref<Collider>& one) { return one && !one->body->hasChanged && one->body->IsThere(); });
}

void TriggerWatch::FindTouched(const Body& body) {
  if (!body.IsThere()) return;
  Collider& collider = body.collider;
  const auto meet = [&](const Body& near) {
    Collider& other = near.collider;
    const bool isOlder = collider.GetInstanceId() < other.GetInstanceId();
    // If 3 and 7 have both changed, 3 records the pair and 7 skips it. If only 7 has, it must
    // record the pair itself, as 3 does not search.
    if (&other == &collider || (near.hasChanged && !isOlder)) return;  // of two the older finds the other
    if (!MayNotice(collider, other) || !AreTouching(*body.solid, *near.solid)) return;
    // The fixed order gives a pair the same ids whichever of the two found it.
    touching.push_back(isOlder ? Pair{Member(collider), Member(other)}
                               : Pair{Member(other), Member(collider)});
  };
  CastWorld::Instance().VisitIn(GetExtent(*body.solid), Layers::All, std::ref(meet));
}

void TriggerWatch::TellChanges() {
  for (const auto& [one, other] : ended) {
    // Hands over the Ref and not the collider, which may be gone by now.
    Tell(one.object, &Component::OnTriggerExit, other.collider);
    Tell(other.object, &Component::OnTriggerExit, one.collider);
  }
  for (const Pair& pair : begun) {
    // Looked up anew for each pair, because a hook called for an earlier one may have destroyed a
    // collider.
    Collider *const one = pair.one.collider.Get(), *const other = pair.other.collider.Get();
    if (one && other) {
      Tell(pair.one.object, &Component::OnTriggerEnter, *other);
      Tell(pair.other.object, &Component::OnTriggerEnter, *one);
    } else {  // a hook was faster, and nobody shall hear of an end
      // Left in `touching`, the pair would no longer last and would be reported as ended at the
      // next look. Erasing keeps the order.
      std::erase_if(touching, [&](const Pair& known) { return known.Ids() == pair.Ids(); });
    }
  }
}

template <class Hook, class Other> void TriggerWatch::Tell(Ref<SceneObject> object, Hook hook, Other& other) {
  if (!object) return;
  // The listeners are gathered before the first call, so a hook may add or remove components
  // meanwhile. One that an earlier hook destroyed is skipped below.
  ComponentSnapshot listeners;
  object->CollectCreated(listeners);
  listeners.ForEach([&](Component& component) {
    if (component.componentClass->hearsTriggers && !component.destroyed) component.Call(hook, other);
  });
}
}  // namespace platform
