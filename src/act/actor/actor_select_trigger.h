#pragma once

#include <cstdint>

#include "act/actor/actor_guest.h"
#include "platform/math/vector.h"

// Raises an event when a creature's model is touched, and another when it is touched twice in a row.
class ActorSelectTrigger : public ActorGuest {
 public:
  static constexpr float DOUBLE_CLICK_TIME_SPAN = 0.4f;  // seconds of real time

  uint32_t id = 0;  // of the creature

  // A finger or a mouse button was released over the model.
  void OnMouseButtonUp() { OnTouchEvent(); }
  platform::Vector3 GetActorPosition() const;

 protected:
  virtual void OnTouchEvent();
  virtual void OnDoubleTouchEvent();

 private:
  double clickTimeStamp = 0;  // of the last touch; 0 after a second one
};
