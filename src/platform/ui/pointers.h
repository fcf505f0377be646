#pragma once

#include <cstdint>

#include "platform/scene/scene_object.h"
#include "platform/ui/pointer.h"

namespace platform {
// Brings fingers and the mouse to the UI, in step 4 of each frame. Main thread only.
class Pointers final : public Object {
 public:
  static Pointers& Instance();

  // Whether something of the UI lies under it. From step 4 on it is that of this frame; a finger that has
  // left is over what it left.
  bool IsOverUi(int32_t pointerId) const;
  bool IsMouseOverUi() const { return IsOverUi(-1); }

  // What has the focus, as a text field in which the player writes. Null if nothing has.
  Ref<SceneObject> GetSelected() const { return selected; }
  void Select(Ref<SceneObject> object) { selected = object; }

  float dragThreshold = 5;  // pixels from where it went down

 private:
  Ref<SceneObject> selected;
};
}  // namespace platform
