#pragma once

#include "platform/math/rect.h"
#include "platform/scene/scene_object.h"

namespace platform {
// A component that gives its object a rectangle, and places it by the rectangle of the parent. An object has
// at most one. It works while it is disabled, on inactive objects and in templates.
class Placer : public Component {
 public:
  // While one lives, the rectangles change together: `OnResized` comes at its end, to those that have another
  // size than before.
  class Batch {
   public:
    Batch();
    ~Batch();
    Batch(const Batch&) = delete;
  };

  // In the object's own space.
  Rect GetRect() const { return rect; }

 protected:
  Placer() = default;

  // The placer of the object, or null.
  static Placer* On(const SceneObject& object) { return object.placer; }

  // Places the object and those that hang on its rectangle, and then calls `OnResized` where it is due.
  void Update(Keep keep);

  // A child has come or gone, has got or lost its rectangle, or was switched on or off. It comes in the midst
  // of the change, so this may only take note.
  virtual void OnChildrenChanged() {}

 private:
  friend class Graveyard;
  friend class SceneObject;

  // Gives the new rectangle. With `Keep::World` the transform is right as it stands. Under a parent that has
  // no rectangle, `outer` is all zeros.
  virtual Rect Place(Rect outer, Keep keep) = 0;

  struct Resizes;

  void Follow(Keep keep, ComponentSnapshot& resized);
  static void FollowBelow(const SceneObject& object, ComponentSnapshot& resized);
  static void UpdateBelow(const SceneObject& object);
  static void TellParent(const SceneObject& child);

  Rect rect;
  bool isInBatch = false;  // with the size that it had before
};
}  // namespace platform
