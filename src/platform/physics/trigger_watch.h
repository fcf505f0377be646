#pragma once

#include <cstdint>
#include <utility>
#include <vector>

#include "platform/physics/collider.h"

namespace platform {
struct Body;
class SceneObject;

// Finds out in each frame which colliders have begun or ceased to touch a trigger, and tells the components
// of both objects. It looks only at those that have changed, and exists from the first trigger on.
class TriggerWatch final : public Object {
 public:
  // To be told when a collider runs again, has another place, form or layer, or is a trigger no more.
  static void NoteChange(Collider& collider);
  // To be told when other colliders may touch, although none has changed.
  static void NoteAll();

  TriggerWatch();

 private:
  struct Member {
    explicit Member(Collider& collider);

    int32_t id;
    Ref<Collider> collider;
    Ref<SceneObject> object;  // which may outlive it
  };
  // The older first.
  struct Pair {
    std::pair<int32_t, int32_t> Ids() const { return {one.id, other.id}; }

    Member one, other;
  };

  void Look();
  static bool Lasts(const Pair& pair);
  void FindTouched(const Body& body);
  void TellChanges();
  template <class Hook, class Other> static void Tell(Ref<SceneObject> object, Hook hook, Other& other);

  std::vector<Ref<Collider>> changed;      // since the last look
  std::vector<Pair> touching;              // in the order of their ids, like the others
  std::vector<Pair> before, begun, ended;  // kept for their memory
};
}  // namespace platform
