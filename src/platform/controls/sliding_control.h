#pragma once

#include "platform/controls/selectable.h"
#include "platform/controls/track.h"
#include "platform/math/scalar.h"

namespace platform {
// The base of controls with a handle that a finger pulls along the parent of that handle. A press beside the
// handle brings it there.
class SlidingControl : public Selectable, public DragHandler {
 public:
  float GetValue() const { return value; }
  void SetValue(float input);
  // All changes of the value go through this. It takes the nearest that is allowed, and NaN changes nothing.
  // Without the callback no listener hears of it.
  virtual void Set(float input, bool sendCallback);

  Ref<SceneObject> GetHandleObject() const { return handle; }
  void SetHandleObject(Ref<SceneObject> object) { Change(handle, object); }
  SlideDirection GetDirection() const { return direction; }
  void SetDirection(SlideDirection way) { Change(direction, way); }

  Event<float> valueChanged;

 protected:
  virtual float Limit(float input) const = 0;
  // Which part of the way the handle takes, and the value that belongs to another start of it.
  virtual float GetHandleStart() const = 0;
  virtual float GetHandleLength() const = 0;
  virtual float GetValueAt(float handleStart) const = 0;
  // The rectangle with the way.
  virtual const SceneObject& GetTrack() const;
  // Puts what the control moves where its value says.
  virtual void Show() const;

  void OnEnabled() override;
  void OnPressed(const Pointer& pointer) override;
  void OnDragged(const Pointer& pointer) override;
  void FinishCopy(const Component& source) override;

  // For setters of what limits or shows the value. The fields of a template may come in any order, so that
  // keeps its value as it was given.
  template <class T> void Change(T& field, T input) {
    field = input;
    if (GetOwner().IsTemplate()) return;
    Set(value, true);
    Show();
  }

 private:
  void Follow(const Pointer& pointer);

  float value = 0;
  SlideDirection direction = SlideDirection::LeftToRight;
  Ref<SceneObject> handle;
  float grip = 0;  // how far from the start of the handle the pointer holds it, as a part of the way
};
}  // namespace platform
