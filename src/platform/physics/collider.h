#pragma once

#include <memory>

#include "platform/physics/form.h"
#include "platform/scene/component.h"

namespace platform {
struct Body;

// The base of all that gives an object a body. It is on the layer of its object.
class Collider : public Component {
 public:
  ~Collider() override;

  // A trigger is noticed, but stops nobody.
  bool IsTrigger() const { return isTrigger; }
  void SetTrigger(bool on) { Reshape(isTrigger, on); }

 protected:
  Collider();

  // The next cast, and the triggers, look at it anew. For what changes its form.
  void NoteChange();
  template <class T> void Reshape(T& field, const T& value) {
    field = value;
    NoteChange();
  }

 private:
  friend class CastWorld;
  friend class TriggerWatch;

  virtual Form GetForm() const = 0;

  void OnEnabled() final { NoteChange(); }
  void OnMoved() final { NoteChange(); }

  bool isTrigger = false;
  std::unique_ptr<Body> body;
};
}  // namespace platform
