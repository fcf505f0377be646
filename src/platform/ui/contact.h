#pragma once

#include "platform/scene/scene_object.h"
#include "platform/ui/pointer.h"

namespace platform {
class Graphic;

// A pointer, from its first frame to its last, and all that it has to do with. In each frame it moves, and
// then it may press or release. What it calls may change the scene as it likes.
class Contact {
 public:
  Contact(int32_t id, Vector2 position) { pointer.id = id, pointer.position = position; }

  int32_t GetId() const { return pointer.id; }
  Vector2 GetPosition() const { return pointer.position; }
  bool IsOverUi() const { return isOverUi; }
  bool IsDown() const { return isDown; }
  bool HasLeft() const { return hasLeft; }

  // `graphic` is the topmost there, or null. What goes with the pointer hears of the move.
  void MoveTo(Vector2 position, Ref<Graphic> graphic);
  void Press();
  // Clicks what it has pressed if that is still under it, unless the system has taken the pointer away.
  void Release(bool isCanceled = false);
  void Scroll(Vector2 notches);
  // The pointer is gone, and lets go of everything.
  void Leave(bool isCanceled);

 private:
  void Hover(Ref<SceneObject> next);
  void Drag();

  Pointer pointer;
  bool isOverUi = false;
  bool isDown = false;
  bool hasLeft = false;
  Ref<SceneObject> under;    // with the topmost graphic
  Ref<SceneObject> entered;  // this and the next two have the handlers
  Ref<SceneObject> pressed;
  Ref<SceneObject> dragged;
};
}  // namespace platform
