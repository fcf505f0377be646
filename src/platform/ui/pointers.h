#pragma once

#include <cstdint>
#include <vector>

#include "platform/input/mouse.h"
#include "platform/scene/scene_object.h"
#include "platform/ui/contact.h"

namespace platform {
struct Touch;

// Brings fingers and the mouse to the UI, in step 4 of each frame. Main thread only.
class Pointers final : public Object {
 public:
  static Pointers& Instance();
  Pointers();

  // Whether something of the UI lies under it. From step 4 on it is that of this frame; a finger that has
  // left is over what it left, until the next frame. A simulated mouse is where its finger is.
  bool IsOverUi(int32_t pointerId) const;
  bool IsMouseOverUi() const { return IsOverUi(Mouse::Instance().GetFinger()); }

  // The object that has the focus, as a text field in which the player writes. Null if none has. An object
  // that is no longer active loses it.
  Ref<SceneObject> GetSelected() const { return selected; }
  void Select(Ref<SceneObject> object);

  float dragThreshold = 5;  // pixels from where it went down

 private:
  void BeginFrame();
  void Follow(const Touch& touch);
  void FollowMouse();
  void FollowButton(size_t button, Ref<Graphic> graphic);
  Contact& ContactOf(int32_t pointerId, Vector2 position);

  std::vector<Contact> contacts;
  Ref<SceneObject> selected;
};
}  // namespace platform
