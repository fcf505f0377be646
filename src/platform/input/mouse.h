#pragma once

#include <cstdint>

#include "platform/core/object.h"
#include "platform/input/presses.h"
#include "platform/math/vector.h"

namespace platform {
// The mouse as a frame finds it. A device without one has a simulated mouse: it goes with the finger that
// came or left last, and holds the left button as long as that is down. Main thread only.
class Mouse final : public Object {
 public:
  static constexpr size_t ButtonCount = 3;  // left, right, middle

  static Mouse& Instance();
  Mouse();

  Vector2 GetPosition() const { return position; }  // pixels
  float GetWheel() const { return wheel; }          // notches in this frame, away from the player
  // In this frame, as of a key. Another number raises.
  bool WentDown(size_t button) const { return buttons.WentDown(button); }
  bool IsHeld(size_t button) const { return buttons.IsHeld(button); }
  bool WentUp(size_t button) const { return buttons.WentUp(button); }

  // Whether a finger played it last, or nobody has used one yet.
  bool IsSimulated() const { return isSimulated; }
  int32_t GetFinger() const { return isSimulated ? finger : -1; }  // that one, or -1

  // What the system around the client tells. The next frame finds it.
  void MoveTo(Vector2 pixel);
  void Press(size_t button);
  void Release(size_t button) { buttons.Release(button); }
  void Turn(float notches);

 private:
  void BeginFrame();
  void FollowFinger();

  Vector2 position;
  Vector2 nextPosition;
  float wheel = 0;
  float nextWheel = 0;
  Presses<ButtonCount> buttons;
  int32_t finger = -1;  // the one that it goes with
  bool isSimulated = true;
};
}  // namespace platform
