#pragma once

#include "platform/math/vector.h"
#include "platform/scene/scene_object.h"
#include "platform/tween/tweener.h"

namespace platform {
// The base of tweens whose value is a vector.
class VectorTween : public Tweener {
 public:
  // Plays from the value that the object has now to another one.
  void GoTo(Vector3 end) {
    from = GetValue();
    to = end;
    Reset();
    PlayForward();
  }

  Vector3 from, to;

 private:
  virtual Vector3 GetValue() const = 0;
  virtual void SetValue(Vector3 value) = 0;

  void Show(float factor) final { SetValue(from * (1 - factor) + to * factor); }
};

// The base of `Kind`, which gives that its `Begin`.
template <class Kind> class TweenOfKind : public VectorTween {
 public:
  // Leads the value that the object has now to `end`. An object has one tween of a kind, so this takes over
  // from the request before. Curve and delay stay as they are, and can still be set on the result.
  // `onFinished`, if given, replaces all listeners.
  static Ref<Kind> Begin(SceneObject& object, float duration, Vector3 end, const Action<>& onFinished = {}) {
    const Ref<Kind> tween = object.GetOrAdd<Kind>();
    tween->duration = duration;
    if (onFinished) {
      tween->finished.RemoveAll();
      tween->finished.Add(onFinished);
    }
    tween->GoTo(end);
    return tween;
  }
};
}  // namespace platform
